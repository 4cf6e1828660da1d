/*
 * Draws small SVG texts into pixels and measures the result. Draw wraps the shapes so that one
 * unit is one pixel and the origin lies in the middle; At reads a pixel by those coordinates, and
 * Area adds up the opacity of all of them. Shapes are judged by their area and by one point that
 * must be covered, colours by single pixels, and faulty input by the message of the exception.
 */
#include "engine/drawing/svg.h"

#include <SDL.h>

#include "tests/stage.h"

namespace {
constexpr int side = 100;

Pixels Draw(const std::string& shapes) {
  return DrawSvg(R"(<svg width="50" height="50" viewBox="-50 -50 100 100">)" + shapes + "</svg>", side, side);
}

std::array<int, 4> At(const Pixels& picture, int x, int y) {
  // Rows are `pitch` bytes apart, which may be more than 4 * side. Coordinates run from -50 to 49;
  // nothing checks them.
  const auto* pixel = static_cast<const uint8_t*>(picture->pixels) + (y + 50) * picture->pitch + (x + 50) * 4;
  return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

float Area(const Pixels& picture) {
  float area = 0;
  // Half covered pixels at an edge count by their opacity, so areas come out right for shapes that
  // do not lie on whole pixels.
  for (int i = 0; i < side * side; ++i) area += At(picture, i % side - 50, i / side - 50)[3] / 255.0f;
  return area;
}

std::string Stroked(const std::string& path, const std::string& more = "") {
  return Join(R"(<path fill="none" stroke="#000" stroke-width="10" d=")", path, "\" ", more, "/>");
}
}  // namespace

TEST(Svg, ShapesCoverTheirAreaInTheirPlace) {
  // The areas are worked out by hand. The bevelled corner has two strokes of 400, less the 25
  // where they overlap, plus a triangle of 12.5: 787.5. The dashed line is 80 long; five rounds of
  // 10 and 5 take 75, and the last 5 are drawn, so 55 * 10 = 550. That holds only if the pattern
  // runs on across the point where the two segments meet; starting anew there would give 600.
  const struct {
    std::string shapes;
    float area;
    Vec2 inside;
  } cases[] = {
      {R"(<rect x="10.5" y="-20.25" width="20" height="10"/>)", 200, {20, -15}},
      {R"(<rect width="40" height="40" rx="10"/>)", 1200 + 100 * pi, {38, 20}},
      {R"(<!-- <g> --><ellipse cx="-20" rx="20" ry='10'></ellipse>)", 200 * pi, {-38, 0}},
      {R"(<polygon points="-90,-50 70,-50 70,30"/>)", 4500, {48, 15}},  // reaches out on both sides
      {R"svg(<g transform="translate(10) rotate(90) scale(2 1)"><rect width="10" height="30"/></g>)svg",
       600,
       {-15, 15}},
      {R"(<path d="m-20 0 20-20 20 20z"/>)", 400, {0, -15}},
      {R"(<path d="M-30 0Q-15-40 0 0T30 0"/>)", 800, {15, 15}},
      {R"(<path d="M-30 0c0-20 30-20 30 0s30 20 30 0"/>)", 720, {15, 12}},
      {R"(<path d="M-20 0A5 5 0 0 1 20 0"/>)", 200 * pi, {0, -15}},  // the radius grows
      {R"(<path d="M0 0H20A20 20 0 1 0 0 20Z"/>)", 300 * pi, {-10, -10}},
      {R"(<path d="M0 0h30v30H0zM10 10h10v10H10z"/>)", 900, {15, 15}},
      {R"(<path d="M0 0h30v30H0zM10 10h10v10H10z" fill-rule="evenodd"/>)", 800, {5, 5}},
      {Stroked("M0 0h40"), 400, {20, -4}},
      {Stroked("M0 0h40", R"(stroke-linecap="square")"), 500, {-5, -5}},
      {Stroked("M0 0h0", R"(stroke-linecap="round")"), 25 * pi, {0, 0}},
      {Stroked("M0 0h40v40H0z"), 1600, {-5, -5}},
      {Stroked("M0 0v40h40V0z", R"(stroke-linejoin="round")"), 1500 + 25 * pi, {-2, -2}},
      {Stroked("M0 0h40v40", R"(stroke-linejoin="bevel")"), 787.5f, {40, -2}},
      {Stroked("M-40 0h25h55", R"(stroke-dasharray="10 5")"), 550, {-8, 0}},
      {R"(<circle r="3" fill="none" stroke="#000" stroke-width="20"/>)", 169 * pi, {0, 0}},
  };
  for (const auto& [shapes, area, inside] : cases) {
    const Pixels picture = Draw(shapes);
    // Curves and soft edges are approximations, hence a margin of 2 pixels plus one percent.
    EXPECT_NEAR(Area(picture), area, 2 + area / 100) << shapes;
    EXPECT_EQ(At(picture, inside.x, inside.y)[3], 255) << shapes;
  }
}

TEST(Svg, ColoursMixAndLeaveNoDarkFringe) {
  using Parts = std::array<int, 4>;
  const Pixels picture = Draw(R"svg(
    <defs><linearGradient id="sky" x1="0%" y1="0%" x2="0%" y2="100%">
      <stop offset="0" stop-color="#000000"/><stop offset="100%" stop-color="#c80000"/></linearGradient></defs>
    <rect x="-40" y="-40" width="10" height="20" fill="url(#sky)"/>
    <g fill="#00f"><rect width="10" height="10"/></g>
    <g opacity="0.2" fill="#ffffff"><rect x="5" width="10" height="10"/></g>)svg");
  // Colours are taken at the middle of a pixel: the first of 20 rows lies at 0.5 / 20 of the way
  // to 200, which is 5, and the last at 19.5 / 20, which is 195.
  EXPECT_EQ(At(picture, -35, -40), (Parts{5, 0, 0, 255}));
  EXPECT_EQ(At(picture, -35, -21), (Parts{195, 0, 0, 255}));
  // White at 0.2 over blue: 0.2 * 255 = 51 for red and green, while blue stays full.
  EXPECT_EQ(At(picture, 7, 5), (Parts{51, 51, 255, 255}));
  // The colour is not multiplied by the opacity: white stays 255 and only the last value drops to
  // 51.
  EXPECT_EQ(At(picture, 12, 5), (Parts{255, 255, 255, 51}));
  // This pixel is just outside the shape and invisible, yet it carries the neighbour's white, so
  // that smoothing between the two mixes in no black.
  EXPECT_EQ(At(picture, 15, 5), (Parts{255, 255, 255, 0}));
}

TEST(Svg, TellsWhatItCannotDraw) {
  const std::pair<const char*, const char*> cases[] = {
      {"<text>Boo</text>", "<text>"},
      {"<g>", "cut off"},
      {R"(<rect fill="red"/>)", "red"},
      {R"(<rect style="fill:#fff"/>)", "style"},
      {R"(<path d="M0 0 L5"/>)", "number is missing"},
      {R"(<path d="M0 0 L1e30 0"/>)", "1e30"},
      {R"(<path d="M0 0 Z 1 1"/>)", "after its Z"},
      {R"(<path d="M0 0h99999" stroke="#000" stroke-dasharray="1"/>)", "dashes"},
      {R"(<path d="M0 0 X"/>)", "\"X\""}};
  for (const auto& [shapes, told] : cases) {
    // The matcher calls what it is given and catches the exception itself, so the drawing is
    // handed over as a function and not done here.
    const auto draw = std::bind_front(Draw, shapes);
    EXPECT_THAT(draw, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(told)));
  }
}
