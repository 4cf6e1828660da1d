#include "engine/drawing/group.h"

COMPONENT(Group, "group", "alpha");
COMPONENT(Order, "order", "order");
COMPONENT(Clipping, "clip");
COMPONENT(TouchArea, "touchArea");

void Group::Surround(Surroundings& how) const {
  how.alpha *= alpha;
  how.catchesTouches &= catchesTouches;
}

void Clipping::Surround(Surroundings& how) const {
  // Of a turned object the upright rectangle around it counts.
  const auto corners = node.Corners();
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
  const auto [low, high] = std::ranges::minmax(corners, {}, &Vec2::y);
  how.ClipTo({left.x, low.y, right.x - left.x, high.y - low.y});
}
