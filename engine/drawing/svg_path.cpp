/*
 * Turns the text of a path into contours in pixels, in one pass. Numbers are cut off the front one
 * by one; where a letter stands instead, it becomes the command, and otherwise the last command is
 * repeated. The current point and the pulls of curves are kept in the units of the drawing, and
 * the matrix is applied when they are handed to a contour. A reader serves for one path, as its
 * lines are moved out at the end.
 */
#include "engine/drawing/svg_path.h"

#include <charconv>

#include "engine/system/log.h"

// Moves on even when the answer is no, so that a command letter then stands at the very front. A
// plus is skipped like a blank because from_chars does not accept one.
bool SvgNumbers::HasNext() {
  rest.remove_prefix(std::min(rest.find_first_not_of(" ,+\t\r\n"), rest.size()));
  return !rest.empty() && (std::isdigit(static_cast<uint8_t>(rest[0])) || rest[0] == '-' || rest[0] == '.');
}

float SvgNumbers::Next() {
  const bool isThere = HasNext();
  double number = 0;
  // A number ends where it cannot go on: "1-2" gives 1 and then -2, ".5.5" gives 0.5 twice.
  const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
  // Asked in the negative so that NaN, for which each comparison is false, is refused too.
  if (!isThere || error != std::errc() || !(std::abs(number) < 1e6))
    throw std::runtime_error(Join("a number is missing at \"", rest.substr(0, 20), "\""));
  rest.remove_prefix(end - rest.data());
  return static_cast<float>(number);
}

namespace {
class PathReader {
 public:
  PathReader(std::string_view text, const Matrix& toPixels) : numbers(text), toPixels(toPixels) {}

  std::vector<Contour> Read() {
    char command = 0;
    for (bool isRepeated; (isRepeated = numbers.HasNext()) || !numbers.rest.empty();) {
      if (!isRepeated) {
        command = numbers.rest[0];
        numbers.rest.remove_prefix(1);
      }
      // Set once per command, so that the pulls and the end of a relative curve all count from
      // where it began.
      origin = command >= 'a' ? at : Vec2{};
      const char kind = static_cast<char>(std::toupper(static_cast<uint8_t>(command)));
      // Z takes no numbers, so repeating it would never get any further.
      if (isRepeated && kind == 'Z') throw std::runtime_error("a path has numbers after its Z");
      // "M0 0 9 0 9 9" moves once and then draws two lines. After a small m they stay relative, as
      // the origin goes by the letter itself.
      Follow(isRepeated && kind == 'M' ? 'L' : kind);
    }
    return std::move(lines);
  }

 private:
  Vec2 Point() { return origin + numbers.NextPoint(); }

  Contour& Line() {
    // A contour begins with the first thing drawn. A lone M leaves none, and what follows a Z
    // without an M gets a new one from the closed one's start.
    if (!std::exchange(isDrawing, true)) lines.push_back({{toPixels * at}});
    return lines.back();
  }

  void Follow(char kind) {
    // S and T go on as smoothly as the curve of their own kind before them ended.
    const bool isSmooth =
        std::string_view(kind == 'S' ? "CS" : "QT").find(lastKind) != std::string_view::npos;
    // The last pull mirrored at the current point: at 10, 0 a pull of 8, 4 goes on as 12, -4. It
    // must be worked out before lastKind is overwritten.
    const Vec2 onward = isSmooth ? at * 2 - lastPull : at;
    lastKind = kind;
    switch (kind) {
      case 'M':
        start = at = Point();
        isDrawing = false;
        break;
      case 'L':
        return LineTo(Point());
      case 'H':
        return LineTo({origin.x + numbers.Next(), at.y});
      case 'V':
        return LineTo({at.x, origin.y + numbers.Next()});
      case 'C':
      case 'S': {
        const Vec2 pull = kind == 'C' ? Point() : onward;
        lastPull = Point();
        return CurveTo(pull, lastPull, Point());
      }
      case 'Q':
      case 'T': {
        lastPull = kind == 'Q' ? Point() : onward;
        const Vec2 end = Point();
        // The same curve with two pulls, each two thirds of the way from its end to the single
        // one: from 0 to 60 with a pull at 30 they are 20 and 40. lastPull keeps the single one
        // for a T.
        return CurveTo(Lerp(at, lastPull, 2 / 3.0f), Lerp(end, lastPull, 2 / 3.0f), end);
      }
      case 'A':
        return Arc();
      case 'Z':
        Line().isClosed = true;
        at = start;
        isDrawing = false;
        break;
      default:
        throw std::runtime_error(Join("a path has the unknown command \"", kind ? kind : ' ', "\""));
    }
  }

  void LineTo(Vec2 end) {
    Line().Add(toPixels * end);
    at = end;
  }

  void CurveTo(Vec2 pull, Vec2 secondPull, Vec2 end) {
    Line().AddCurve(toPixels * pull, toPixels * secondPull, toPixels * end);
    at = end;
  }

  void Arc() {
    const Vec2 radii = numbers.NextPoint();
    const float turn = numbers.Next();
    const bool isLarge = numbers.Next() != 0, isClockwise = numbers.Next() != 0;
    const Vec2 end = Point();
    // Worked out where the ellipse is a circle of radius 1 and the middle between both ends is 0, 0.
    const Matrix shape = Matrix::Of((at + end) / 2, turn, {std::abs(radii.x), std::abs(radii.y)});
    const Vec2 from = shape.Inverse().Direction(at - end) / 2;
    const float half = from.Length();
    if (half == 0) return LineTo(end);
    const float radius = std::max(half, 1.0f);  // one that is too small grows
    // In parts of `half`, how far the centre lies from the middle: with half 0.6 and radius 1 it
    // is 0.8 / 0.6, so the centre is 0.8 away. The two flags choose the side.
    const float away = std::sqrt(radius * radius - half * half) / half * (isLarge == isClockwise ? -1 : 1);
    const Vec2 middle = Vec2{from.y, -from.x} * away, arm = from - middle;
    // For that half of 0.6 the small arc spans about 74 degrees and the large one 286. The radius
    // is never below half, so asin stays in its range.
    const float small = 2 * std::asin(half / radius), angle = isLarge ? 2 * pi - small : small;
    // The last matrix turns and scales the circle so that angle 0 falls on the arc's start.
    Line().AddArc(toPixels * shape * Matrix{arm.x, arm.y, -arm.y, arm.x, middle.x, middle.y}, 0,
                  isClockwise ? angle : -angle);
    at = end;
  }

  SvgNumbers numbers;
  Matrix toPixels;
  std::vector<Contour> lines;
  Vec2 at, start, lastPull;
  Vec2 origin;  // that the numbers of this command count from
  char lastKind = 'M';
  bool isDrawing = false;
};
}  // namespace

std::vector<Contour> ReadSvgPath(std::string_view text, const Matrix& toPixels) {
  return PathReader(text, toPixels).Read();
}
