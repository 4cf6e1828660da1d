#pragma once

#include "core/named_enum.h"
#include "engine/scene/scene.h"

class Item;

/// How a thing wants to be touched.
NAMED_ENUM(TouchType, None, Click, DoubleClick, LongPress, Drag, Swipe)
/// The way of a swipe.
NAMED_ENUM(InputType, None, Up, Right, Down, Left)

/// A step as a scene writes it: by its name in the level's class, or as its number.
struct StepName {
  std::string name;
  int number = -1;
  /// Its number among the steps of a level, with an error line when there is none of that name.
  int In(const EnumNames& steps, const Node& thing) const;
};
void FromScene(const SceneItem& item, StepName& out);

/// Makes a thing of a level touchable: it says how, and which step of the level that is. In scenes:
///
///   "click": "Board"                                      // a tap is the step Board
///   "swipe": {"step": "Curtain", "ways": ["Left", "Right"]}
///   "press": {"step": "Pump", "pressNeedTime": 1}         // held for more than a second
///   "drag": {"step": "Hook", "DragRect": [-300, -100, 600, 200]}
///
/// The finger finds the thing by its picture and those of its parts; a thing without a picture of its own may
/// have a size instead, or as well. Plain pictures in front of it let touches through, unless their layer is
/// "UI". Switched off it does so, too, while one with the type None still hides what lies behind it.
class InputItem : public Component {
 public:
  InputItem() = default;

  TouchType touchType = Scene("touchType", TouchType::Click);
  int stepIndex = -1;
  /// Finds the number of its step among those of the level.
  void FindStep(const EnumNames& steps);
  /// The directions that a swipe may have; none given means all.
  std::vector<InputType> ways = Scene("ways", std::vector<InputType>{});

  /// After a drag it jumps back to where it rested.
  bool isBack = Scene("isBack", false);
  /// Where the place of a dragged thing may lie, in the units and from the origin of its own "at"; all zero
  /// means anywhere.
  Rect DragRect = Scene("DragRect", Rect{});
  Vec3 beginPos;  // in the world, where it rests

  /// Seconds that a press takes. With 0 each frame of the press is a step.
  float pressNeedTime = Scene("pressNeedTime", 0.0f);
  float pressTimer = 0;

  /// The tool that it becomes in the item bar, a Td_Item row.
  int itemId = Scene("itemId", 0);
  /// Once it has flown there it is gone; with false it comes back to its place, hidden, for the level to
  /// show.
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
};
