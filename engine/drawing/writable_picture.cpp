/*
 * Holds the pixels in main memory and, when asked for its place on a page, uploads the one band of
 * rows that spans all changes since the last upload.
 */
#include "engine/drawing/writable_picture.h"

#include <SDL.h>

#include "engine/system/window.h"

WritablePicture::WritablePicture(int width, int height)
    : width(width), height(height), pixels(static_cast<size_t>(width) * height) {}

WritablePicture::WritablePicture(const Sprite& original)
    : WritablePicture(static_cast<int>(original.Size().x), static_cast<int>(original.Size().y)) {
  const Pixels drawn = original.Draw(1);
  if (!drawn) return;
  for (int row = 0; row < std::min(height, drawn->h); ++row) {
    const auto* from =
        reinterpret_cast<const Pixel*>(static_cast<const char*>(drawn->pixels) + row * drawn->pitch);
    // Both sides have the top row first, so nothing is flipped; going row by row allows for a
    // pitch wider than the row.
    std::copy_n(from, std::min(width, drawn->w), &pixels[static_cast<size_t>(row) * width]);
  }
}

Sprite::Place WritablePicture::OnPage() const {
  if (!Window::Renderer()) return {};
  if (!texture.Get()) {
    // A new texture holds none of the pixels yet, so every row counts as changed.
    texture = Texture(width, height, Texture::Written);
    firstChanged = 0, lastChanged = height - 1;
  }
  if (firstChanged <= lastChanged) {
    texture.Write({0, firstChanged, width, lastChanged - firstChanged + 1},
                  &pixels[static_cast<size_t>(firstChanged) * width], width * 4);
    // An empty range that the next Set narrows to its own row: with height 4, Set at y = 0 gives 3
    // to 3.
    firstChanged = height, lastChanged = -1;
  }
  return {texture.Get(), {0, 0, 1, 1}};
}
