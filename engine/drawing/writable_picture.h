#pragma once

#include <vector>

#include "engine/drawing/sprite.h"
#include "engine/drawing/texture.h"

/// A picture whose pixels code reads and writes. Each is one canvas unit large, and row 0 is the lowest. What
/// has changed is sent to the graphics card once a frame.
class WritablePicture : public Sprite {
 public:
  struct Pixel {
    uint8_t red = 0, green = 0, blue = 0, alpha = 0;
    constexpr bool operator==(const Pixel&) const = default;
  };

  WritablePicture(int width, int height);
  /// A copy of another picture in its own size.
  explicit WritablePicture(const Sprite& original);

  int Width() const { return width; }
  int Height() const { return height; }
  bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  Pixel Get(int x, int y) const { return pixels[Place(x, y)]; }
  void Set(int x, int y, Pixel to) {
    pixels[Place(x, y)] = to;
    firstChanged = std::min(firstChanged, height - 1 - y);
    lastChanged = std::max(lastChanged, height - 1 - y);
  }

  Vec2 Size() const override { return {static_cast<float>(width), static_cast<float>(height)}; }
  Sprite::Place OnPage() const override;

 private:
  size_t Place(int x, int y) const { return static_cast<size_t>(height - 1 - y) * width + x; }

  int width, height;
  std::vector<Pixel> pixels;                       // the top row first, as graphics cards want them
  mutable int firstChanged = 0, lastChanged = -1;  // rows from the top
  mutable Texture texture;
};
