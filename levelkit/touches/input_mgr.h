#pragma once

#include "core/event_mgr.h"
#include "engine/scene/component.h"
#include "levelkit/touches/input_item.h"

struct Touch;

/// Turns one finger, or the mouse, into what it means: tap, drag, swipe, long press, cut, or a trail over
/// empty space, and tells it as events. They start from `TouchedUI`. A second finger counts for long presses
/// only.
///
/// It works only while the game is played; GameMgr calls it each frame.
class InputMgr : public Component {
 public:
  /// Pixels of the canvas: a tap moves less than this, a trail begins with it.
  static constexpr float tapDistance = 20;
  static constexpr float tapTime = 0.2f;
  static constexpr float swipeDistance = 10;

  /// What the finger went down on: the touchable thing in front, or the part of a screen. A level that hands
  /// the finger something else to drag puts it here.
  Ref<Node> TouchedUI;
  Ref<Node> TouchedUI2;  // the same of the second finger

  Vec2 beginPos;   // screen points: where it went down, or where the next swipe is counted from
  Vec2 screenPos;  // where it is, or was last on the screen
  bool isDraging = false;
  bool hasSwiped = false;  // a thing has taken its swipe, so that it is no tap as well

  void Init() {}
  void onUpdate();
  /// Forgets the finger; a new level starts with none.
  void Reset();

  /// The touchable thing or the part of a screen at a screen point, or none. Plain pictures of the level let
  /// touches through.
  static Ref<Node> ObjectAt(Vec2 screen);

 private:
  void OneFinger(const Touch& touch, bool isMouse);
  void TwoFingers(const Touch& first, const Touch& second);
  void Begin(Vec2 at);
  void Swipe(Vec2 at);
  void Move(Vec2 at, bool isMouse);
  void Press(const Ref<Node>& pressed);
  void Trail(Vec2 at);
  void End(Vec2 at);
  /// Ends what the finger has begun.
  void LetGo();
  bool EndDrag();
  void Cut(Vec2 at);

  Vec2 lastPos;              // screenPos before its last change
  Vec2 cutFrom;              // how far its way has been searched for lines
  Ref<Node> overLine;        // the line or rope that it is on
  float pressTimer = 0;      // only frames in which it moved count, so that a slow tap is one, too
  bool activeInput = false;  // a swipe may still come
  bool isForTaps = false;    // it went down on what needs only a tap, and has done nothing else
  InputType tempType = InputType::None;  // the last swipe, also of earlier touches
  bool isEffectMove = false, isDragBegin = false, isPressBegin = false;
};
