#pragma once

#include "core/table_mgr.h"
#include "levelkit/hints/gesture.h"

/// The finger that shows the player what to do, at the things that its row of Td_Help names.
class HelpItem : public Component {
 public:
  /// False when one of those things is missing, or lacks the lock whose code it should show.
  bool Init(Row<Td_Help::Param> row);
  void OnUpdate();
  /// What a player does who copies it now: one whole round.
  std::vector<Stroke> Gesture() const;

  Row<Td_Help::Param> tdHelp;
  Vec3 dragBeginpos, dragEndPos;  // the way of a drag or swipe, in the world

 private:
  HelpType Type() const { return static_cast<HelpType>(tdHelp->Type); }
  void RefreshPos();
  bool PlaceAtObj();
  bool PlaceDrag();
  bool PlaceSwipe();
  bool PlacePress();
  void Play(const std::string& clip);
  void ShowDrag();
  void ShowStrokes();

  Ref<Node> shown;  // the child that makes the gesture
  enum Phase { PressDown, Move, PressUp };
  Phase phase = PressDown;
  float timer = -1;  // since the phase began; below 0 it is about to begin

  Ref<Node> object, source;     // what the gesture is about, and the tool or thing that it fetches first
  std::vector<Stroke> strokes;  // of this round
  size_t current = 0;
  Vec2 liftedAt;  // where the stroke before it ended
};
