#pragma once

#include "engine/scene/node.h"

/// A straight way from one place to another, and how far along it something is. Characters, `Move` and
/// `MoveLoop` go by it; each has its own clips and callbacks.
///
/// A way takes its length divided by `moveSpeed`, in world units a second. A local one is counted in the
/// units of the parent instead and goes 20 times as fast, so that both look alike. Starting one ends the
/// other.
struct Mover {
  Vec3 beginPos, endPos;
  float moveSpeed = 0;
  /// From 0 at the start to more than 1 at the end.
  float timer = 2;
  bool isMove = false, isMoveLocal = false;

  /// Both start from where the object is and take the goal in world units. `slowness` stretches the time.
  void Go(const Node& object, Vec3 goal, float speed, float slowness = 1);
  void GoLocal(const Node& object, Vec3 goal, float speed, float slowness = 1);
  void Halt() { isMove = isMoveLocal = false; }

  /// What came to its end in this frame.
  enum class Arrival { None, World, Local };
  /// Takes the object on by one frame. It arrives in the frame after the one that brings it to its goal.
  Arrival Step(Node& object);

 private:
  void Begin(float speed, float slowness);
  float pace = 0;  // of the timer, a second
};

/// How much taller than 9:16 the window is: 1 there and in wider ones, 1.21875 at 1080 x 2340. World units
/// are larger in tall windows, and speeds that carry this factor make up for it.
float AspectFactor();
