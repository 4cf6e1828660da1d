#pragma once

#include "core/named_enum.h"
#include "core/table_mgr.h"
#include "engine/scene/component.h"

class ClipPlayer;

/// The gestures that a hint can show. From Press on they are clips of "Help/Help", named after them.
NAMED_ENUM(HelpType, None, Click, Drag, SwipeUp, SwipeDown, SwipeLeft, SwipeRight, Press, Passward, Circle,
           Pinao, Password30, Password34, Password35, Password37, Password39, LeftDown, Password56,
           Password65, Password57, UpLeft, Password78, Password84, PressMove, Password76_1, Password76_2,
           Password76_3, Password93_1, Password93_2, Password93_3, Password93_4, Password88, Password91,
           Password91_1, Password95, Rope, Password101, FingerMoveLoop, Password108)

/// The finger that shows the player what to do, at the things that its row of Td_Help names.
class HelpItem : public Component {
 public:
  /// False when one of those things is missing.
  bool Init(Row<Td_Help::Param> row);
  void OnUpdate();
  /// Follows a thing that has moved; for taps and drags.
  void RefreshPos();

  Row<Td_Help::Param> tdHelp;
  Vec3 dragBeginpos, dragEndPos;  // the way of a drag or swipe, in the world

 private:
  HelpType Type() const { return static_cast<HelpType>(tdHelp->Type); }
  /// The root, or a child of it, at the thing that the hint is about.
  bool PlaceAtObj(Node& placed, Node& shifted);
  bool PlaceDrag();
  bool PlaceSwipe(Vec2 way);
  void Play(const std::string& clip);

  Ref<Node> shown;  // the child that makes the gesture
  enum Phase { PressDown, Move, PressUp };
  Phase phase = PressDown;
  float timer = -1;  // since the phase began; below 0 it is about to begin
};
