/*
 * Draws a line as a disc at each point and a rectangle between neighbours, so that ends and bends
 * are round. Draw turns widths into world units and lays the wider dark stroke first, as the
 * outline under the coloured one.
 */
#include "engine/drawing/line.h"

COMPONENT(Line, "line", "width");

void Line::Draw(Painter& painter) {
  constexpr Color dark{0x2b / 255.0f, 0x2b / 255.0f, 0x33 / 255.0f};
  // The object's scale counts for the width alone: at 0.01, a width of 10 with an outline of 2
  // gives strokes of 0.14 and 0.1.
  const float unit = node.WorldMatrix().Direction({0, 1}).Length();
  if (outline > 0) Stroke(painter, (width + 2 * outline) * unit, dark.WithAlpha(color.a));
  Stroke(painter, width * unit, color);
}

void Line::Stroke(Painter& painter, float worldWidth, Color shade) const {
  constexpr int sides = 12;  // of the round ends
  // A fan of ten triangles over twelve corners; it must change along with `sides`.
  constexpr int disc[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5,  0, 5,  6,
                          0, 6, 7, 0, 7, 8, 0, 8, 9, 0, 9, 10, 0, 10, 11};
  constexpr int strip[] = {0, 1, 2, 0, 2, 3};
  const float radius = worldWidth / 2;
  for (size_t i = 0; i < points.size(); ++i) {
    Painter::Corner round[sides];
    for (int side = 0; side < sides; ++side) {
      const float turn = side * 2 * pi / sides;
      round[side] = {points[i] + Vec2{std::cos(turn), std::sin(turn)} * radius, {}, shade};
    }
    painter.Triangles(nullptr, round, disc);
    if (i == 0) continue;
    const Vec2 from = points[i - 1], to = points[i], way = (to - from).Normalized() * radius,
               aside{-way.y, way.x};
    const Painter::Corner straight[] = {{from - aside, {}, shade},
                                        {from + aside, {}, shade},
                                        {to + aside, {}, shade},
                                        {to - aside, {}, shade}};
    painter.Triangles(nullptr, straight, strip);
  }
}
