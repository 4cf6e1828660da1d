#pragma once

#include <optional>
#include <tuple>

#include "engine/drawing/font.h"
#include "engine/drawing/graphic.h"

/// A text on the canvas, in one line in the middle of its object. Where the object is too small for it, it
/// shrinks; on an object without a size it takes the room that it needs. Its fields may change at any time.
///
/// Parts of it can have a colour of their own: "<color=#6fbf5f>free</color>".
class Text : public Graphic {
 public:
  enum class Align { Left, Center, Right };
  enum class Rise { Bottom, Middle, Top };
  static constexpr Color ink{0x2b / 255.0f, 0x2b / 255.0f, 0x33 / 255.0f};

  Text();

  std::string text = Scene("text", "");
  float size = Scene("size", 44.0f);
  FontRef font = Scene("font", PlainFont());
  /// A dark line around white letters, for texts on pictures and coloured buttons.
  bool isOutlined = Scene("outlined", false);
  /// Whether it breaks into lines where it is too wide.
  bool wraps = Scene("wraps", false);
  Align align = Scene("align", Align::Center);
  Rise rise = Scene("rise", Rise::Middle);

  /// The room that it takes in its full size, as wide as its object lets it be.
  Vec2 NeededSize() const { return Arranged().needed; }
  /// The size in which it shows.
  float ShownSize() const { return Arranged().size; }
  int LineCount() const { return static_cast<int>(Arranged().lines.size()); }
  /// The middle of one of the letters that show, in the world; none when there are fewer.
  std::optional<Vec2> LetterPosition(int index) const;

  void Draw(Painter& painter) override;

 private:
  struct Letter {
    char32_t code;
    std::optional<Color> color;
    float width = 0;  // in parts of the size
    Vec2 at{};        // on the baseline, in local units
  };
  struct Line {
    size_t begin, end;
    float width;
  };
  struct Arrangement {
    std::vector<Letter> letters;
    std::vector<Line> lines;
    Vec2 needed;
    float size = 0;
  };

  const Arrangement& Arranged() const;
  std::vector<Letter> Read() const;
  static std::vector<Line> Break(const std::vector<Letter>& letters, float room);
  void DrawLetters(Painter& painter, float growth, std::optional<Color> only) const;

  mutable Arrangement arranged;
  mutable std::tuple<std::string, FontRef, float, bool, bool, Align, Rise, Rect> arrangedFor;
};

bool EnumFromName(std::string_view name, Text::Align& out);
bool EnumFromName(std::string_view name, Text::Rise& out);

/// The letters of a text in UTF-8; broken ones read as "?".
std::u32string Letters(std::string_view text);
/// The part of a text in UTF-8 that holds its first letters.
std::string FirstLetters(std::string_view text, size_t count);
