/*
 * Converts colours between RGB and HSV, with the hue as a fraction of a full turn.
 */
#include "core/spare/color_hsv.h"

ColorHsv ColorHsv::RGBToHSV(Color color) {
  const auto [r, g, b, a] = color;
  const float most = std::max({r, g, b}), range = most - std::min({r, g, b});
  if (range == 0) return {0, 0, most};
  // Magenta (1, 0, 1): r is most, so sixths is -1, wraps to 5 and gives H = 5/6.
  const float sixths = most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
  return {(sixths < 0 ? sixths + 6 : sixths) / 6, range / most, most};
}

Color ColorHsv::HSVToRGB(const ColorHsv& hsv) {
  const auto part = [&](float offset) {
    const float k = std::fmod(offset + hsv.H * 6, 6.0f);
    return hsv.V * (1 - hsv.S * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f));
  };
  return {part(5), part(3), part(1), 1};
}
