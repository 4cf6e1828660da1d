#pragma once

#include <vector>

#include "engine/math.h"

namespace Physics {
/// A convex piece of a collider, as the physics has it.
struct Shape {
  std::vector<Vec2> corners;  // in the world
  bool isTrigger = false, isDynamic = false;
};
/// Those of all colliders at the last step, for looking at them.
std::vector<Shape> Shapes();
}  // namespace Physics
