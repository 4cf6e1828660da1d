#pragma once

#include "engine/drawing/graphic.h"

/// One transparency for its object and all below it, and whether touches reach them.
class Group : public Visual {
 public:
  float alpha = Scene("alpha", 1.0f);
  bool catchesTouches = Scene("touches", true);

  void Surround(Surroundings& how) const override;
};

/// A canvas on the canvas: its object and all below it lie over everything with a lower order, wherever that
/// hangs. What has none counts as 0. Switched off, it lies where it hangs.
class Order : public Visual {
 public:
  int order = Scene("order", 0);

  void Surround(Surroundings& how) const override { how.order = order; }
};

/// Shows and lets touch only what lies within the rectangle of its object.
class Clipping : public Visual {
 public:
  void Surround(Surroundings& how) const override;
};

/// Takes touches over the rectangle of its object, and shows nothing.
class TouchArea : public Graphic {
 public:
  void Draw(Painter&) override {}
};
