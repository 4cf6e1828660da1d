/*
 * Draws a sprite or a plain rectangle over its object's rectangle, and follows the sprite's size
 * only if the object began without one.
 */
#include "engine/image.h"

COMPONENT(Image, "picture", "sprite");

Image::Image() {
  isNative = sprite && node.Size() == Vec2{};
  if (isNative) SetNativeSize();
}

void Image::SetSprite(SpriteRef to) {
  // Has to be compared before the old sprite is replaced.
  const bool fits = isNative && sprite && node.Size() == sprite->Size();
  sprite = std::move(to);
  if (fits) SetNativeSize();
}

void Image::SetNativeSize() {
  if (sprite) node.SetSize(sprite->Size());
}

void Image::Draw(Painter& painter) {
  if (sprite) {
    painter.Picture(*sprite, node.WorldMatrix(), node.LocalRect(), color);
  } else {
    painter.Plain(node.WorldMatrix(), node.LocalRect(), color);
  }
}
