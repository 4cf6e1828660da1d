#include "levelkit/hints/help_item.h"

#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "engine/system/log.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/touches/input_mgr.h"

COMPONENT(HelpItem);

namespace {
constexpr float seconds[] = {0.8f, 1, 0.5f};  // of the phases of a drag
/// Of the finger's way through the air: to the first stroke of a round, and from one to the next.
constexpr float firstApproach = 0.9f, approach = 0.4f;
constexpr float shownTap = 0.2f;
constexpr Vec2 lifted{30, -40};  // the hand, from the point that it is about to touch

Ref<Node> Target(const std::string& name, bool isItem = false, int itemId = 0) {
  const Ref<ActionBase> level = Hub().m_GameMgr->m_ActionMgr->m_ActionBase;
  const Ref<Node> found = level->GetHelpObj(name, isItem, itemId);
  if (!found)
    LogError("a hint points at ", isItem ? Join("tool ", itemId) : "\"" + name + "\"",
             ", which is not there");
  return found;
}

Vec2 Offset(const std::vector<float>& column) {
  return column.size() < 2 ? Vec2{} : Vec2{column[0], column[1]};
}

bool IsSwipe(HelpType type) { return type >= HelpType::SwipeUp && type <= HelpType::SwipeRight; }
bool IsDrag(HelpType type) { return type >= HelpType::Drag && type <= HelpType::SwipeRight; }
}  // namespace

bool HelpItem::Init(Row<Td_Help::Param> row) {
  tdHelp = row;
  const HelpType type = Type();
  if (type == HelpType::None || NameOf(type).empty()) return true;  // a hint without a finger
  shown = node.Find(type == HelpType::Click ? "Click" : IsDrag(type) ? "Drag" : "Press");
  shown->SetActive(true);
  switch (type) {
    case HelpType::Click:
      Play("fingerClick");
      return PlaceAtObj();
    case HelpType::Drag:
      return PlaceDrag();
    case HelpType::SwipeUp:
    case HelpType::SwipeDown:
    case HelpType::SwipeLeft:
    case HelpType::SwipeRight:
      return PlaceSwipe();
    default:
      return PlacePress();
  }
}

/// Things walk, fall, grow with their panel or are dropped short, and a slot shifts when another tool leaves
/// the bar. Only what the player holds is not run after.
void HelpItem::RefreshPos() {
  if (Type() == HelpType::Click && object) PlaceAtObj();
  if (IsSwipe(Type()) && object) PlaceSwipe();
  if (Type() != HelpType::Drag) return;
  const bool isHeld = tdHelp->IsItem != 1 && Hub().m_InputMgr->isDraging;
  if (source && !isHeld) dragBeginpos = source->ToWorld(Offset(tdHelp->Offset1));
  if (object && !isHeld) dragEndPos = object->ToWorld(Offset(tdHelp->Offset2));
}

bool HelpItem::PlaceAtObj() {
  if (!object) object = Target(tdHelp->Obj);
  if (!object) return false;
  node.SetPosition(object->Position());
  node.SetLocalPosition(node.LocalPosition() + Vec3(Offset(tdHelp->Offset1)));
  return true;
}

bool HelpItem::PlaceDrag() {
  source = Target(tdHelp->DragFromObj, tdHelp->IsItem == 1, tdHelp->ItemId);
  object = Target(tdHelp->DragToObj);
  if (!source || !object) return false;
  dragBeginpos = source->ToWorld(Offset(tdHelp->Offset1));
  dragEndPos = object->ToWorld(Offset(tdHelp->Offset2));
  return true;
}

bool HelpItem::PlaceSwipe() {
  if (!PlaceAtObj()) return false;
  constexpr Vec2 directions[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  const int direction = static_cast<int>(Type()) - static_cast<int>(HelpType::SwipeUp);
  const Vec2 way = directions[direction] * static_cast<float>(tdHelp->Distance);
  dragBeginpos = node.ToWorld(-way);
  dragEndPos = node.ToWorld(way);
  return true;
}

bool HelpItem::PlacePress() {
  if (!PlaceAtObj()) return false;
  if (tdHelp->IsItem == 1 || !tdHelp->DragFromObj.empty()) {
    source = Target(tdHelp->DragFromObj, tdHelp->IsItem == 1, tdHelp->ItemId);
    if (!source) return false;
  }
  strokes = Gesture();
  if (strokes.empty())
    LogError("hint ", tdHelp->Id, ": \"", tdHelp->Obj, "\" lacks the lock, keys or dial for ",
             NameOf(Type()));
  liftedAt = node.Position();
  timer = 0;
  return !strokes.empty();
}

std::vector<Stroke> HelpItem::Gesture() const {
  constexpr float drag = 0.5f, swipe = 0.1f;  // a player is quicker than the finger that shows it
  if (Type() == HelpType::Click) return {{{node.Position()}}};
  if (IsDrag(Type())) return {{{dragBeginpos, dragEndPos}, Type() == HelpType::Drag ? drag : swipe}};
  if (!object) return {};
  std::vector<Stroke> round = GestureAt(*tdHelp, *object);
  if (source && !round.empty()) {
    round[0].way.insert(round[0].way.begin(), source->Position());
    round[0].seconds += 1;
  }
  return round;
}

void HelpItem::Play(const std::string& clip) { shown->GetBelow<ClipPlayer>()->Play(clip); }

void HelpItem::OnUpdate() {
  RefreshPos();
  if (IsDrag(Type())) ShowDrag();
  if (!strokes.empty()) ShowStrokes();
}

/// Flies to each stroke in turn and makes it, round after round.
void HelpItem::ShowStrokes() {
  timer += Time::Delta();
  const float flight = current == 0 ? firstApproach : approach;
  const bool isDown = timer >= flight;
  // Until a round begins things may move: a panel grows, the player turns a dial.
  if (current == 0 && !isDown)
    if (std::vector<Stroke> now = Gesture(); !now.empty()) strokes = std::move(now);
  const Stroke& stroke = strokes[current];
  const float flown = std::min(1.0f, timer / flight),
              made = (timer - flight) / std::max(stroke.seconds, shownTap);
  shown->SetPosition(isDown ? stroke.At(made) : Lerp(liftedAt, stroke.way.front(), flown * (2 - flown)));
  shown->Find("hand")->SetLocalPosition(lifted * std::sin(flown * pi));
  shown->Find("ring")->SetActive(isDown);
  if (made < 1) return;
  liftedAt = stroke.way.back();
  current = (current + 1) % strokes.size();
  timer = 0;
}

/// Presses at the start, goes to the end, lets go, and begins again.
void HelpItem::ShowDrag() {
  if (timer < 0) {
    timer = 0;
    if (phase == PressDown) {
      shown->SetPosition(dragBeginpos);
      Play("fingerPressDown");
    } else if (phase == PressUp) {
      Play("fingerPressUp");
    }
  }
  timer += Time::Delta();
  if (timer >= seconds[phase]) {
    phase = static_cast<Phase>((phase + 1) % 3);
    timer = -1;
  } else if (phase == Move) {
    shown->SetPosition(Lerp(dragBeginpos, dragEndPos, timer));
  }
}
