#pragma once

#include "engine/drawing/line.h"

/// The world corners of where a graphic stops a finger: those of its object, or of the upright rectangle
/// around its pictures when the object has no size.
std::array<Vec2, 4> TouchCorners(Graphic& graphic);

/// Shows an author, over everything else, what a picture of the level does not.
///
///   blue     a solid collider that stands or is held     red   one that physics moves
///   orange   a trigger
///   magenta  what takes a touch                          grey  what only stops one
class Outlines : public Line {
 public:
  /// Until the object that it returns is destroyed.
  static Ref<Node> Show();
  void Draw(Painter& painter) override;

 private:
  void DrawAround(Painter& painter, std::span<const Vec2> corners, Color shade);
  void DrawTouchAreas(Painter& painter, const Node& below);
};
