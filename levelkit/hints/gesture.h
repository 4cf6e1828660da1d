#pragma once

#include "core/named_enum.h"
#include "core/tables.h"
#include "engine/scene/scene.h"

/// The gestures that a hint can show: the column Type of Td_Help. levels/README.md has a table of them.
NAMED_ENUM(HelpType, None, Click, Drag, SwipeUp, SwipeDown, SwipeLeft, SwipeRight, Press, Passward, Circle,
           Pinao, Password30, Password34, Password35, Password37, Password39, LeftDown, Password56,
           Password65, Password57, UpLeft, Password78, Password84, PressMove, Password76_1, Password76_2,
           Password76_3, Password93_1, Password93_2, Password93_3, Password93_4, Password88, Password91,
           Password91_1, Password95, Rope, Password101, FingerMoveLoop, Password108)

/// One touch of a gesture: the finger comes down at the first point, passes the others at an even speed, and
/// goes up. With a single point it is a tap, or a hold when it takes time.
struct Stroke {
  std::vector<Vec2> way;  // in the world
  float seconds = 0;

  /// Where the finger is after a part of it, from 0 to 1.
  Vec2 At(float part) const;
};

/// The strokes of a hint from the type Press on, at the object that its row names, as things stand now. Empty
/// when that object lacks the lock or the dial that the type needs.
std::vector<Stroke> GestureAt(const Td_Help::Param& row, const Node& object);

/// Gives the hints that point at its object a stroke of the level's own, whatever their type from Press on:
/// `"way": [[0, 0], [200, 0], [200, -150]]`, in the object's units. `"way": {"seconds": 5}` keeps the shape
/// of the type and changes its time, such as that of a hold.
class HintWay : public Component {
 public:
  std::vector<Vec2> points = Scene("points", std::vector<Vec2>{});
  float seconds = Scene("seconds", 0.0f);
};
