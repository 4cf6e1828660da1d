#include "engine/drawing/graphic.h"

bool Graphic::Covers(Vec2 world) const {
  const Matrix& m = node.WorldMatrix();
  const bool isFlat = m.a * m.d == m.b * m.c;  // it has been turned or squeezed until nothing shows
  return !isFlat && node.LocalRect().Contains(node.ToLocal(world));
}
