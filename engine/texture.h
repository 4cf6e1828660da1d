#pragma once

#include "engine/math.h"

struct SDL_Surface;
struct SDL_Texture;

/// A picture in the memory of the graphics card. It reads as null without a window, and once the window in
/// which it was made is gone; whoever draws it then makes it anew.
class Texture {
 public:
  enum Kind { Still, Changing, Target };  // written once, written often, drawn into

  Texture() = default;
  Texture(int width, int height, Kind kind);
  Texture(Texture&& other) noexcept { *this = std::move(other); }
  Texture& operator=(Texture&& other) noexcept;
  ~Texture();

  SDL_Texture* Get() const;
  /// Copies 32-bit pixels (red, green, blue, alpha; top row first) to a place counted from the upper left.
  void Write(int x, int y, const SDL_Surface& pixels);

 private:
  SDL_Texture* texture = nullptr;
  unsigned window = 0;  // the one that it belongs to
};
