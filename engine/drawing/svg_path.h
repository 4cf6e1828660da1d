#pragma once

#include <string_view>

#include "engine/drawing/contour.h"

/// Reads the numbers of an SVG attribute one by one, however they are parted.
class SvgNumbers {
 public:
  explicit SvgNumbers(std::string_view text) : rest(text) {}
  bool HasNext();
  /// Throws when there is none.
  float Next();
  Vec2 NextPoint() { return {Next(), Next()}; }

  std::string_view rest;
};

/// The lines of a path such as "M0 0 h40 v20 Z", in the pixels that a matrix gives. Throws what is wrong with
/// it.
std::vector<Contour> ReadSvgPath(std::string_view text, const Matrix& toPixels);
