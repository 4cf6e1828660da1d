#pragma once

#include <optional>

#include "engine/drawing/painter.h"

/// What an object's ancestors, and it itself, do to how it shows and whether it takes touches.
struct Surroundings {
  float alpha = 1;
  bool catchesTouches = true;
  int order = 0;                // what has a higher one lies in front, wherever it hangs
  std::optional<Rect> clip;     // world units; nothing shows or is touched outside
  const Matrix* lag = nullptr;  // from where it is in the world to where it is drawn; see Body::Lag

  void ClipTo(const Rect& world) { clip = clip ? Intersection(*clip, world) : world; }
};

/// Base of everything that takes part in drawing.
class Visual : public Component {
 public:
  /// Changes how its object and all below it show.
  virtual void Surround(Surroundings&) const {}
  /// Changes what the graphics of its own object have drawn, such as the colours of the corners.
  virtual void Retouch(std::span<Painter::Corner>) const {}
};

/// Base of everything that shows on the canvas. Objects are drawn depth first, a child over its parent and
/// over its earlier siblings.
class Graphic : public Visual {
 public:
  Graphic() { color.a = Scene("alpha", color.a); }
  Color color = Scene("color", Color{});
  /// Whether it stops touches. It does so transparent, too: covers and invisible buttons are made that way.
  bool catchesTouches = Scene("touches", true);

  virtual void Draw(Painter& painter) = 0;
  /// Whether a world point lies on it; by default its object's rectangle counts.
  virtual bool Covers(Vec2 world) const;
  /// False for one that draws at places in the world, wherever its object is.
  virtual bool GoesWithObject() const { return true; }
};

/// A graphic that shows, and how.
struct Shown {
  Graphic* graphic;
  Surroundings how;
};
