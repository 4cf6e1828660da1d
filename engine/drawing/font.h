#pragma once

#include <memory>
#include <string_view>

#include "engine/drawing/sprite.h"
#include "engine/scene/scene.h"

/// A typeface. Its resource is a text such as "Font/CN/CnFont":
///
///   {"file": "NotoSansCJK-Bold.ttc", "face": 2, "scale": 0.88, "growth": 0, "spread": 0}
///
/// The file is looked for among the game's resources, then among the fonts of the system. Where it is missing
/// any other font takes its place. All lengths are in parts of the size that a text asks for.
class Font {
 public:
  float lineHeight = 1.25f;  // from one baseline to the next
  float middle = 0.335f;     // how far the baseline lies below the middle of the capitals
  // Outlined letters grow on all sides, and stand further apart.
  float growth = 0.025f, spread = 0.055f;

  virtual ~Font() = default;
  /// How far after a letter the next one stands.
  virtual float Advance(char32_t letter) const = 0;

  /// A white letter on a page that it shares with pictures; without a window there is no page.
  struct Glyph {
    Sprite::Place place;
    Rect area;  // in pixels around the letter's point on the baseline, y up
  };
  /// Draws a letter of `size` pixels, and `growth` pixels fatter on all sides.
  virtual Glyph Draw(char32_t letter, int size, int growth) const = 0;
};
using FontRef = std::shared_ptr<const Font>;

/// The font of a resource path; the plain one, with an error line, when there is none.
FontRef LoadFont(std::string_view path);
/// The font of texts that name none.
FontRef PlainFont();

/// In scenes a font is its resource path.
void FromScene(const SceneItem& item, FontRef& out);
