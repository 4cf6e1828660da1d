/*
 * Finds the file of a picture and learns its size, point and borders without drawing it, from the
 * first bytes of the file and from tables "pieces.tsv" in its folder and those above. Find puts
 * these together once for each path and set of colours and keeps the result, as the tables are
 * kept, until Forget. Draw then reads the whole file again, whenever pixels are wanted, and
 * applies the colours that Find has noted. Broken table rows are logged and left out; a picture
 * that cannot be drawn throws.
 */
#include "engine/drawing/picture_file.h"

#include <SDL_image.h>

#include <charconv>
#include <fstream>
#include <sstream>

#include "engine/drawing/svg.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

namespace {
constexpr float largest = 8192;  // units of a side

// -- What is known of a picture without drawing it

/// An attribute of the first tag of an SVG, such as `width="157"`.
float Attribute(std::string_view tag, std::string_view name) {
  // The blank before the name keeps `width` from being found within `stroke-width`. It makes up
  // the 3 characters that are skipped below, together with `="`.
  const size_t at = tag.find(Join(' ', name, "=\""));
  if (at == std::string_view::npos) return 0;
  const char* number = tag.data() + at + name.size() + 3;
  // Stays 0 when no number follows, and Find then refuses the picture. Reading ends at the first
  // character that does not fit, so "157px" gives 157.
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
  // A PNG has its width at byte 16 and its height at byte 20, highest byte first: 0, 0, 1, 44 is
  // 300. Hence at least 24 bytes.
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
  // When the tag does not end within what was read, the length is huge and substr takes all that
  // there is.
  head = head.substr(tag, head.find('>', tag) - tag);
  Head found{{Attribute(head, "width"), Attribute(head, "height")}, {}};
  if (const size_t box = head.find(" viewBox=\""); box != std::string_view::npos) {
    // The box begins with its upper left corner: "-20 -30 40 60" puts the point 0, 0 at 20, 30
    // from there.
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
  in.read(head, sizeof head);
  return ReadHead({head, static_cast<size_t>(in.gcount())});
}

/// What a table "pieces.tsv" tells of a picture that its file does not.
struct Piece {
  std::optional<Vec2> point;
  Sprite::Borders borders;
};
using Pieces = std::unordered_map<std::string, Piece>;

// A tab at the end of a line gives no last, empty cell, so a row may come out shorter than the
// titles. ReadPiece takes missing cells as empty.
std::vector<std::string> Cells(const std::string& line) {
  std::vector<std::string> cells;
  std::istringstream in(line);
  for (std::string cell; std::getline(in, cell, '\t');) cells.push_back(cell);
  return cells;
}

/// A row of such a table. Throws what is wrong with it.
Piece ReadPiece(const std::vector<std::string>& titles, const std::vector<std::string>& cells) {
  // Nothing when the table has no such column; a column that is there must hold a number in each
  // row, so an empty cell throws.
  const auto number = [&](std::string_view title) -> std::optional<float> {
    const size_t column = std::ranges::find(titles, title) - titles.begin();
    if (column == titles.size()) return {};
    const std::string cell = column < cells.size() ? cells[column] : "";
    const char* end = cell.data() + cell.size();
    float value = 0;
    // The number has to fill the whole cell, so "12px" is refused. The negated comparison also
    // refuses "nan", which from_chars accepts.
    if (cell.empty() || std::from_chars(cell.data(), end, value).ptr != end || !(std::abs(value) <= largest))
      throw std::runtime_error(Join(title, " should be a number of units, not \"", cell, "\""));
    return value;
  };
  if (cells.size() > titles.size()) throw std::runtime_error("has more cells than there are columns");
  Piece piece;
  if (const auto x = number("point x"), y = number("point y"); x && y) piece.point = {*x, *y};
  const auto left = number("left"), right = number("right"), top = number("top"), bottom = number("bottom");
  // Borders need all four columns, a point needs both of its own. A table may have either or both.
  if (left && right && top && bottom) {
    piece.borders = {*left, *right, *top, *bottom};
  } else if (!piece.point) {
    throw std::runtime_error("the first line names the columns of neither a point nor borders");
  }
  return piece;
}

/// The first line names the columns; those with other names are for people to read.
Pieces ReadPieces(const std::string& folder) {
  Pieces pieces;
  const auto text = Files::Read(Files::Resource(folder + "/pieces", ".tsv"));
  if (!text) return pieces;
  std::istringstream lines(*text);
  std::string line;
  std::getline(lines, line);
  const std::vector<std::string> titles = Cells(line);
  for (int number = 2; std::getline(lines, line); ++number) {
    const std::vector<std::string> cells = Cells(line);
    try {
      // ReadPiece throws before anything is added, so a bad row leaves no trace. Of two rows with
      // one name the first stays.
      if (!cells.empty() && !pieces.emplace(cells[0], ReadPiece(titles, cells)).second)
        throw std::runtime_error(cells[0] + " stands there twice");
    } catch (const std::runtime_error& error) {
      LogError(folder, "/pieces.tsv, line ", number, ": ", error.what());
    }
  }
  // A last line without its line break may have lost its end. This is only told; the rows that
  // were read stay in use.
  if (pieces.empty() || !text->ends_with('\n')) LogError(folder, "/pieces.tsv: is cut off");
  return pieces;
}

std::unordered_map<std::string, Pieces>& AllPieces() {
  static std::unordered_map<std::string, Pieces> folders;
  return folders;
}

/// Looks in the table of the picture's own folder, then in those of the folders above.
Piece FindPiece(const std::string& path) {
  // For "Art/People/hat" this looks for "hat" in the table of "Art/People", then for "People/hat"
  // in that of "Art". The nearest table wins. A slash at 0 ends the search, as `slash - 1` would
  // wrap around.
  for (size_t slash = path.rfind('/'); slash != std::string::npos && slash > 0;
       slash = path.rfind('/', slash - 1)) {
    const std::string folder = path.substr(0, slash);
    auto known = AllPieces().find(folder);
    // A folder without a table is kept too, as an empty one, so that its file is looked for once.
    if (known == AllPieces().end()) known = AllPieces().emplace(folder, ReadPieces(folder)).first;
    if (const auto found = known->second.find(path.substr(slash + 1)); found != known->second.end())
      return found->second;
  }
  return {};
}

// Find hands out pointers into this map. They outlast the adding of others, because an
// unordered_map does not move its elements; only Forget ends them.
std::unordered_map<std::string, PictureFile>& Known() {
  static std::unordered_map<std::string, PictureFile> files;
  return files;
}

/// Replaces colours in an SVG, and returns those that it has: people with the same shoes share their picture.
Recolouring Recolour(std::string& text, const Recolouring& colours) {
  Recolouring found;
  for (const auto& [from, to] : colours) {
    // Goes on after the new colour, so that one which contains the old is not replaced again
    // without end.
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
      text.replace(at, from.size(), to);
      found[from] = to;
    }
  }
  return found;
}

// The weights add up to 256, so white stays 255, while full green becomes 255 * 183 / 256 = 182.
// The fourth byte, alpha, is left alone. Rows are `pitch` bytes apart, which can be more than
// their pixels take.
void TurnGrey(SDL_Surface& picture) {
  for (int y = 0; y < picture.h; ++y) {
    auto* pixel = static_cast<uint8_t*>(picture.pixels) + y * picture.pitch;
    for (int x = 0; x < picture.w; ++x, pixel += 4)
      pixel[0] = pixel[1] = pixel[2] =
          static_cast<uint8_t>((pixel[0] * 54 + pixel[1] * 183 + pixel[2] * 19) / 256);
  }
}

Pixels DrawPng(std::string_view bytes) {
  // The 1 lets SDL_image close the reader, whether or not it succeeds. The conversion below gives
  // the order of bytes that TurnGrey counts on.
  const Pixels read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1));
  Pixels drawn(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
  if (!drawn) throw std::runtime_error(SDL_GetError());
  return drawn;
}
}  // namespace

const PictureFile* PictureFile::Find(const std::string& path, const Recolouring& colours) {
  std::string key = path;
  // The same picture in other colours is another entry.
  for (const auto& [from, to] : colours) key += from + to;
  if (const auto known = Known().find(key); known != Known().end()) return &known->second;

  std::error_code ignored;
  auto file = Files::Resource(path, ".svg");
  if (!std::filesystem::exists(file, ignored)) file = Files::Resource(path, ".png");
  if (!std::filesystem::exists(file, ignored)) return nullptr;
  const Head head = ReadHeadOfFile(file);
  // Written as a negation so that a size that is not a number fails as well. Failures are not
  // kept: the next Find looks at the file and logs again.
  if (!(head.size.x > 0 && head.size.y > 0 && head.size.x <= largest && head.size.y <= largest)) {
    LogError(file.string(), ": tells no size that can be drawn");
    return nullptr;
  }
  const Piece piece = FindPiece(path);
  std::string text;
  if (!colours.empty()) text = Files::Read(file).value_or("");
  // A point from a table goes before the origin that the SVG tells. The recoloured text itself is
  // dropped; what counts is which colours were found.
  return &(Known()[key] = {file, head.size, piece.point ? piece.point : head.origin, piece.borders,
                           Recolour(text, colours)});
}

void PictureFile::CheckPieces(const std::string& folder) {
  if (!std::filesystem::exists(Files::Resource(folder + "/pieces", ".tsv")))
    return LogError(folder, "/pieces.tsv: no such file");
  // Reads the table anew even if it is known, so that its faulty rows are logged here. Find may
  // add tables of folders below during the loop, for a name such as "a/hat"; the reference to this
  // one stays valid.
  for (const auto& [name, piece] : AllPieces()[folder] = ReadPieces(folder)) {
    const PictureFile* picture = Find(Join(folder, "/", name), {});
    const auto [left, right, top, bottom] = piece.borders;
    if (!picture) {
      // The borders may meet but not overlap: in a width of 100, 60 and 40 pass, 60 and 50 do not.
      LogError(folder, "/pieces.tsv: there is no picture \"", name, "\"");
    } else if (std::min({left, right, top, bottom}) < 0 || left + right > picture->size.x ||
               top + bottom > picture->size.y) {
      LogError(folder, "/pieces.tsv: the borders of \"", name, "\" do not lie in it");
    }
  }
}

void PictureFile::Forget() {
  Known().clear();
  AllPieces().clear();
}

Pixels PictureFile::Draw(float pixelsPerUnit) const try {
  std::string text = Files::Read(file).value_or("");
  Recolour(text, colours);
  // Rounded up, so that a part of a pixel still gets its place: 10.2 units at 1.5 are 15.3, hence
  // 16 pixels.
  const auto pixels = [&](float units) { return static_cast<int>(std::ceil(units * pixelsPerUnit)); };
  // A PNG keeps the size that it has in its file; `pixelsPerUnit` matters to an SVG alone.
  Pixels drawn = file.extension() == ".svg" ? DrawSvg(text, pixels(size.x), pixels(size.y)) : DrawPng(text);
  if (isGrey) TurnGrey(*drawn);
  return drawn;
} catch (const std::runtime_error& fault) {
  throw std::runtime_error(Join(file.string(), ": cannot be drawn: ", fault.what()));
}
