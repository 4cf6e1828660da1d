/*
 * Draws SVG text into a new surface in one pass from front to back, without building a tree. Tags
 * are cut off the front of the text; their transforms, colours and pens are laid over those of the
 * enclosing tag, which wait on a stack, and shapes become contours in pixels that go to the raster
 * as they are read. A gradient must therefore stand before the shape that uses it. Names and
 * values are views into the text, which must outlive the drawing. What cannot be read is thrown as
 * a runtime error.
 */
#include "engine/drawing/svg.h"

#include <SDL.h>

#include "engine/drawing/raster.h"
#include "engine/drawing/svg_path.h"
#include "engine/system/log.h"

namespace {
constexpr size_t nowhere = std::string_view::npos;
constexpr std::string_view blanks = " \t\r\n";

template <class... Parts>
[[noreturn]] void Fail(const Parts&... parts) {
  throw std::runtime_error(Join(parts...));
}

// A text of nothing but blanks becomes empty: the first search finds nothing, so the whole is cut
// away, and then npos + 1 wraps round to 0.
std::string_view Trimmed(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

/// Takes a text off the front, and the mark that ends it.
std::string_view TakeUpTo(std::string_view& text, std::string_view mark) {
  const size_t at = text.find(mark);
  if (at == nowhere) Fail("it is cut off");
  // The exchange stores the rest and hands back the old text, so "a=b" with the mark "=" returns
  // "a" and leaves "b".
  return std::exchange(text, text.substr(at + mark.size())).substr(0, at);
}

// -- Tags and their values

struct Tag {
  /// From what stands between its brackets.
  explicit Tag(std::string_view text) : isOpen(!text.ends_with('/')) {
    if (!isOpen) text.remove_suffix(1);
    name = text.substr(0, text.find_first_of(blanks));
    // Blanks at the end must go first, or they would be taken for one more key and the missing "="
    // would throw.
    for (text = Trimmed(text.substr(name.size())); !text.empty();) {
      const std::string_view key = Trimmed(TakeUpTo(text, "="));
      // The first mark after the "=" is the quote, single or double, and the same one has to close
      // the value.
      const std::string_view quote = Trimmed(text).substr(0, 1);
      TakeUpTo(text, quote);
      values.emplace_back(key, TakeUpTo(text, quote));
    }
  }

  // The first of two equal keys wins. A value that is there but empty is returned as it is, while
  // Number and Choice treat it as absent.
  std::string_view Text(std::string_view key, std::string_view absent = "") const {
    for (const auto& [known, value] : values)
      if (known == key) return value;
    return absent;
  }
  /// A percentage counts as a part of 1.
  float Number(std::string_view key, float absent = 0) const {
    // "50%" gives 0.5 and "12px" gives 12, as no second number or unit is read.
    const std::string_view text = Text(key);
    return text.empty() ? absent : SvgNumbers(text).Next() / (text.ends_with('%') ? 100 : 1);
  }
  /// The place of its value among some words.
  template <class Enum>
  Enum Choice(std::string_view key, std::initializer_list<std::string_view> words, Enum absent) const {
    if (Text(key).empty()) return absent;
    const auto found = std::ranges::find(words, Text(key));
    if (found == words.end()) Fail("unknown ", key, " \"", Text(key), "\"");
    // The words must stand in the order of the enum's values, counted from 0; for a bool the
    // second word means true.
    return static_cast<Enum>(found - words.begin());
  }

  std::string_view name;
  bool isOpen;  // others follow within it
  std::vector<std::pair<std::string_view, std::string_view>> values;
};

// The short form is widened first: "#f80" becomes "#ff8800".
Color ReadColor(std::string_view text) {
  const std::string whole = text.size() == 4
                                ? std::string{text[0], text[1], text[1], text[2], text[2], text[3], text[3]}
                                : std::string(text);
  if (const std::optional<Color> color = ColorFromHex(whole)) return *color;
  Fail("a colour is written \"#rrggbb\", not \"", text, "\"");
}

// Stops quietly at the first thing that is no number, so "none" gives an empty list.
std::vector<float> ReadNumbers(std::string_view text) {
  std::vector<float> all;
  for (SvgNumbers numbers(text); numbers.HasNext();) all.push_back(numbers.Next());
  return all;
}

Matrix Shift(Vec2 by) { return {.tx = by.x, .ty = by.y}; }

// Each step is multiplied on from the right, so the last one written acts on a point first:
// "translate(10 0) scale(2)" takes an x of 3 to 16.
Matrix ReadTransform(std::string_view text) {
  Matrix all;
  while (!Trimmed(text).empty()) {
    const std::string_view kind = Trimmed(TakeUpTo(text, "("));
    std::vector<float> n = ReadNumbers(TakeUpTo(text, ")"));
    // One factor serves both directions. This has to happen before the list is filled up with
    // zeros, which would squash the height to nothing.
    if (kind == "scale" && n.size() == 1) n.push_back(n.front());
    // Numbers left out become 0, so "translate(5)" stays level and "rotate(30)" turns about 0, 0.
    n.resize(6);
    if (kind == "translate") {
      all = all * Shift({n[0], n[1]});
    } else if (kind == "scale") {
      all = all * Matrix{.a = n[0], .d = n[1]};
    } else if (kind == "rotate") {
      // Read from the right: the pivot is moved to 0, 0, then the turn is made and the pivot put
      // back.
      all = all * Matrix::Of({n[1], n[2]}, n[0], {1, 1}) * Shift({-n[1], -n[2]});
    } else if (kind == "matrix") {
      all = all * Matrix{n[0], n[1], n[2], n[3], n[4], n[5]};
    } else {
      Fail("unknown transform \"", kind, "\"");
    }
  }
  return all;
}

/// What a tag hands down to those within it.
struct Style {
  Matrix toPixels;
  std::string_view fill = "#000", stroke = "none";
  float opacity = 1, fillOpacity = 1, strokeOpacity = 1;
  bool isEvenOdd = false;
  Pen pen;  // in the units of the drawing

  // Works on a copy of the outer style. What the tag does not name stays as it was there; the
  // transform is multiplied onto the outer one instead of replacing it.
  void Take(const Tag& tag) {
    if (!tag.Text("style").empty()) Fail("values stand in attributes of their own, not in \"style\"");
    toPixels = toPixels * ReadTransform(tag.Text("transform"));
    fill = tag.Text("fill", fill), stroke = tag.Text("stroke", stroke);
    opacity = tag.Number("opacity", opacity);
    fillOpacity = tag.Number("fill-opacity", fillOpacity);
    strokeOpacity = tag.Number("stroke-opacity", strokeOpacity);
    isEvenOdd = tag.Choice("fill-rule", {"nonzero", "evenodd"}, isEvenOdd);
    pen.width = tag.Number("stroke-width", pen.width);
    pen.cap = tag.Choice("stroke-linecap", {"butt", "round", "square"}, pen.cap);
    pen.joint = tag.Choice("stroke-linejoin", {"miter", "round", "bevel"}, pen.joint);
    // "none" is read as an empty list and so ends the dashes of an outer tag.
    if (const auto dashes = tag.Text("stroke-dasharray"); !dashes.empty()) pen.dashes = ReadNumbers(dashes);
  }

  /// A line stays equally wide all along, even in a group that is squeezed.
  Pen PenInPixels() const {
    // The mean of what one unit across and one unit down become: in a group drawn 2 times as wide
    // and 1 time as high it is 1.5, and a pen of 4 gets 6 pixels.
    const float scale = (toPixels.Direction({1, 0}).Length() + toPixels.Direction({0, 1}).Length()) / 2;
    Pen scaled = pen;
    scaled.width *= scale;
    for (float& length : scaled.dashes) length = std::abs(length) * scale;
    return scaled;
  }
};

// -- Shapes

std::vector<Contour> RoundedBox(const Rect& box, Vec2 radii, const Matrix& toPixels) {
  if (box.width <= 0 || box.height <= 0) return {};
  // A radius beyond half a side would make the corners overlap: 30 on a box 40 wide is cut to 20.
  radii = {std::clamp(radii.x, 0.0f, box.width / 2), std::clamp(radii.y, 0.0f, box.height / 2)};
  const float left = box.x + radii.x, right = box.x + box.width - radii.x;
  const float top = box.y + radii.y, bottom = box.y + box.height - radii.y;
  Contour line{{toPixels * Vec2{left, box.y}}, true};
  float angle = -pi / 2;
  // With y pointing down, growing angles run clockwise. The upper right corner starts at -90
  // degrees, straight above its middle, and four quarter turns lead round the box. Adding the
  // start of the next arc draws the straight side before it.
  for (const Vec2 middle : {Vec2{right, top}, Vec2{right, bottom}, Vec2{left, bottom}, Vec2{left, top}}) {
    const Matrix corner = toPixels * Matrix{radii.x, 0, 0, radii.y, middle.x, middle.y};
    line.Add(corner * Vec2{std::cos(angle), std::sin(angle)});
    line.AddArc(corner, angle, pi / 2);
    angle += pi / 2;
  }
  return {line};
}

std::vector<Contour> LinesOf(const Tag& tag, const Matrix& toPixels) {
  const auto point = [&](const char* x, const char* y) { return Vec2{tag.Number(x), tag.Number(y)}; };
  if (tag.name == "path") return ReadSvgPath(tag.Text("d"), toPixels);
  if (tag.name == "line") {
    Contour line{{toPixels * point("x1", "y1")}};
    line.Add(toPixels * point("x2", "y2"));
    return {line};
  }
  // Further points after an M count as lines, so "0,0 9,0 9,9" is a path as soon as an M stands
  // before it; the Z closes a polygon.
  if (tag.name == "polyline" || tag.name == "polygon")
    return ReadSvgPath(Join("M", tag.Text("points"), tag.name == "polygon" ? "Z" : ""), toPixels);
  const float r = tag.Number("r");
  // A missing radius takes the value of the other one, then r. A circle gets r twice, a rect with
  // just rx="3" gets 3 both ways, and one without any gets 0 and so sharp corners.
  const Vec2 radii{tag.Number("rx", tag.Number("ry", r)), tag.Number("ry", tag.Number("rx", r))};
  if (tag.name == "rect") {
    const Vec2 at = point("x", "y"), size = point("width", "height");
    return RoundedBox({at.x, at.y, size.x, size.y}, radii, toPixels);
  }
  if (tag.name != "circle" && tag.name != "ellipse") Fail("<", tag.name, "> is not drawn");
  if (radii.x <= 0 || radii.y <= 0) return {};
  // Maps the circle of radius 1 around 0, 0 onto the shape, so that one full turn from its
  // rightmost point draws it.
  const Matrix ellipse = toPixels * Matrix::Of(point("cx", "cy"), 0, radii);
  Contour line{{ellipse * Vec2{1, 0}}, true};
  line.AddArc(ellipse, 0, 2 * pi);
  return {line};
}

// -- The drawing

class Drawing {
 public:
  explicit Drawing(SDL_Surface& picture)
      : size{static_cast<float>(picture.w), static_cast<float>(picture.h)}, raster(picture) {}

  void Draw(std::string_view text) {
    // The lowest style belongs to no tag and is never popped. Once the root is closed, or was
    // "<svg/>", it is alone again and the loop ends; what follows is not read. A text that stops
    // sooner throws in TakeUpTo.
    while (styles.size() > 1 || !hasBegun) {
      TakeUpTo(text, "<");
      // Has to be asked before the search for ">", since a comment may hold whole tags.
      if (text.starts_with("!--")) {
        TakeUpTo(text, "-->");
      } else if (const std::string_view inside = TakeUpTo(text, ">"); inside.starts_with('/')) {
        // The name is not compared: a closing tag ends the innermost open one.
        if (hasBegun) styles.pop_back();
      } else if (!inside.starts_with('?')) {
        Take(Tag(inside));
      }
    }
    raster.Finish();
  }

 private:
  struct Gradient {
    Vec2 from, to;
    bool isInUnits;  // of the drawing; otherwise in parts of the shape's box
    std::vector<Paint::Stop> stops = {};
  };

  void Take(const Tag& tag) {
    hasBegun = true;
    Style style = styles.back();
    style.Take(tag);
    if (tag.name == "svg") {
      style.toPixels = View(tag);
    } else if (tag.name == "linearGradient") {
      // The key is spelt as a fill refers to it, "url(#id)", so PaintOf can look up the fill
      // unchanged. Entries of a map do not move when others are added, so the pointer holds while
      // the stops come in.
      lastGradient =
          &(gradients[Join("url(#", tag.Text("id"), ")")] = {{tag.Number("x1"), tag.Number("y1")},
                                                             {tag.Number("x2", 1), tag.Number("y2")},
                                                             tag.Text("gradientUnits") == "userSpaceOnUse"});
    } else if (tag.name == "stop" && lastGradient) {
      const Color color = ReadColor(tag.Text("stop-color")).WithAlpha(tag.Number("stop-opacity", 1));
      auto& stops = lastGradient->stops;
      // Offsets never run backwards: 0.4 after 0.6 counts as 0.6.
      stops.push_back({std::max(tag.Number("offset"), stops.empty() ? 0 : stops.back().at), color});
    } else if (tag.name != "g" && tag.name != "defs") {
      DrawShape(LinesOf(tag, style.toPixels), style);
    }
    // Shapes push a style too when written as "<path></path>", because their closing tag will pop
    // one.
    if (tag.isOpen) styles.push_back(std::move(style));
  }

  // Width and height are fitted separately: a viewBox of "0 0 100 50" on 200 by 200 pixels scales
  // x by 2 and y by 4. Unless it has four numbers, the width and height of the tag serve. Both
  // sizes are divided by, so they must be above 0.
  Matrix View(const Tag& svg) const {
    std::vector<float> box = ReadNumbers(svg.Text("viewBox"));
    if (box.size() != 4) box = {0, 0, svg.Number("width"), svg.Number("height")};
    if (box[2] <= 0 || box[3] <= 0) Fail("it has no size");
    return Matrix{.a = size.x / box[2], .d = size.y / box[3]} * Shift({-box[0], -box[1]});
  }

  void DrawShape(const std::vector<Contour>& lines, const Style& style) {
    if (style.fill != "none")
      raster.Fill(lines, PaintOf(style.fill, style.opacity * style.fillOpacity, lines, style),
                  style.isEvenOdd);
    // The outline of the pen's track is filled by the nonzero rule whatever the shape's own rule
    // is, since even-odd would leave holes where it crosses itself. A gradient is still measured
    // on the shape without its pen.
    if (style.stroke != "none")
      raster.Fill(style.PenInPixels().Trace(lines),
                  PaintOf(style.stroke, style.opacity * style.strokeOpacity, lines, style), false);
  }

  Paint PaintOf(std::string_view name, float opacity, const std::vector<Contour>& lines,
                const Style& style) const {
    const auto found = gradients.find(name);
    if (found == gradients.end()) return {{{0, ReadColor(name).WithAlpha(opacity)}}};
    const auto& [from, to, isInUnits, stops] = found->second;
    // The contours are in pixels already, so this leads back to the units of the drawing.
    Matrix toOwn = style.toPixels.Inverse();
    if (!isInUnits) {
      std::vector<Vec2> points;
      for (const Contour& line : lines)
        for (const Vec2 point : line.points) points.push_back(toOwn * point);
      const Rect box = Around(points);
      // Then on to parts of the shape's box, where 0 is its left or upper edge and 1 the opposite
      // one.
      toOwn = Matrix{box.width, 0, 0, box.height, box.x, box.y}.Inverse() * toOwn;
    }
    const Vec2 way = to - from;
    // Takes `from` to 0, 0 and `to` to 1, 0, so x says how far along the gradient a pixel lies.
    // From left to right over a box 40 wide, a spot 10 units in gets 0.25.
    Paint paint{stops, Matrix{way.x, way.y, -way.y, way.x, from.x, from.y}.Inverse() * toOwn};
    // These stops are a copy; the gradient keeps its own for the next shape.
    for (Paint::Stop& stop : paint.stops) stop.color.a *= opacity;
    return paint;
  }

  Vec2 size;
  Raster raster;
  std::vector<Style> styles{1};  // of the tags that are open
  std::map<std::string, Gradient, std::less<>> gradients;
  Gradient* lastGradient = nullptr;
  bool hasBegun = false;
};
}  // namespace

Pixels DrawSvg(std::string_view text, int width, int height) {
  // RGBA32 is the byte order that Pixels promises, on any processor. SDL clears the new surface,
  // so what no shape touches stays transparent, and its owner frees it when drawing throws.
  Pixels picture(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
  if (!picture) Fail(SDL_GetError());
  Drawing(*picture).Draw(text);
  return picture;
}
