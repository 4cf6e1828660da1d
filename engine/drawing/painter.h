#pragma once

#include <span>
#include <vector>

#include "engine/drawing/sprite.h"
#include "engine/math.h"

/// Collects what a frame draws and sends it to the graphics card in as few calls as its pictures allow.
/// Without a window it counts, and draws nothing. All places are in world units.
class Painter {
 public:
  struct Corner {
    Vec2 at;
    Vec2 onPage;  // fractions of the texture, from its upper left corner
    Color color;
  };

  /// Triangles, three indices each. Without a texture they are plain.
  void Triangles(SDL_Texture* texture, std::span<const Corner> corners, std::span<const int> indices);
  /// A sprite stretched over a rectangle of an object's local units.
  void Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color);
  /// The part `area` of it (fractions from its lower left corner).
  void Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color, const Rect& area);
  void Plain(const Matrix& toWorld, const Rect& over, Color color);
  /// A part of a texture, given as Sprite::Place gives it.
  void Quad(SDL_Texture* texture, const Matrix& toWorld, const Rect& over, const Rect& onPage, Color color);

  /// From here on nothing outside the rectangle shows; ends with the matching Unclip.
  void Clip(const Rect& world);
  void Unclip();

  /// What has been drawn since a count of corners; their colours may still be changed.
  size_t CornerCount() const { return corners.size(); }
  std::span<Corner> CornersSince(size_t count) { return std::span(corners).subspan(count); }

  /// Sends everything to the window's renderer, through a view that turns world units into pixels, and
  /// starts anew. Returns the number of draw calls.
  int Finish(const Matrix& toPixels);

 private:
  /// What one call draws.
  struct Batch {
    SDL_Texture* texture;
    std::optional<Rect> clip;
    size_t firstCorner, firstIndex;
  };
  Batch& BatchFor(SDL_Texture* texture);

  std::vector<Corner> corners;
  std::vector<int> indices;  // counted from the first corner of their batch
  std::vector<Batch> batches;
  std::vector<Rect> clips;
};
