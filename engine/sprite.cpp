/*
 * Gives out shared sprites, one for each combination of picture, colours and greyness. For a new
 * one Load reads just the head of the file, which tells the size, and FileSprite adds the point
 * and borders from the tables of the folders. The pixels are drawn when OnPage first needs them
 * and go to the atlas. Two static maps keep sprites and tables between calls, until
 * DropUnusedSprites thins out the first and empties the second.
 */
#include "engine/sprite.h"

#include <SDL_image.h>

#include <charconv>
#include <fstream>
#include <sstream>

#include "engine/atlas.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/window.h"

void FreeSurface::operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }

namespace {
// -- What is known of a picture without drawing it

/// An attribute of the first tag of an SVG, such as `width="157"`.
float Attribute(std::string_view tag, std::string_view name) {
  // The space in front keeps "width" from matching inside "stroke-width"; with the equals sign and
  // the quote it makes the 3 characters added to the name's length. Reading stops where the number
  // ends, so "157px" gives 157.
  const size_t at = tag.find(Join(' ', name, "=\""));
  if (at == std::string_view::npos) return 0;
  const char* number = tag.data() + at + name.size() + 3;
  float value = 0;
  std::from_chars(number, tag.data() + tag.size(), value);
  return value;
}

/// What a picture file tells at its head.
struct Head {
  Vec2 size;                   // zero when it tells none
  std::optional<Vec2> origin;  // where the point 0, 0 of a drawing lies, from the upper left corner
};

Head ReadHead(std::string_view head) {
  // A PNG holds its width in bytes 16 to 19 and its height in 20 to 23, highest byte first: 0, 0,
  // 1, 44 is 300.
  if (head.starts_with("\x89PNG") && head.size() >= 24) {
    const auto number = [&](size_t at) {
      uint32_t value = 0;
      for (size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<uint8_t>(head[i]);
      return static_cast<float>(value);
    };
    return {{number(16), number(20)}, {}};
  }
  const size_t tag = head.find("<svg");
  if (tag == std::string_view::npos) return {};
  head = head.substr(tag, head.find('>', tag) - tag);
  Head found{{Attribute(head, "width"), Attribute(head, "height")}, {}};
  // The first two numbers are the coordinates of the upper left corner: with "-20 -30 100 80" the
  // point 0, 0 lies 20 to the right and 30 down.
  if (const size_t box = head.find(" viewBox=\""); box != std::string_view::npos) {
    std::istringstream numbers{std::string(head.substr(box + 10))};
    Vec2 corner;
    numbers >> corner.x >> corner.y;
    // One that starts at its corner says nothing by it.
    if (corner.x < 0 || corner.y < 0) found.origin = -corner;
  }
  return found;
}

Head ReadHeadOfFile(const std::filesystem::path& file) {
  char head[1024];
  std::ifstream in(file, std::ios::binary);
  // A shorter file is no error: gcount tells how many bytes came. With none the size stays zero,
  // which Load reports.
  in.read(head, sizeof head);
  return ReadHead({head, static_cast<size_t>(in.gcount())});
}

/// What a table "pieces.tsv" tells of a picture that its file does not.
struct Piece {
  std::optional<Vec2> point;  // in units from the upper left corner
  Sprite::Borders borders;
};
using Pieces = std::unordered_map<std::string, Piece>;

std::vector<std::string> Cells(const std::string& line) {
  std::vector<std::string> cells;
  std::istringstream in(line);
  for (std::string cell; std::getline(in, cell, '\t');) cells.push_back(cell);
  return cells;
}

/// The first line names the columns; those with other names are for people to read.
Pieces ReadPieces(const std::string& folder) {
  Pieces pieces;
  const auto text = Files::Read(Files::Resource(folder + "/pieces", ".tsv"));
  std::istringstream lines(text.value_or(""));
  std::string line;
  std::getline(lines, line);
  const std::vector<std::string> titles = Cells(line);
  while (std::getline(lines, line)) {
    const std::vector<std::string> cells = Cells(line);
    // Finds a cell by the title of its column, so the columns may stand in any order; a row that
    // ends early has none there.
    const auto number = [&](std::string_view title) -> std::optional<float> {
      const size_t column = std::ranges::find(titles, title) - titles.begin();
      float value;
      if (column >= cells.size()) return {};
      const std::string& cell = cells[column];
      const bool isNumber = std::from_chars(cell.data(), cell.data() + cell.size(), value).ec == std::errc();
      return isNumber ? std::optional(value) : std::nullopt;
    };
    if (cells.empty()) continue;
    // The first cell is the key, whatever its title. A point needs both its numbers, while a
    // missing border is 0.
    Piece& piece = pieces[cells[0]];
    if (const auto x = number("point x"), y = number("point y"); x && y) piece.point = {*x, *y};
    piece.borders = {number("left").value_or(0), number("right").value_or(0), number("top").value_or(0),
                     number("bottom").value_or(0)};
  }
  return pieces;
}

std::unordered_map<std::string, Pieces>& AllPieces() {
  static std::unordered_map<std::string, Pieces> folders;
  return folders;
}

/// Looks in the table of the picture's own folder, then in those of the folders above.
Piece FindPiece(const std::string& path) {
  // For "UI/Main/button" it asks the table of "UI/Main" for "button", then that of "UI" for
  // "Main/button"; the nearest one that knows the picture wins.
  for (size_t slash = path.rfind('/'); slash != std::string::npos && slash > 0;
       slash = path.rfind('/', slash - 1)) {
    const std::string folder = path.substr(0, slash);
    auto known = AllPieces().find(folder);
    // A folder without a table gets an empty one, so its file is not looked for again until the
    // tables are cleared.
    if (known == AllPieces().end()) known = AllPieces().emplace(folder, ReadPieces(folder)).first;
    if (const auto found = known->second.find(path.substr(slash + 1)); found != known->second.end())
      return found->second;
  }
  return {};
}

// -- Pictures from files

/// The file of a picture: an SVG, or else a PNG.
std::filesystem::path FileOf(std::string_view path) {
  auto file = Files::Resource(path, ".svg");
  std::error_code ignored;
  return std::filesystem::exists(file, ignored) ? file : Files::Resource(path, ".png");
}

SpriteRef Load(std::string_view path, const Recolouring& colours, bool isGrey);

// Needs 4 bytes a pixel in the order red, green, blue, alpha, which Draw sees to, and leaves alpha
// alone. The weights add up to 256, so white stays 255, and pure red gives 255 * 54 / 256 = 53.
void TurnGrey(SDL_Surface& picture) {
  for (int y = 0; y < picture.h; ++y) {
    auto* pixel = static_cast<uint8_t*>(picture.pixels) + y * picture.pitch;
    for (int x = 0; x < picture.w; ++x, pixel += 4)
      pixel[0] = pixel[1] = pixel[2] =
          static_cast<uint8_t>((pixel[0] * 54 + pixel[1] * 183 + pixel[2] * 19) / 256);
  }
}

class FileSprite : public Sprite {
 public:
  FileSprite(std::string path, Recolouring colours, bool isGrey, const Head& head)
      : path(std::move(path)),
        colours(std::move(colours)),
        isGrey(isGrey),
        size(head.size),
        piece(FindPiece(this->path)) {
    if (!piece.point) piece.point = head.origin;
  }

  Vec2 Size() const override { return size; }
  // Turns units counted down from the top into fractions counted up from the bottom: (50, 25) in a
  // picture of 200 by 100 becomes (0.25, 0.75). Load refuses sizes of zero, so the divisions hold.
  Vec2 Point() const override {
    if (!piece.point) return Sprite::Point();
    return {piece.point->x / size.x, 1 - piece.point->y / size.y};
  }
  Borders Corners() const override { return piece.borders; }
  SpriteRef Grey() const override { return Load(path, colours, true); }
  // A picture that failed to draw is not tried again, or each call would read the file and log
  // anew. A missing renderer is no failure: the picture is drawn once there is one.
  Place OnPage() const override {
    if (!Window::Renderer()) return {};
    if (const Place known = place.Get(); known.page || isBroken) return known;
    const Pixels pixels = Draw(Window::PixelsPerUnit());
    isBroken = !pixels;
    if (pixels) place = AtlasPlace(*pixels);
    return place.Get();
  }
  Pixels Draw(float pixelsPerUnit) const override;

 private:
  std::string path;
  Recolouring colours;
  bool isGrey;
  Vec2 size;
  Piece piece;
  mutable AtlasPlace place;
  mutable bool isBroken = false;
};

std::unordered_map<std::string, SpriteRef>& Sprites() {
  static std::unordered_map<std::string, SpriteRef> sprites;
  return sprites;
}

void ReplaceAll(std::string& text, const std::string& from, const std::string& to) {
  // The search goes on behind the inserted text, so a replacement that contains what it replaces
  // does not loop.
  for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
}

/// Those that the file has, so that people with the same shoes share their picture.
Recolouring ColoursOf(std::string_view path, Recolouring colours) {
  if (colours.empty()) return colours;
  const std::string text = Files::Read(FileOf(path)).value_or("");
  std::erase_if(colours, [&](const auto& colour) { return text.find(colour.first) == std::string::npos; });
  return colours;
}

Pixels FileSprite::Draw(float pixelsPerUnit) const {
  const std::filesystem::path file = FileOf(path);
  std::string text = Files::Read(file).value_or("");
  for (const auto& [from, to] : colours) ReplaceAll(text, from, to);
  const Vec2 pixels = size * pixelsPerUnit;
  // SDL reads straight from the text, which must live until the stream is closed below. An SVG is
  // drawn at the size asked for, rounded up, so 10.2 pixels become 11; a PNG keeps its own.
  SDL_RWops* in = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
  Pixels drawn(file.extension() == ".svg" ? IMG_LoadSizedSVG_RW(in, static_cast<int>(std::ceil(pixels.x)),
                                                                static_cast<int>(std::ceil(pixels.y)))
                                          : IMG_Load_RW(in, 0));
  if (in) SDL_RWclose(in);
  if (drawn && drawn->format->format != SDL_PIXELFORMAT_RGBA32)
    drawn.reset(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!drawn) LogError(file.string(), ": ", SDL_GetError());
  if (drawn && isGrey) TurnGrey(*drawn);
  return drawn;
}

SpriteRef Load(std::string_view path, const Recolouring& colours, bool isGrey) {
  const Recolouring inUse = ColoursOf(path, colours);
  std::string key(path);
  // The colours come in the order of their map, so equal ones give equal keys.
  for (const auto& [from, to] : inUse) key += from + to;
  if (isGrey) key += " grey";
  if (const auto known = Sprites().find(key); known != Sprites().end()) return known->second;
  const std::filesystem::path file = FileOf(path);
  std::error_code ignored;
  if (!std::filesystem::exists(file, ignored)) return nullptr;
  const Head head = ReadHeadOfFile(file);
  if (head.size.x <= 0 || head.size.y <= 0) {
    LogError(file.string(), ": tells no size");
    return nullptr;
  }
  return Sprites()[key] = std::make_shared<FileSprite>(std::string(path), inUse, isGrey, head);
}
}  // namespace

SpriteRef LoadSprite(std::string_view path, const Recolouring& colours) { return Load(path, colours, false); }

void DropUnusedSprites() {
  // A count of 1 means that only this map holds the sprite. The tables can go too, since each
  // sprite has its own copy of its piece.
  std::erase_if(Sprites(), [](const auto& sprite) { return sprite.second.use_count() == 1; });
  AllPieces().clear();
}

void FromScene(const SceneItem& item, SpriteRef& out) {
  const std::string path = item.Text();
  out = LoadSprite(path);
  // An empty path stands for no picture and is no error.
  if (!out && !path.empty()) item.Error("there is no picture \"" + path + "\"");
}
