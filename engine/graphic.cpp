/*
 * Tests the point in local units, so turned and scaled objects count correctly.
 */
#include "engine/graphic.h"

bool Graphic::Covers(Vec2 world) const { return node.LocalRect().Contains(node.ToLocal(world)); }
