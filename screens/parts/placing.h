#pragma once

#include "engine/drawing/text.h"

// What templates need so that a screen is right in every window and in every language.

/// How much taller than 9:16 the screen is: 0 there and on wider ones, 1 from about 9:19.5 on.
float TallScreenBlend();

/// Moves its object on tall screens, away from their rounded corners: `"tall": 100` is so many canvas units
/// upwards on the tallest. Of an object that stretches in height only the edge moves that gives way.
class TallScreen : public Component {
 public:
  void Created() override { EveryFrame(); }
  void EveryFrame() override;

 private:
  float by = Scene("by");
  float shifted = 0;
};

/// Swells its picture until it fills the canvas: `"cover": {}`.
class CoverScreen : public Component {
 public:
  void Created() override { EveryFrame(); }
  void EveryFrame() override;
};

/// Keeps an icon on the left of a text that stands in the middle, and both together in the middle:
/// `"beside": "label"`.
class IconBeside : public Component {
 public:
  void Created() override;
  void Animate() override;

 private:
  static constexpr float gap = 18;
  Ref<Text> text = Scene("text");
};
