#include "levelkit/touches/input_mgr.h"

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/layer.h"
#include "engine/system/log.h"
#include "engine/widgets/pointer.h"
#include "levelkit/people/people.h"
#include "levelkit/props/rope.h"

COMPONENT(InputMgr);

namespace {
/// Exact diagonals count as up or down.
InputType WayOf(Vec2 v) {
  if (v == Vec2{}) return InputType::None;
  if (std::abs(v.x) <= std::abs(v.y)) return v.y > 0 ? InputType::Up : InputType::Down;
  return v.x > 0 ? InputType::Right : InputType::Left;
}

constexpr EventName EventOf(InputType way) {
  constexpr EventName events[] = {EventName{}, EventName::Up, EventName::Right, EventName::Down,
                                  EventName::Left};
  return events[static_cast<int>(way)];
}

/// Whether a finger that swipes zigzag may swipe again: when it turns back, or to a side that was not the
/// last. The mouse may with every turn.
bool IsTurn(InputType way, InputType last, bool isMouse) {
  if (way == InputType::None) return false;
  if (way == InputType::Up && !isMouse) return last == InputType::Down;
  if (way == InputType::Down && !isMouse) return last == InputType::Up;
  return way != last;
}

bool Wants(const Ref<Node>& touched, TouchType type) {
  const Ref<InputItem> item = touched ? touched->Get<InputItem>() : none;
  return item && item->IsRunning() && item->touchType == type;
}

/// What takes a touch on a picture: the touchable thing that it belongs to, or the part of a screen.
Ref<Node> Taker(const Ref<Node>& picture) {
  if (const Ref<InputItem> item = picture->GetAbove<InputItem>())
    return item->IsEnabled() ? Ref<Node>(item->node) : none;
  return picture->GetLayer() == Layer::UI ? picture : none;
}

/// The first line among some pictures, unless something in front of it takes the touch.
Ref<LineSwipe> LineAmong(const std::vector<Ref<Node>>& pictures) {
  for (const Ref<Node>& each : pictures) {
    if (!each) continue;
    if (const Ref<LineSwipe> line = each->GetAbove<LineSwipe>(); line && line->IsRunning()) return line;
    if (Taker(each)) break;
  }
  return none;
}
}  // namespace

Ref<Node> InputMgr::ObjectAt(Vec2 screen) {
  for (const Ref<Node>& each : Pointer::ObjectsAt(screen))
    if (const Ref<Node> taker = Taker(each)) return taker;
  return none;
}

void InputMgr::Reset() {
  TouchedUI = TouchedUI2 = overLine = none;
  activeInput = isDraging = hasSwiped = isDragBegin = isPressBegin = isEffectMove = false;
}

void InputMgr::onUpdate() {
  const std::vector<Touch> touches = Pointer::Touches();
  if (const Touch* mouse = Pointer::HasTouchScreen() ? nullptr : Pointer::Mouse()) {
    OneFinger(*mouse, true);
  } else if (touches.size() == 1) {
    OneFinger(touches[0], false);
  } else if (touches.size() == 2) {
    TwoFingers(touches[0], touches[1]);
  }
  // A touch can also be cancelled, or end among several or while the game was not played.
  if (!Pointer::IsPressed() && (isDragBegin || isPressBegin || isEffectMove)) LetGo();
  Raise(EventName::Acceleration);
}

void InputMgr::OneFinger(const Touch& touch, bool isMouse) {
  if (touch.phase == Touch::Began) Begin(touch.at);
  if (touch.phase == Touch::Moved) pressTimer += Time::Delta();
  // The mouse counts in every frame in which its button is held.
  if (touch.phase == Touch::Moved || (isMouse && touch.IsDown())) {
    if (activeInput) Swipe(touch.at);
    Move(touch.at, isMouse);
  }
  if (touch.phase == Touch::Moved || touch.phase == Touch::Stationary || (isMouse && touch.IsDown())) {
    if (Wants(TouchedUI, TouchType::LongPress)) Press(TouchedUI);
    Trail(touch.at);
  }
  if (touch.phase != Touch::Stationary && touch.phase != Touch::Cancelled) Cut(touch.at);
  if (touch.phase == Touch::Ended) End(touch.at);
}

void InputMgr::Begin(Vec2 at) {
  if (isDragBegin || isPressBegin || isEffectMove) LetGo();
  Reset();
  activeInput = true;
  beginPos = lastPos = screenPos = cutFrom = at;
  pressTimer = 0;
  TouchedUI = ObjectAt(at);
  const Ref<InputItem> item = TouchedUI ? TouchedUI->Get<InputItem>() : none;
  isForTaps = item && item->IsRunning() && item->TakesTap();
  if (TouchedUI) Log("Touched ", TouchedUI->Name());
}

void InputMgr::Swipe(Vec2 at) {
  const Vec2 way = at - beginPos;
  // What takes a tap is not swiped by a finger that only trembles.
  if (way.Length() <= (isForTaps ? tapDistance : swipeDistance)) return;
  activeInput = false;
  if (Wants(TouchedUI, TouchType::Swipe)) isForTaps = false;
  tempType = WayOf(way);
  Raise(EventOf(tempType));
}

void InputMgr::Move(Vec2 at, bool isMouse) {
  const Vec2 size = Canvas::ScreenSize();
  if (Rect{0, 0, size.x, size.y}.Contains(at)) lastPos = std::exchange(screenPos, at);
  if (Wants(TouchedUI, TouchType::Drag)) {
    if (!std::exchange(isDragBegin, true)) Raise(EventName::DragBegin);
    isDraging = true;
    Raise(EventName::Drag, Vec3(at - beginPos));
  }
  // A swipe that is still on its way keeps its start, or a slow one would never get far enough.
  if (!activeInput && Wants(TouchedUI, TouchType::Swipe) &&
      IsTurn(WayOf(screenPos - lastPos), tempType, isMouse)) {
    beginPos = at;
    activeInput = true;
  }
}

void InputMgr::Press(const Ref<Node>& pressed) {
  if (!std::exchange(isPressBegin, true)) Raise(EventName::pressBegin, pressed);
  Raise(EventName::Press, pressed);
}

void InputMgr::Trail(Vec2 at) {
  if (Distance(at, beginPos) < tapDistance) return;
  const Ref<InputItem> item = TouchedUI ? TouchedUI->Get<InputItem>() : none;
  if (item && (item->isItem || item->touchType == TouchType::Drag)) return;
  if (!std::exchange(isEffectMove, true)) Raise(EventName::EffectBegin);
  Raise(EventName::EffectMove);
}

void InputMgr::End(Vec2 at) {
  // Who pulls at a lever that needs but a tap, or taps with a slow and trembling finger, means a tap.
  const bool isShort = pressTimer <= tapTime && Distance(at, beginPos) <= tapDistance;
  const bool hasGone = TouchedUI && !TouchedUI->IsShown();  // under the finger: a page has turned, say
  if (!hasSwiped && !hasGone && (isForTaps || isShort)) {
    Log("Click");
    Raise(EventName::Click);
  }
  LetGo();
}

/// Once for each line or rope that the finger comes onto.
void InputMgr::Cut(Vec2 at) {
  // A finger that began on something to pull, or on somebody, is busy with that.
  if (isDraging || Wants(TouchedUI, TouchType::Drag) || Wants(TouchedUI, TouchType::Swipe) ||
      (TouchedUI && TouchedUI->GetAbove<People>()))
    return;
  // Ropes are wide to the finger: a tap on a thing close by is meant for that thing.
  if (TouchedUI && Distance(at, cutFrom) <= tapDistance) return;
  for (const auto& pictures : Pointer::ObjectsAlong(std::exchange(cutFrom, at), at)) {
    const Ref<LineSwipe> line = LineAmong(pictures);
    const Ref<Node> whole = line ? line->Whole() : none;
    if (whole == std::exchange(overLine, whole) || !line) continue;
    line->Cut();
    isForTaps = false;
  }
}

void InputMgr::LetGo() {
  EndDrag();
  if (std::exchange(isPressBegin, false)) Raise(EventName::PressEnd, TouchedUI);
  isEffectMove = false;
  Raise(EventName::EffectEnd);
}

bool InputMgr::EndDrag() {
  if (!std::exchange(isDragBegin, false)) return false;
  isDraging = false;
  Raise(EventName::DragEnd);
  return true;
}

void InputMgr::TwoFingers(const Touch& first, const Touch& second) {
  const auto isHeld = [](const Touch& touch) {
    return touch.phase == Touch::Moved || touch.phase == Touch::Stationary;
  };
  if (second.phase == Touch::Began) {
    isPressBegin = false;
    TouchedUI2 = ObjectAt(second.at);
  }
  cutFrom = first.IsDown() ? first.at : second.at;  // the one that stays has cut nothing meanwhile
  if (Wants(TouchedUI, TouchType::LongPress)) {
    if (isHeld(second)) Press(TouchedUI2);
    if (isHeld(first)) Press(TouchedUI);
  }
  if (second.phase != Touch::Ended) return;
  if (pressTimer > tapTime && isPressBegin) Raise(EventName::PressEnd, TouchedUI2);
  if (EndDrag()) TouchedUI = none;  // the first finger has let go, too, though it is still down
  isEffectMove = false;
  Raise(EventName::EffectEnd);
}
