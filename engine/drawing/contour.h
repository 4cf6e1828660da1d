#pragma once

#include <vector>

#include "engine/math.h"

/// A line of a drawing, in pixels: points so close to each other that its curves look round.
struct Contour {
  std::vector<Vec2> points;
  bool isClosed = false;

  void Add(Vec2 point);
  /// Goes on from the last point.
  void AddCurve(Vec2 pull, Vec2 secondPull, Vec2 end);
  /// A part of the circle of radius 1 as a matrix shapes it, in radians. Its first point is left out.
  void AddArc(const Matrix& ellipse, float from, float by);
};

/// How a line is drawn; lengths are pixels.
struct Pen {
  enum class Cap { Butt, Round, Square };
  enum class Joint { Miter, Round, Bevel };
  float width = 1;
  Cap cap = Cap::Butt;
  Joint joint = Joint::Miter;
  std::vector<float> dashes;  // drawn and left out in turn; none for a whole line

  /// The edges of the area that it covers along some lines.
  std::vector<Contour> Trace(const std::vector<Contour>& lines) const;
};
