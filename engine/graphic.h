#pragma once

#include "engine/painter.h"

/// Base of everything that shows on the canvas. Objects are drawn depth first, a child over its parent and
/// over its earlier siblings.
class Graphic : public Component {
 public:
  Color color = Scene("color", Color{});
  /// Whether it stops touches. It does so transparent, too: covers and invisible buttons are made that way.
  bool catchesTouches = Scene("touches", true);

  virtual void Draw(Painter& painter) = 0;
  /// Whether a world point lies on it; by default its object's rectangle counts.
  virtual bool Covers(Vec2 world) const;
};
