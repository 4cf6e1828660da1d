/*
 * Turns touches into numbered steps and runs the reaction kept for each. A touch handler picks the
 * item under the finger with Take; DoStep checks the step against the current hint, lets
 * ActionBase record it and calls the reaction. Inside a reaction, DropOn, Place and Work decide
 * what becomes of the tool, and Done makes the hints count the step. They rely on m_InputItem and
 * currentStep, so they belong within that call.
 */
#include "levelkit/action_model.h"

#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "levelkit/help_mgr.h"
#include "levelkit/input_mgr.h"
#include "levelkit/item.h"
#include "levelkit/panel.h"
#include "screens/ui_manager.h"

void ActionModel::Init() {
  ActionBase::Init();
  for (const Ref<InputItem>& item : node.GetAllBelow<InputItem>()) item->FindStep(StepNames());
  for (const Ref<Gadget>& gadget : node.GetAllBelow<Gadget>())
    for (const int step : gadget->FindSteps(StepNames()))
      if (step >= 0 && !reactions.contains(step))
        Add(step, {this, [=, this] { gadget->DoStep(step, m_InputItem, m_InputType); }}, MayFail);
}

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
  // While a hint is up, a step that does not pass it does nothing but close the panels that lack
  // the hinted step.
  if (hints.isHelping && !Passes(step, hints.helpStep)) return ClosePanels(hints.helpStep);
  const auto found = reactions.find(step);
  // A step that cannot fail counts at once; one added with MayFail counts when its reaction calls
  // Done.
  if (found == reactions.end() || found->second.counting == Always) hints.DoStep(step);
  ActionBase::DoStep(step);
  if (found == reactions.end()) return;
  // Put back afterwards, so that a reaction that runs another step can still call Done for its
  // own.
  const int before = std::exchange(currentStep, step);
  found->second.call();
  currentStep = before;
  // DropOn leaves the tool here. It goes after the reaction, which may still keep it by Place or
  // Work.
  if (const Ref<InputItem> tool = std::exchange(usedUp, none)) UseUp(*tool, 0);
}

void ActionModel::Done() {
  const auto found = reactions.find(currentStep);
  if (found != reactions.end() && found->second.counting == Always)
    LogError("the step ", StepNames().Name(currentStep), " can fail: its On should say MayFail");
  Done(currentStep);
}
void ActionModel::Done(int step) { Hints().DoStep(step); }

void ActionModel::ClosePanels(int hinted) {
  for (const Ref<Panel>& panel : node.GetAllBelow<Panel>())
    if (!panel->Holds(hinted)) panel->Close();
}

// -- Touches

void ActionModel::Take(const Ref<Node>& touched) {
  m_InputItem = touched ? touched->Get<InputItem>() : none;
  // Needed for tools built by UseItem, which were not there when Init ran.
  if (m_InputItem) m_InputItem->FindStep(StepNames());
}

bool ActionModel::Holds(TouchType type) const { return m_InputItem && m_InputItem->touchType == type; }

void ActionModel::Click() {
  if (!Input().TouchedUI) return;
  Take(Input().TouchedUI);
  if (Holds(TouchType::Click)) DoStep(m_InputItem->stepIndex);
}

void ActionModel::Swipe(InputType way) {
  if (!Input().TouchedUI) return;
  Take(Input().TouchedUI);
  if (!Holds(TouchType::Swipe)) return;
  const std::vector<InputType>& ways = m_InputItem->ways;
  if (!ways.empty() && !std::ranges::count(ways, way)) return;
  m_InputType = way;
  DoStep(m_InputItem->stepIndex);
}

void ActionModel::DragBegin() {
  Take(Input().TouchedUI);
  if (Holds(TouchType::Drag)) m_InputItem->beginPos = m_InputItem->node.Position();
}

void ActionModel::Drag() {
  if (!m_InputItem) return;
  if (dragsOnlyHinted && Hints().isHelping && m_InputItem->stepIndex != Hints().helpStep) return;
  Node& dragged = m_InputItem->node;
  // Taken from the start of the touch, not from the last frame, so the clamping below loses none
  // of the finger's way.
  const Vec2 way = Canvas::ScreenToWorld(Input().screenPos) - Canvas::ScreenToWorld(Input().beginPos);
  dragged.SetPosition(m_InputItem->beginPos + Vec3(way));
  const Rect& room = m_InputItem->DragRect;
  if (room == Rect{}) return;
  const Vec2 at = dragged.AnchoredPosition();
  dragged.SetAnchoredPosition({std::clamp(at.x, room.x, room.x + room.width),  //
                               std::clamp(at.y, room.y, room.y + room.height)});
}

void ActionModel::DragEnd() {
  // The step may change m_InputItem or remove the item, hence the separate Ref and the second
  // test.
  const Ref<InputItem> dropped = m_InputItem;
  if (!dropped) return;
  DoStep(dropped->stepIndex);
  if (dropped) dropped->DragEnd();
}

void ActionModel::PressBegin() {
  Take(Input().TouchedUI);
  if (!Holds(TouchType::LongPress)) return;
  isDoPressEvent = false;
  m_InputItem->PressBegin();
}

void ActionModel::Press() {
  if (!m_InputItem) return;
  m_InputItem->Press();
  // With a pressNeedTime of 2 the step runs once, when the timer has passed 2; with 0 it runs at
  // each call.
  const bool isOnce = m_InputItem->pressNeedTime > 0;
  if (isOnce && (isDoPressEvent || m_InputItem->pressTimer <= m_InputItem->pressNeedTime)) return;
  isDoPressEvent = isOnce;
  DoStep(m_InputItem->stepIndex);
}

void ActionModel::PressEnd() {
  if (m_InputItem) m_InputItem->PressEnd();
}

// -- Tools

void ActionModel::GetItem() {
  Raise(EventName::GetItem, ItemData{m_InputItem->node, m_InputItem->itemId, m_InputItem->isDestory});
}

void ActionModel::UseItem(Ref<Item> slot) {
  const Ref<Node> tool = Build(slot->tdItem->item, Hub().m_UIMgr->m_Item);
  if (!tool) return;
  slot->node.SetActive(false);
  tool->SetPosition(slot->node.Position());
  Take(tool);
  m_InputItem->beginPos = tool->Position();
  m_InputItem->slot = slot;
  m_InputItem->isItem = true;
  // A DragBegin that follows takes TouchedUI, so it has to find the tool there and not the slot.
  Input().TouchedUI = tool;
}

bool ActionModel::DropOn(Ref<Node> target, bool isReady) { return DropOn(std::vector{target}, isReady); }

bool ActionModel::LiesOn(Ref<Node> target) const {
  return Gutil::IsRectTransformOverlap(m_InputItem->node, target);
}

bool ActionModel::DropOn(const std::vector<Ref<Node>>& targets, bool isReady) {
  const bool isHit =
      isReady && std::ranges::any_of(targets, [this](const Ref<Node>& target) { return LiesOn(target); });
  if (isHit) {
    Done();
    usedUp = m_InputItem;
  } else {
    RevertItem();
  }
  return isHit;
}

Ref<Node> ActionModel::Place(Ref<Node> parent, Vec2 at) {
  Node& tool = m_InputItem->node;
  usedUp = none;
  m_InputItem->SetEnabled(false);
  tool.SetParent(parent, Keep::Local);
  tool.SetLocalPosition(at);
  return tool;
}

Ref<Node> ActionModel::Work(std::string_view clip, float seconds) {
  usedUp = none;
  m_InputItem->SetEnabled(false);
  if (const Ref<Skeleton> skeleton = m_InputItem->node.GetBelow<Skeleton>()) {
    skeleton->speed = 1;
    skeleton->Play(clip);
  }
  UseUp(*m_InputItem, seconds);
  return m_InputItem->node;
}

void ActionModel::UseUp(InputItem& tool, float seconds) {
  if (!tool.isItem) return;  // a thing of the scene stays where it was dropped
  tool.node.Destroy(seconds);
  // With a repeat of 1 the slot's Return waits as long as the tool's own removal.
  if (tool.slot && tool.slot->tdItem->repeat == 1) tool.slot->After(seconds, &Item::Return);
}

void ActionModel::RevertItem() {
  // Things of the scene stay where they are. A built tool is destroyed and its slot's Return
  // called at once, whatever its repeat.
  if (!m_InputItem->isItem) return;
  m_InputItem->node.Destroy();
  if (m_InputItem->slot) m_InputItem->slot->Return();
}
