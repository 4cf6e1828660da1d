#pragma once

#include "engine/scene/scene.h"

/// Eases an object to a goal: each second it covers `speed` times what is left of the way, and when it is
/// near it snaps onto the goal and calls back, once. A quarter turn at speed 5 takes 0.6 seconds.
///
///   Ease::Turn(knob, -90, 5, {this, &Action33::Turned});
///   Ease::MoveTo(door, {240, 0}, 10);
///
/// A new call of the same kind takes the place of one under way, whose callback then never comes; different
/// kinds run side by side. Nothing moves while the object is hidden, or before the level is played. When the
/// level ends a turn stops where it is, and all else comes to its goal.
class Ease : public Component {
 public:
  /// By degrees against the clock, on top of what is left of a turn under way. It snaps within 5 degrees.
  static void Turn(Ref<Node> object, float degrees, float speed = 5, Callback<> done = {});
  /// To a place as its "at" counts them, or onto another object. It snaps within a unit.
  static void MoveTo(Ref<Node> object, Vec2 at, float speed = 5, Callback<> done = {});
  static void MoveTo(Ref<Node> object, Ref<Node> place, float speed = 5, Callback<> done = {});
  /// These snap within 0.01. Fading concerns all that shows on the object and below it.
  static void ScaleTo(Ref<Node> object, Vec2 scale, float speed = 5, Callback<> done = {});
  static void FadeTo(Ref<Node> object, float alpha, float speed = 5, Callback<> done = {});

  static bool IsEasing(Ref<Node> object);
  /// It stays as it is now, and nobody is called.
  static void Halt(Ref<Node> object);

  void EveryFrame() override;

 private:
  enum Kind { Rotation, Place, Scale, Alpha, Kinds };
  struct Run {
    Vec2 now, goal;  // one value uses x
    float speed;
    Callback<> done;
  };
  static std::optional<Run>& RunOf(Ref<Node> object, Kind kind);
  void Show(Kind kind, Vec2 value);

  std::array<std::optional<Run>, Kinds> runs;
};
