#pragma once

#include <span>

#include "engine/math.h"
#include "engine/sprite.h"

/// Collects what a frame draws and sends it to the graphics card in as few calls as its pictures allow.
/// Without a window it counts, and draws nothing. All places are in world units.
class Painter {
 public:
  struct Corner {
    Vec2 at;
    Vec2 onPage;  // fractions of the texture
    Color color;
  };

  /// Triangles, three indices each. Without a texture they are plain.
  void Triangles(SDL_Texture* texture, std::span<const Corner> corners, std::span<const int> indices);
  /// A sprite stretched over a rectangle of an object's local units.
  void Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color);
  /// The part `area` of it (fractions from its lower left corner).
  void Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color, const Rect& area);
  void Plain(const Matrix& toWorld, const Rect& over, Color color);

  /// From here on nothing outside the rectangle shows; ends with the matching Unclip.
  void Clip(const Rect& world);
  void Unclip();
  /// Multiplies the alpha of everything until the matching Unfade.
  void Fade(float alpha);
  void Unfade();
};
