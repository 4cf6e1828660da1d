/*
 * Opens typefaces and draws their letters onto atlas pages. LoadFont keeps one font for each
 * resource path; on the first request ReadFont reads the text, OpenAny finds a file for it, and a
 * FileFont wraps the result. Texts then ask Advance for widths and Draw for pictures, and both
 * remember their answers. They share one TTF_Font whose size and outline they change, so each sets
 * what it needs before it measures or draws.
 */
#include "engine/drawing/font.h"

#include <SDL_ttf.h>

#include "engine/drawing/atlas.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/window.h"

namespace {
namespace fs = std::filesystem;

// -- Files

/// The font files of the system by name, found once.
const std::map<std::string, fs::path>& SystemFonts() {
  // The folders are walked at the first call alone. The first file found under a name stays, since
  // emplace does not replace it. A folder that cannot be opened sets the error and is passed over.
  static const auto fonts = [] {
    std::map<std::string, fs::path> found;
    std::vector<fs::path> folders{"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"};
    if (const char* home = std::getenv("HOME")) folders.push_back(fs::path(home) / ".local/share/fonts");
    for (const fs::path& folder : folders) {
      std::error_code error;
      fs::recursive_directory_iterator at(folder, fs::directory_options::skip_permission_denied, error);
      for (; !error && at != fs::recursive_directory_iterator(); at.increment(error)) {
        const fs::path ending = at->path().extension();
        if (ending == ".otf" || ending == ".ttf" || ending == ".ttc")
          found.emplace(at->path().filename(), *at);
      }
    }
    return found;
  }();
  return fonts;
}

// Lets unique_ptr close the font, so that every early return frees it.
struct CloseFont {
  void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using FontFile = std::unique_ptr<TTF_Font, CloseFont>;

constexpr int measuredSize = 256;  // fine enough for widths that do not depend on the window

// Null when the file does not open or lacks the face. Hinting is off because it would fit letters
// to whole pixels at each size, and widths measured at one size would not hold for others.
FontFile Open(const fs::path& file, int face) {
  if (!TTF_WasInit()) TTF_Init();
  FontFile font(TTF_OpenFontIndex(file.c_str(), measuredSize, face));
  if (font) TTF_SetFontHinting(font.get(), TTF_HINTING_NONE);
  return font;
}

/// Among the game's own files or the system's; null when it is missing or has no such face.
FontFile OpenNamed(const std::string& name, int face) {
  std::error_code ignored;
  const fs::path own = Files::ResourceRoot() / "Font" / name;
  // An own file that fails to open does not end the search: a system font of the same name is
  // tried next.
  if (fs::is_regular_file(own, ignored))
    if (FontFile font = Open(own, face)) return font;
  const auto known = SystemFonts().find(name);
  return known == SystemFonts().end() ? nullptr : Open(known->second, face);
}

/// `who` has asked for it.
FontFile OpenAny(const std::string& name, int face, std::string_view who) {
  if (FontFile font = OpenNamed(name, face)) return font;
  LogError(who, ": the font file ", name, " is missing or has no face ", face,
           "; another font takes its place.");
  // Goes by file name in order and takes the first that opens. Only when none does is the result
  // null, which FileFont has to bear.
  for (const auto& [other, file] : SystemFonts())
    if (FontFile font = Open(file, 0)) return font;
  return nullptr;
}

// -- Letters

class FileFont final : public Font {
 public:
  FileFont(FontFile file, float scale) : font(std::move(file)), scale(scale) {}

  float Advance(char32_t letter) const override {
    // Without a font file the 0.5 stays, so that a text still takes up room.
    const auto [known, isNew] = advances.try_emplace(letter, 0.5f);
    if (isNew && font) {
      int advance = 0;
      TTF_SetFontSize(font.get(), measuredSize);
      TTF_SetFontOutline(font.get(), 0);
      TTF_GlyphMetrics32(font.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
      // In parts of the text's size: 128 pixels of 256 at a scale of 0.88 give 0.44.
      known->second = scale * static_cast<float>(advance) / measuredSize;
    }
    return known->second;
  }

  Glyph Draw(char32_t letter, int size, int growth) const override {
    // This answer is not stored, so the letter is drawn properly once there is a window.
    if (!font || !Window::Renderer()) return {};
    // Once the window has changed its size all pages are out of date.
    if (!drawn.empty() && !drawn.begin()->second.place.Get().page) drawn.clear();
    // The key holds the size asked for, before scaling. DrawNew gets the scaled one: 20 at a scale
    // of 0.88 is 17.6, drawn as 18.
    const auto [known, isNew] = drawn.try_emplace({letter, size, growth});
    Drawn& glyph = known->second;
    if (isNew)
      glyph = DrawNew(letter, static_cast<int>(std::lround(scale * static_cast<float>(size))), growth);
    return {glyph.place.Get(), glyph.area};
  }

 private:
  struct Drawn {
    AtlasPlace place;
    Rect area;
  };

  // Renders the letter, with growth also a fatter one beneath it, and puts the result on a page.
  // The size must be set first, as both pictures and the metrics depend on it.
  Drawn DrawNew(char32_t letter, int size, int growth) const {
    TTF_SetFontSize(font.get(), size);
    const Pixels plain = Picture(letter, 0), pixels = growth > 0 ? Picture(letter, growth) : nullptr;
    if (!plain) return {};
    int left = 0, top = 0;
    // Picture may have left an outline set, which would count in the metrics.
    TTF_SetFontOutline(font.get(), 0);
    TTF_GlyphMetrics32(font.get(), letter, &left, nullptr, nullptr, &top, nullptr);
    SDL_Surface& whole = pixels ? *pixels : *plain;
    // The outlined picture reaches `growth` pixels further on each side, so the plain one goes in
    // that far from its upper left corner.
    SDL_Rect inside{growth, growth, 0, 0};
    // What grows is a line along the edge alone.
    if (pixels) SDL_BlitSurface(plain.get(), nullptr, pixels.get(), &inside);
    // The picture starts at the letter's point, or further out for letters that reach beyond it.
    const int x = std::min(left, 0) - growth, y = std::max(TTF_FontAscent(font.get()), top) + growth;
    const auto width = static_cast<float>(whole.w), height = static_cast<float>(whole.h);
    // y is the upper edge and the area wants the lower: with an ascent of 20, growth of 2 and a
    // height of 30, y is 22 and the area starts at -8.
    return {AtlasPlace(whole), {static_cast<float>(x), static_cast<float>(y) - height, width, height}};
  }

  Pixels Picture(char32_t letter, int outline) const {
    TTF_SetFontOutline(font.get(), outline);
    const Pixels picture(TTF_RenderGlyph32_Blended(font.get(), letter, {255, 255, 255, 255}));
    return Pixels(picture ? SDL_ConvertSurfaceFormat(picture.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
  }

  FontFile font;
  float scale;
  // Both stores are mutable since const calls fill them.
  mutable std::unordered_map<char32_t, float> advances;
  mutable std::map<std::tuple<char32_t, int, int>, Drawn> drawn;
};

FontRef ReadFont(const SceneItem& text, std::string_view path) {
  // Gathers each key that is asked for, so all calls of `number` must come before the check for
  // unknown keys at the end.
  std::set<std::string> known{"file"};
  const auto number = [&](const char* key, float absent, float least, float most) {
    known.insert(key);
    return text.Has(key) ? static_cast<float>(text[key].Within(least, most)) : absent;
  };
  FontFile file = OpenAny(text["file"], static_cast<int>(number("face", 0, 0, 255)), Join(path, ".json"));
  const auto font = std::make_shared<FileFont>(std::move(file), number("scale", 1, 0.25f, 4));
  // A key that is absent keeps the default of Font.
  font->lineHeight = number("lineHeight", font->lineHeight, 0.5f, 4);
  font->middle = number("middle", font->middle, 0, 1);
  font->growth = number("growth", font->growth, 0, 1);
  font->spread = number("spread", font->spread, -0.25f, 1);
  for (const auto& [key, value] : text.Raw().items())
    if (!known.contains(key)) text.Error("unknown key \"" + key + "\"");
  return font;
}

std::unordered_map<std::string, FontRef>& Fonts() {
  static auto& fonts = *new std::unordered_map<std::string, FontRef>;  // outlives the objects that show text
  return fonts;
}
}  // namespace

FontRef PlainFont() {
  FontRef& plain = Fonts()[""];
  if (!plain) plain = std::make_shared<FileFont>(OpenAny("ComicNeue-Bold.otf", 0, "Plain texts"), 1);
  return plain;
}

FontRef LoadFont(std::string_view path) {
  // The reference stays good while PlainFont adds its own entry, since an unordered_map does not
  // move its elements.
  FontRef& font = Fonts()[std::string(path)];
  if (font) return font;
  const bool isThere = ReadResource(path, [&](const SceneItem& text) { font = ReadFont(text, path); });
  // The plain font is stored under the missing path too, so later calls do not read it again.
  return isThere ? font : font = PlainFont();
}

void FromScene(const SceneItem& item, FontRef& out) { out = LoadFont(item.Text()); }
