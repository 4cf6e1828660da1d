/*
 * Moves a node along with the mean position of its sources; Middle divides by their number, so
 * both callers rule out an empty list first.
 */
#include "engine/spare/position_constraint.h"

COMPONENT(PositionConstraint);

Vec3 PositionConstraint::Middle() const {
  Vec3 sum;
  for (const Ref<Node>& source : sources) sum = sum + source->Position();
  return sum * (1.0f / static_cast<float>(sources.size()));
}

void PositionConstraint::FirstFrame() {
  if (!sources.empty()) offset = node.Position() - Middle();
}

void PositionConstraint::Animate() {
  if (!sources.empty()) node.SetPosition(Middle() + offset);
}
