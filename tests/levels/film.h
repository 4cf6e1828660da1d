#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"
#include "engine/scene/component.h"

struct SDL_Surface;

/// Shows authors how a play went: a sheet with a picture of every half second. It is made when the
/// environment names its file: `FILM=film.png ./test -R Levels.*/9_Usual60`.
class Film : public Component {
 public:
  /// Starts one, if it is wanted. Call it before anything is built.
  static void Begin(Vec2 window);
  void Animate() override;
  void Destroyed() override;

 private:
  std::vector<std::shared_ptr<SDL_Surface>> pictures;
};
