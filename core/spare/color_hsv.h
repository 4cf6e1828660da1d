#pragma once

#include "engine/math.h"

/// A colour as hue, saturation and value, each from 0 to 1.
struct ColorHsv {
  float H = 0, S = 0, V = 0;

  static ColorHsv RGBToHSV(Color color);
  static Color HSVToRGB(const ColorHsv& hsv);
};
