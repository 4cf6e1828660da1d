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
  how.ClipTo(Around(node.Corners()));
}
