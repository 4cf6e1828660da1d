#pragma once

#include "engine/graphic.h"

/// A picture on the canvas. Without a sprite it is a plain rectangle. Where the scene gives its object no
/// size it takes the sprite's, and stands by the sprite's point.
class Image : public Graphic {
 public:
  Image();

  const SpriteRef& GetSprite() const { return sprite; }
  /// An object that has the size of the old picture takes that of the new one.
  void SetSprite(SpriteRef to);
  void SetNativeSize();

  void Draw(Painter& painter) override;

 private:
  SpriteRef sprite = Scene("sprite", nullptr);
  bool isNative = false;
};
