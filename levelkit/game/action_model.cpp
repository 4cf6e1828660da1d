/*
 * Turns touches into numbered steps, and steps into what the level does for them. A touch picks
 * the thing under the finger with Take, Try passes its step to DoStep, and that asks the hints,
 * counts the step and calls the reaction stored under its number. m_InputItem, currentStep, tried
 * and usedUp carry the thing and the step through these calls, which is why reactions need no
 * arguments. Tools move between the item bar, the finger and the scene through the functions at
 * the end, and DoStep clears away a tool that hit once its reaction is over.
 */
#include "levelkit/game/action_model.h"

#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "levelkit/hints/gesture.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/locks/panel.h"
#include "levelkit/props/effect.h"
#include "levelkit/props/item.h"
#include "levelkit/props/rope.h"
#include "levelkit/touches/input_mgr.h"
#include "screens/ui_manager.h"

void ActionModel::Init() {
  ActionBase::Init();
  for (const Ref<InputItem>& item : node.GetAllBelow<InputItem>()) item->FindStep(StepNames());
  for (const Ref<LineSwipe>& line : node.GetAllBelow<LineSwipe>()) line->FindStep(StepNames());
  for (const Ref<Gadget>& gadget : node.GetAllBelow<Gadget>())
    for (const int step : gadget->FindSteps(StepNames()))
      if (step >= 0 && !reactions.contains(step))
        Add(step, {this, [=, this] { gadget->DoStep(step, m_InputItem, m_InputType); }}, MayFail);
}

// True as well for a level that has no gadgets.
bool ActionModel::IsPreHelpFinish(int step) {
  return std::ranges::all_of(node.GetAllBelow<Gadget>(),
                             [step](const Ref<Gadget>& gadget) { return gadget->Stands(step); });
}

// -- Steps

void ActionModel::Add(int step, Callback<> call, Counting counting) {
  reactions[step] = {std::move(call), counting};
}

void ActionModel::DoStep(int step) {
  HelpMgr& hints = Hints();
  // With a hint for step 2 showing, a tap for step 3 ends here: it is not counted and its reaction
  // does not run, unless the level lets it pass.
  if (hints.isHelping && !Passes(step, hints.helpStep)) return ClosePanels(hints.helpStep);
  const auto found = reactions.find(step);
  // Counted before the reaction runs. A MayFail step is left to its reaction, which may find that
  // nothing was achieved.
  if (found == reactions.end() || found->second.counting == Always) Done(step);
  // Only the thing that was touched plays its clip, and only once: tried is emptied first, so a
  // further step taken from within the reaction does not start it again.
  if (tried && tried->stepIndex == step) std::exchange(tried, none)->PlayClip();
  ActionBase::DoStep(step);
  if (found == reactions.end()) return PickUp(step);
  // A reaction may take another step itself. If step 2 calls DoStep(5), Done counts 5 in there,
  // and after the return it counts 2 again.
  const int before = std::exchange(currentStep, step);
  found->second.call();
  currentStep = before;
  // Waits until the reaction is over, so that it can still keep the tool through KeepTool, Place
  // or Work, which empty usedUp.
  if (const Ref<InputItem> tool = std::exchange(usedUp, none)) UseUp(tool->node);
}

/// What a tap does to a tool when the level has nothing else for its step.
void ActionModel::PickUp(int step) {
  // An itemId of 0 marks a thing that is no tool; it stays where it is.
  if (Holds(TouchType::Click) && m_InputItem->stepIndex == step && m_InputItem->itemId != 0) GetItem();
}

/// Takes a step, and tells whether it counted as done.
bool ActionModel::Counts(int step) {
  // Compares the counts instead of asking for a flag, since the same step can be done more than
  // once.
  const int before = Hints().TimesDone(step);
  DoStep(step);
  return Hints().TimesDone(step) > before;
}

// Taken by value, because callers pass m_InputItem itself and a reaction may replace that.
void ActionModel::Try(Ref<InputItem> thing) {
  m_InputItem = tried = thing;
  thing->FindStep(StepNames());
  // The reaction may have destroyed the thing, so it is tested again before it is touched.
  if (Counts(thing->stepIndex) && thing && thing->isOnce) thing->SetEnabled(false);
  // Still set when a hint turned the step away; left so, a later step with the same number would
  // play the clip of this thing.
  tried = none;
}

void ActionModel::Done() {
  const auto found = reactions.find(currentStep);
  // Such a step was counted before its reaction began, so the call below counts it a second time.
  if (found != reactions.end() && found->second.counting == Always)
    LogError("the step ", StepNames().Name(currentStep), " can fail: its On should say MayFail");
  Done(currentStep);
}

void ActionModel::Done(AnyStep step) { Hints().DoStep(step.number); }

void ActionModel::Skip(std::initializer_list<AnyStep> steps) {
  for (const AnyStep step : steps) Done(step);
}

void ActionModel::DoneAndNextHint(AnyStep step) {
  // Read first, because counting the step may end the hint that is showing.
  const bool wasHelping = Hints().isHelping;
  Done(step);
  if (wasHelping) Hints().Help();
}

bool ActionModel::IsHinted(AnyStep step) { return Hints().isHelping && Hints().helpStep == step.number; }

void ActionModel::ClosePanels(int hinted) {
  // The panel with the hinted step stays open, as the player needs it to follow the hint.
  for (const Ref<Panel>& panel : node.GetAllBelow<Panel>())
    if (!panel->Holds(hinted)) panel->Close();
}

// -- Touches

void ActionModel::Take(const Ref<Node>& touched) {
  m_InputItem = touched ? touched->Get<InputItem>() : none;
  // Looked up at each touch, since a tool from the bar is built long after Init went through the
  // scene.
  if (m_InputItem) m_InputItem->FindStep(StepNames());
}

bool ActionModel::Holds(TouchType type) const {
  return m_InputItem && m_InputItem->IsEnabled() && m_InputItem->touchType == type;
}

namespace {
/// The way in which a hint swipes over a thing, if it does.
InputType HintedWay(const HelpMgr& hints, const InputItem& thing) {
  if (!hints.isHelping) return InputType::None;
  // A hint may mean a thing by its step or by the name of its node; either is enough.
  if (hints.helpStep != thing.stepIndex && hints.tdHelp->Obj != thing.node.Name()) return InputType::None;
  switch (HelpType(hints.tdHelp->Type)) {
    case HelpType::SwipeUp:
      return InputType::Up;
    case HelpType::SwipeDown:
      return InputType::Down;
    case HelpType::SwipeLeft:
      return InputType::Left;
    case HelpType::SwipeRight:
      return InputType::Right;
    default:
      return InputType::None;
  }
}
}  // namespace

void ActionModel::Click() {
  if (!Input().TouchedUI) return;
  Take(Input().TouchedUI);
  if (Holds(TouchType::Swipe) && m_InputItem->TakesTap()) {
    const InputType hinted = HintedWay(Hints(), *m_InputItem);
    const Vec2 finger = Canvas::ScreenToWorld(Input().screenPos);
    // While a hint shows a direction, a plain tap counts as that direction, wherever on the thing
    // it lands. Otherwise the place of the finger decides.
    m_InputType = hinted == InputType::None ? m_InputItem->WayOfTap(finger) : hinted;
    Try(m_InputItem);
  } else if (Holds(TouchType::Click)) {
    Try(m_InputItem);
  }
}

void ActionModel::Swipe(InputType way) {
  if (!Input().TouchedUI) return;
  Take(Input().TouchedUI);
  if (!Holds(TouchType::Swipe)) return;
  const std::vector<InputType>& ways = m_InputItem->ways;
  // An empty list allows all directions. With Up and Down in it, a swipe to the left ends here and
  // takes no step.
  if (!ways.empty() && !std::ranges::count(ways, way)) return;
  // Where any way counts, another one than the hint shows would use it up without doing anything.
  const auto found = reactions.find(m_InputItem->stepIndex);
  const bool anyCounts = found == reactions.end() || found->second.counting == Always;
  const InputType hinted = HintedWay(Hints(), *m_InputItem);
  if (anyCounts && hinted != InputType::None && way != hinted) return;
  // Set only for a swipe that was accepted; one that was turned away above leaves it as it was.
  Input().hasSwiped = true;
  m_InputType = way;
  Try(m_InputItem);
}

void ActionModel::DragBegin() {
  Take(Input().TouchedUI);
  if (Holds(TouchType::Drag)) m_InputItem->beginPos = m_InputItem->node.Position();
}

void ActionModel::Drag() {
  if (!m_InputItem) return;
  if (dragsOnlyHinted && Hints().isHelping && m_InputItem->stepIndex != Hints().helpStep) return;
  Node& dragged = m_InputItem->node;
  // The thing moves by the way the finger has gone, not to the finger, so it does not jump when it
  // is caught at its edge. Caught at x 1.8 and dragged to 2.8, a thing that began at 2 now stands
  // at 3.
  const Vec2 way = Canvas::ScreenToWorld(Input().screenPos) - Canvas::ScreenToWorld(Input().beginPos);
  dragged.SetPosition(m_InputItem->beginPos + Vec3(way));
  const Rect& room = m_InputItem->DragRect;
  // An empty rectangle means no limit. With x -100 and width 300 the anchored position stays
  // between -100 and 200.
  if (room != Rect{}) {
    const Vec2 at = dragged.AnchoredPosition();
    dragged.SetAnchoredPosition({std::clamp(at.x, room.x, room.x + room.width),  //
                                 std::clamp(at.y, room.y, room.y + room.height)});
  }
  if (m_InputItem->isEachFrame) Try(m_InputItem);
}

bool ActionModel::IsDrop() { return !Input().isDraging; }

void ActionModel::DragEnd() {
  // A copy, because the reaction may give m_InputItem another value while the drop is still being
  // settled.
  const Ref<InputItem> dropped = m_InputItem;
  const auto isLoose = [&] { return dropped && dropped->IsEnabled() && !dropped->node.IsDying(); };
  if (!isLoose()) return;
  const Ref<Node> parent = dropped->node.Parent();
  // Read before the step, after which the tool may no longer exist. A thing of the scene gives 0.
  const int tool = dropped->isItem ? dropped->itemId : 0;
  Try(dropped);
  // A thing that was destroyed, switched off or moved to another parent has been dealt with by its
  // step, and must not be sent back.
  if (!isLoose() || dropped->node.Parent() != parent) return Hints().ToolGone(tool);  // the level has it
  if (dropped->isItem && parent == Hub().m_UIMgr->m_Item)
    PutBack(dropped->node);
  else
    dropped->DragEnd();
}

void ActionModel::PressBegin() {
  Take(Input().TouchedUI);
  if (!Holds(TouchType::LongPress)) return;
  isDoPressEvent = false;
  m_InputItem->PressBegin();
}

void ActionModel::Press() {
  if (!m_InputItem) return;
  Log("Press");
  m_InputItem->Press();
  // With a pressNeedTime of 2 the step is taken once, on the first call after the timer has passed
  // 2. With 0 it is taken on each call, as isDoPressEvent then stays false.
  const bool isOnce = m_InputItem->pressNeedTime > 0;
  if (isOnce && (isDoPressEvent || m_InputItem->pressTimer <= m_InputItem->pressNeedTime)) return;
  isDoPressEvent = isOnce;
  Try(m_InputItem);
}

void ActionModel::PressEnd() {
  if (m_InputItem) m_InputItem->PressEnd();
}

// -- Lines

void ActionModel::CutAt(LineSwipe& line) {
  line.FindStep(StepNames());
  CutLineObj = line.cutLine ? line.cutLine : line.node;
  // The step may destroy the line, so it is held by a Ref that can be tested afterwards; the plain
  // reference could not be.
  const Ref<LineSwipe> cut = line;
  if (Counts(line.stepIndex) && cut) cut->isCut = true;
}

void ActionModel::SoundAfter(float seconds, const std::string& name) {
  After(seconds, [name] { PlaySound(name); });
}

void ActionModel::SoundAfter(std::initializer_list<float> moments, const std::string& name) {
  for (const float seconds : moments) SoundAfter(seconds, name);
}

// Works on CutLineObj, which CutAt sets just before it takes the step.
void ActionModel::Sever() {
  PlaySound("rope-cut");
  CutLineObj->SetActive(false);
  if (const Ref<Rope> rope = CutLineObj->GetAbove<Rope>()) rope->Release();
}

// -- Tools

void ActionModel::GetItem() { GiveItem(m_InputItem->node); }

// An id that is passed wins over the thing's own: with 7 it arrives as 7, with 0 as its own
// itemId. A thing without an InputItem and without an id arrives with 0.
void ActionModel::GiveItem(Ref<Node> thing, int itemId) {
  const Ref<InputItem> item = thing->Get<InputItem>();
  thing->SetActive(true);
  Raise(EventName::GetItem,
        ItemData{thing, itemId == 0 && item ? item->itemId : itemId, !item || item->isDestory});
}

void ActionModel::UseItem(Ref<Item> slot) {
  const Ref<Node> tool = Build(slot->tdItem->item, Hub().m_UIMgr->m_Item);
  // Leaves before the slot is hidden, so that a tool that could not be built does not vanish from
  // the bar.
  if (!tool) return;
  slot->node.SetActive(false);
  tool->SetPosition(slot->node.Position());
  Take(tool);
  m_InputItem->beginPos = tool->Position();
  m_InputItem->slot = slot;
  m_InputItem->isItem = true;
  m_InputItem->itemId = slot->tdItem->itemId;
  // From here on the touch belongs to the new tool and no longer to its slot, so DragBegin and the
  // other touches find the tool.
  Input().TouchedUI = tool;
  Log("Using ", tool->Name());
}

bool ActionModel::DropOn(Ref<Node> target, bool isReady) { return DropOn(std::vector{target}, isReady); }

/// A tool reaches nothing through an open panel.
bool ActionModel::LiesOn(Ref<Node> target) const {
  const Vec2 finger = Canvas::ScreenToWorld(Input().screenPos);
  const auto hidesIt = [&](const Ref<Panel>& panel) { return panel->Hides(*target, finger); };
  // Only tools from the bar are stopped by a panel; a dragged thing of the scene is not.
  return Gutil::IsRectTransformOverlap(m_InputItem->node, target) &&
         !(m_InputItem->isItem && std::ranges::any_of(node.GetAllBelow<Panel>(), hidesIt));
}

bool ActionModel::DropOn(const std::vector<Ref<Node>>& targets, bool isReady) {
  // A target that is not ready counts as a miss, even with the tool right on it.
  const bool isHit =
      isReady && std::ranges::any_of(targets, [this](const Ref<Node>& target) { return LiesOn(target); });
  if (isHit) {
    Done();
    usedUp = m_InputItem;
  } else if (IsDrop()) {
    RevertItem();
  }
  return isHit;
}

bool ActionModel::DropOn(Ref<Node> target, Ref<Node> wish, bool isReady) {
  return DropOn(wish->IsShown() && LiesOn(wish) ? wish : target, isReady);
}

Ref<Node> ActionModel::KeepTool() {
  usedUp = none;
  m_InputItem->SetEnabled(false);
  return m_InputItem->node;
}

Ref<Node> ActionModel::Place(Ref<Node> parent, Vec2 at) {
  const Ref<Node> tool = KeepTool();
  // The parent comes first, since the place is given in its coordinates.
  tool->SetParent(parent, Keep::Local);
  tool->SetLocalPosition(at);
  return tool;
}

// A clip player that knows the clip comes first, then a skeleton. Without either the tool just
// stays for the given time.
Ref<Node> ActionModel::Work(std::string_view clip, float seconds) {
  const Ref<Node> tool = KeepTool();
  const Ref<ClipPlayer> player = tool->GetBelow<ClipPlayer>();
  if (player && player->HasClip(clip)) {
    player->Play(clip);
  } else if (const Ref<Skeleton> skeleton = tool->GetBelow<Skeleton>()) {
    skeleton->speed = 1;
    skeleton->Play(clip);
  }
  UseUp(tool, seconds);
  return tool;
}

void ActionModel::UseUp(Ref<Node> tool, float seconds) {
  if (!tool) return;  // the end of the level clears all tools away
  const Ref<InputItem> item = tool->Get<InputItem>();
  if (!item->isItem) return;  // a thing of the scene stays where it was dropped
  tool->Destroy(seconds);
  // The slot does the waiting, because the tool is gone by the time it should return.
  if (item->slot && item->slot->tdItem->repeat == 1) item->slot->After(seconds, &Item::Return);
}

// Unlike UseUp this does not ask for repeat: the tool was not used, so it returns in any case.
void ActionModel::PutBack(Ref<Node> tool) {
  if (!tool) return;
  const Ref<InputItem> item = tool->Get<InputItem>();
  if (!item->isItem) return;
  tool->Destroy();
  if (item->slot) item->slot->Return();
}

void ActionModel::RevertItem() { PutBack(m_InputItem->node); }
