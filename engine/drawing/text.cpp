#include "engine/drawing/text.h"

#include "engine/drawing/canvas.h"
#include "engine/system/window.h"

COMPONENT(Text, "text", "text");

bool EnumFromName(std::string_view name, Text::Align& out) {
  using enum Text::Align;
  const std::map<std::string_view, Text::Align> names{{"left", Left}, {"center", Center}, {"right", Right}};
  const auto found = names.find(name);
  if (found != names.end()) out = found->second;
  return found != names.end();
}

bool EnumFromName(std::string_view name, Text::Rise& out) {
  using enum Text::Rise;
  const std::map<std::string_view, Text::Rise> names{{"bottom", Bottom}, {"middle", Middle}, {"top", Top}};
  const auto found = names.find(name);
  if (found != names.end()) out = found->second;
  return found != names.end();
}

// -- UTF-8

namespace {
/// Takes one letter off the front of a text.
char32_t TakeLetter(std::string_view& text) {
  const auto first = static_cast<uint8_t>(text.front());
  const size_t length = first < 0x80       ? 1
                        : first >> 5 == 6  ? 2
                        : first >> 4 == 14 ? 3
                        : first >> 3 == 30 ? 4
                                           : 0;
  char32_t letter = length == 1 ? first : first & (0x7f >> length);
  bool isWhole = length > 0 && length <= text.size();
  for (size_t i = 1; isWhole && i < length; ++i) {
    isWhole = (text[i] & 0xc0) == 0x80;
    letter = letter << 6 | (text[i] & 0x3f);
  }
  text.remove_prefix(isWhole ? length : 1);
  return isWhole ? letter : U'?';
}
}  // namespace

std::u32string Letters(std::string_view text) {
  std::u32string letters;
  while (!text.empty()) letters += TakeLetter(text);
  return letters;
}

std::string FirstLetters(std::string_view text, size_t count) {
  std::string_view rest = text;
  for (; count > 0 && !rest.empty(); --count) TakeLetter(rest);
  return std::string(text.substr(0, text.size() - rest.size()));
}

// -- Arranging

Text::Text() {
  const Color written = Scene("color", isOutlined ? Color{} : ink);
  color = written.WithAlpha(color.a);
}

/// The letters that show, with the colours of their tags.
std::vector<Text::Letter> Text::Read() const {
  std::vector<Letter> letters;
  std::optional<Color> tagged;
  std::string_view rest = text;
  while (!rest.empty()) {
    constexpr std::string_view opening = "<color=#", closing = "</color>";
    const size_t end = rest.starts_with(opening) ? rest.find('>') : std::string_view::npos;
    if (end != std::string_view::npos) {
      if (const auto named = ColorFromHex(rest.substr(opening.size() - 1, end - opening.size() + 1))) {
        tagged = named;
        rest.remove_prefix(end + 1);
        continue;
      }
    }
    if (tagged && rest.starts_with(closing)) {
      tagged.reset();
      rest.remove_prefix(closing.size());
      continue;
    }
    letters.push_back({TakeLetter(rest), tagged});
    Letter& letter = letters.back();
    if (letter.code != U'\n') letter.width = font->Advance(letter.code) + (isOutlined ? font->spread : 0);
  }
  return letters;
}

namespace {
bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30a0; }
bool IsMark(char32_t c) {
  return (c >= 0x3000 && c < 0x3040 && c != U'々') || (c >= 0xff01 && c < 0xff10) || c == U'？';
}

/// Japanese has no blanks between its words, but one begins after a mark, and where the hiragana that end the
/// one before give way to another script.
bool BeginsWord(char32_t before, char32_t after) {
  return IsMark(before) || IsMark(after) || (IsHiragana(before) && !IsHiragana(after));
}

/// Whether a line may end between two letters: after blanks, around Chinese ones and between Japanese words,
/// but never before a closing mark or after an opening one.
bool CanBreak(char32_t before, char32_t after, bool isJapanese) {
  constexpr std::u32string_view neverFirst =
      U"、。，．・！？：；）」』】〉》〕”’…‥ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ%),.!?:;";
  constexpr std::u32string_view neverLast = U"（「『【〈《〔“‘(";
  constexpr auto none = std::u32string_view::npos;
  const auto standsAlone = [](char32_t c) {
    return c >= 0x2e80 && !(c >= 0xac00 && c < 0xd7b0) && c < 0xffa0;
  };
  if (before == U' ') return after != U' ';
  if (isJapanese && !BeginsWord(before, after)) return false;
  return (standsAlone(before) || standsAlone(after)) && after != U' ' && neverFirst.find(after) == none &&
         neverLast.find(before) == none;
}
}  // namespace

/// Lines no wider than `room`, but for words that are wider alone; both in parts of the size.
std::vector<Text::Line> Text::Break(const std::vector<Letter>& letters, float room) {
  const bool isJapanese = std::ranges::any_of(letters, IsHiragana, &Letter::code);
  std::vector<Line> lines{{}};
  size_t best = 0;        // the last place where the line may end
  float widthToBest = 0;  // without the blanks before it
  float width = 0, inked = 0;
  const auto end = [&](size_t at, float lineWidth, size_t next) {
    lines.back().end = at, lines.back().width = lineWidth;
    lines.push_back({next, next, 0});
    best = next, width = inked = 0;
  };
  for (size_t i = 0; i < letters.size(); ++i) {
    const Letter& letter = letters[i];
    if (letter.code == U'\n') {
      end(i, inked, i + 1);
      continue;
    }
    const size_t begin = lines.back().begin;
    if (i > begin && CanBreak(letters[i - 1].code, letter.code, isJapanese)) best = i, widthToBest = inked;
    width += letter.width;
    if (letter.code != U' ') inked = width;
    if (inked > room && best > begin) {
      const size_t from = best;
      end(best, widthToBest, best);
      i = from - 1;
    }
  }
  lines.back().end = letters.size(), lines.back().width = inked;
  return lines;
}

namespace {
constexpr float endless = std::numeric_limits<float>::infinity();
float Widest(const auto& lines) {
  float widest = 0;
  for (const auto& line : lines) widest = std::max(widest, line.width);
  return widest;
}
}  // namespace

/// Keeps the arrangement until something that it depends on changes.
const Text::Arrangement& Text::Arranged() const {
  const Rect rect = node.LocalRect();
  const auto now = std::tie(text, font, size, isOutlined, wraps, align, rise, rect);
  if (now == arrangedFor) return arranged;
  arrangedFor = now;
  auto& [letters, lines, needed, shown] = arranged;
  letters = Read();
  const float width = rect.width > 0 ? rect.width : endless, height = rect.height > 0 ? rect.height : endless;
  for (shown = size;; shown *= 0.97f) {
    lines = Break(letters, wraps ? width / shown : endless);
    const Vec2 taken =
        Vec2{Widest(lines), 1 + font->lineHeight * static_cast<float>(lines.size() - 1)} * shown;
    if (shown == size) needed = taken;
    if ((taken.x <= width && taken.y <= height) || shown <= size / 5) break;
  }
  const float step = font->lineHeight * shown, below = step * static_cast<float>(lines.size() - 1);
  const float free = rect.height - shown - below;
  // The middle of the first line.
  float y = rect.y + rect.height / 2 + below / 2 + free * (static_cast<float>(rise) / 2 - 0.5f);
  for (const Line& line : lines) {
    float x = rect.x + (rect.width - line.width * shown) * static_cast<float>(align) / 2;
    for (size_t i = line.begin; i < line.end; ++i) {
      letters[i].at = {x, y - font->middle * shown};
      x += letters[i].width * shown;
    }
    y -= step;
  }
  return arranged;
}

std::optional<Vec2> Text::LetterPosition(int index) const {
  const auto& [letters, lines, needed, shown] = Arranged();
  if (index < 0 || index >= static_cast<int>(letters.size())) return {};
  const Letter& letter = letters[index];
  return node.ToWorld(letter.at + Vec2{letter.width / 2, font->middle} * shown);
}

// -- Drawing

void Text::Draw(Painter& painter) {
  const float outline = isOutlined ? 0.1f : 0.05f;  // of the size
  const float growth = isOutlined ? font->growth : 0;
  DrawLetters(painter, growth + outline, ink);
  DrawLetters(painter, growth, {});
}

/// Draws them `growth` fatter, each in its own colour, or in one as the line around them. In a plain text
/// only tagged letters have that line: a bright colour would be lost on a pale ground.
void Text::DrawLetters(Painter& painter, float growth, std::optional<Color> only) const {
  const Matrix& world = node.WorldMatrix();
  const float scale = std::sqrt(std::abs(world.a * world.d - world.b * world.c)) / Canvas::WorldUnit();
  if (scale <= 0) return;
  // Letters are drawn anew for a much larger or smaller object, but not while one swells, or grows from
  // nothing.
  constexpr float step = 1.5f, smallest = -2;
  const float steps = std::max(smallest, std::round(std::log(scale) / std::log(step)));
  const float pixels = Window::PixelsPerUnit() * std::pow(step, steps);
  const auto& [letters, lines, needed, shown] = Arranged();
  const float drawnSize = shown * pixels;
  const int height = static_cast<int>(std::lround(drawnSize)),
            more = static_cast<int>(std::lround(drawnSize * growth));
  constexpr int tallest = 2048;  // no page holds more
  if (height < 1 || height > tallest) return;
  for (const Letter& letter : letters) {
    if (letter.code <= U' ' || (only && !isOutlined && !letter.color)) continue;
    const auto [place, area] = font->Draw(letter.code, height, more);
    if (!place.page) continue;
    const Color paint = only.value_or(letter.color.value_or(color.WithAlpha(1)));
    const Rect over{letter.at.x + area.x / pixels, letter.at.y + area.y / pixels, area.width / pixels,
                    area.height / pixels};
    painter.Quad(place.page, world, over, place.area, paint.WithAlpha(paint.a * color.a));
  }
}
