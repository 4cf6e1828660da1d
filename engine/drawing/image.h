#pragma once

#include "engine/drawing/graphic.h"
#include "engine/drawing/material.h"

/// From where a picture that shows in part grows: from one side, or clockwise from the top like a clock.
enum class FillFrom { Left, Right, Bottom, Top, Clock };
bool EnumFromName(std::string_view name, FillFrom& out);

/// How a picture is laid side by side; in scenes false, true, or "sideways", which stretches its height.
enum class Repeat { No, BothWays, Sideways };
void FromScene(const SceneItem& item, Repeat& out);

/// A picture on the canvas; without one it is a plain rectangle.
///
/// Where the scene gives its object no size it takes the picture's, and where it gives no pivot the object
/// stands by the picture's point. In another size a picture with borders keeps its corners as they are, one
/// that repeats is laid side by side, counted from the pivot, and all others are stretched.
class Image : public Graphic {
 public:
  Image();

  const SpriteRef& GetSprite() const { return sprite; }
  /// An object that took the size of the old picture takes that of the new one.
  void SetSprite(SpriteRef to);
  void SetNativeSize();
  void SetMaterial(const Material& to);

  /// The part that shows, from 0 to 1. A picture with borders gets shorter instead, down to its two ends.
  float fill = Scene("fill", 1.0f);
  FillFrom fillFrom = Scene("fillFrom", FillFrom::Left);

  void Draw(Painter& painter) override;

 private:
  void DrawStretched(Painter& painter, const Rect& over) const;
  void DrawRepeated(Painter& painter) const;
  void DrawClock(Painter& painter) const;

  SpriteRef sprite = Scene("sprite", nullptr), shown;  // `shown` is what the material makes of it
  Material material = Scene("material", Material{});
  Repeat repeat = Scene("repeat", Repeat::No);
  bool isNative = false;
};

/// A texture on the canvas: a picture that code writes or that a camera draws, or one from a file. Without
/// one it shows nothing.
class RawImage : public Graphic {
 public:
  RawImage();
  SpriteRef texture = Scene("texture", nullptr);
  void Draw(Painter& painter) override;
};
