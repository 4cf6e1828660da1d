#pragma once

#include "core/named_enum.h"
#include "engine/scene/scene.h"

class Item;

/// How a thing wants to be touched.
NAMED_ENUM(TouchType, None, Click, DoubleClick, LongPress, Drag, Swipe)
/// The way of a swipe.
NAMED_ENUM(InputType, None, Up, Right, Down, Left)
/// What a tap does to a thing that wants a swipe: nothing, or the same as one to the side that was tapped (a
/// lever, a button with an arrow), or as one from there (the edge of a page, which it draws in).
NAMED_ENUM(TapSwipes, Never, ToThere, FromThere)

/// A step as a scene writes it: by its name in the level's class, or as its number.
struct StepName {
  std::string name;
  int number = -1;
  /// Its number among the steps of a level, with an error line when there is none of that name.
  int In(const EnumNames& steps, const Node& thing) const;
};
void FromScene(const SceneItem& item, StepName& out);

/// A step where code names one: a member of the level's Step, or its number.
struct AnyStep {
  template <class S>
  requires std::is_enum_v<S> || std::same_as<S, int> AnyStep(S step) : number(static_cast<int>(step)) {}
  int number;
};

/// Lets a thing stop taking touches, or take them again; meanwhile they go through it. It works on all that
/// "click", "swipe", "press", "drag", "cut" and "blocker" make: on the object's own, or else on all below it
/// (a rope, a row of keys), or else on the thing that it is a part of. In a scene such a thing starts
/// switched off by `"enabled": false`.
void SetTouchable(Ref<Node> thing, bool isTouchable);
inline void SetTouchable(Ref<Component> part, bool isTouchable) { SetTouchable(part->node, isTouchable); }

/// Makes a thing of a level touchable: it says how, and which step of the level that is. In scenes:
///
///   "click": "Board"                                      // a tap is the step Board
///   "click": {"step": "Door", "once": true}               // until its step has counted
///   "click": {"step": "Cat", "play": "purr"}              // plays a clip, with no line of code
///   "swipe": {"step": "Curtain", "ways": ["Left", "Right"]}
///   "swipe": {"step": "Lever", "ways": ["Down"], "tap": "ToThere"}   // a tap pulls it down as well
///   "press": {"step": "Pump", "pressNeedTime": 1}         // held for more than a second
///   "drag": {"step": "Hook", "DragRect": [-300, -100, 600, 200]}
///   "blocker": {}                                         // keeps fingers from what lies behind it
///
/// The finger finds the thing by its picture and those of its parts; a thing without a picture of its own may
/// have a size instead, or as well. Plain pictures in front of it let touches through, unless their layer is
/// "UI".
class InputItem : public Component {
 public:
  InputItem() = default;

  TouchType touchType = Scene("touchType", TouchType::Click);
  int stepIndex = -1;
  /// Finds the number of its step among those of the level.
  void FindStep(const EnumNames& steps);
  /// From now on it is touched in another way, for another step: a tool that was set down and can be taken
  /// again.
  void Become(TouchType type, AnyStep newStep);
  /// It stops taking touches when its step has counted as done.
  bool isOnce = Scene("once", false);
  /// Plays the clip that the scene gives it for a touch, if any.
  void PlayClip() const;

  /// The directions that a swipe may have; none given means all.
  std::vector<InputType> ways = Scene("ways", std::vector<InputType>{});
  TapSwipes tap = Scene("tap", TapSwipes::Never);
  Ref<Node> middle = Scene("middle", none);  // what its sides are counted from, if not its own middle
  /// Whether nothing but a tap is needed.
  bool TakesTap() const;
  /// Which of its ways a tap at a place of the world means; a single one, wherever that is.
  InputType WayOfTap(Vec2 at) const;

  /// After a drag it jumps back to where it rested.
  bool isBack = Scene("isBack", false);
  /// Each frame of a drag is a step, not only its end: a brush, a watering can.
  bool isEachFrame = Scene("eachFrame", false);
  /// Where the place of a dragged thing may lie, in the units and from the origin of its own "at"; all zero
  /// means anywhere.
  Rect DragRect = Scene("DragRect", Rect{});
  Vec3 beginPos;  // in the world, where it rests

  /// Seconds that a press takes. With 0 each frame of the press is a step.
  float pressNeedTime = Scene("pressNeedTime", 0.0f);
  float pressTimer = 0;

  /// The tool that it becomes in the item bar, a Td_Item row.
  int itemId = Scene("itemId", 0);
  /// Once it has flown there it is gone; with false it comes back to its place in the level, hidden,
  /// to be shown again.
  bool isDestory = Scene("isDestory", true);
  /// It is such a tool in use, taken from this slot.
  bool isItem = false;
  Ref<Item> slot;

  void PressBegin() { pressTimer = 0; }
  void Press();
  void PressEnd() { pressTimer = 0; }
  /// It stays where it is now, or goes back.
  void DragEnd();

  void Created() override;

 protected:
  explicit InputItem(TouchType type) : touchType(type) {}

 private:
  StepName step = Scene("step", StepName{});
  std::string clip = Scene("play", "");
  std::string nextClip = Scene("then", "");  // a skeleton loops it afterwards
  Ref<Node> player = Scene("on", none);      // who plays them, if not the thing or a part of it
};
