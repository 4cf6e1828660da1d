#pragma once

#include "engine/drawing/graphic.h"

/// A line through any number of points, with round ends and corners: ropes, wires, beams. It takes no
/// touches.
class Line : public Graphic {
 public:
  Line() { catchesTouches = false; }

  /// In world units, wherever its object stands.
  std::vector<Vec2> points;
  /// In canvas units; a dark outline adds to it on both sides.
  float width = Scene("width", 10.0f), outline = Scene("outline", 0.0f);

  void Draw(Painter& painter) override;
  bool Covers(Vec2) const override { return false; }
  bool GoesWithObject() const override { return false; }

 private:
  void Stroke(Painter& painter, float worldWidth, Color color) const;
};
