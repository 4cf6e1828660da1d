#pragma once

#include "engine/math.h"

struct SDL_Rect;
struct SDL_Texture;

/// A picture in the memory of the graphics card. It reads as null without a window, and once the window in
/// which it was made is gone; whoever draws it then makes it anew.
class Texture {
 public:
  enum Kind { Written, Target };  // a target is drawn into

  Texture() = default;
  Texture(int width, int height, Kind kind);
  Texture(Texture&& other) noexcept { *this = std::move(other); }
  Texture& operator=(Texture&& other) noexcept;
  ~Texture();

  SDL_Texture* Get() const;
  /// Copies pixels of four bytes (red, green, blue, alpha; top row first) to a place counted from the upper
  /// left. A row is `pitch` bytes long.
  void Write(const SDL_Rect& area, const void* pixels, int pitch);

 private:
  SDL_Texture* texture = nullptr;
  unsigned window = 0;  // the one that it belongs to
};
