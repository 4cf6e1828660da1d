#pragma once

#include <memory>

#include "engine/drawing/sprite.h"

struct AtlasPage;

/// A place on one of the pages that many pictures share, so that they are drawn together. It holds its page;
/// a page that nobody holds any more is gone.
class AtlasPlace {
 public:
  AtlasPlace() = default;
  /// Copies a picture of 32-bit pixels (SDL_PIXELFORMAT_RGBA32) to a free place. Large ones get a page alone.
  explicit AtlasPlace(const SDL_Surface& picture);

  /// Where it lies; without a page when the pages have been started anew since: then add it again.
  Sprite::Place Get() const;

 private:
  std::shared_ptr<AtlasPage> page;
  Rect area;
};

namespace Atlas {
/// A white spot on a page, so that plain shapes are drawn together with the pictures around them; none on
/// textures that are no shared pages.
const Vec2* WhiteSpot(SDL_Texture* page);
/// Bytes that all pages take.
size_t Memory();
/// How many of them are shared by several pictures.
int SharedPages();
/// Frees all pages; the pictures that are in use are asked for again, and get new ones.
void StartAnew();
/// The same, but large pictures keep their own pages: these waste no room, and take longest to draw again.
void FreeSharedPages();
}  // namespace Atlas
