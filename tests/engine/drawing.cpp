/*
 * Renders small scenes into an offscreen window and compares single pixels with the colours
 * expected there. A test hands over JSON and SVG texts, Draw builds them under a canvas and shows
 * one frame, and At turns canvas units into pixels of that frame. A later change to an object is
 * read only after another Window::Show, so the order is change, show, read. Other tests ask for
 * numbers instead: canvas and window sizes, local rectangles and the memory of atlas pages.
 */
#include <SDL.h>

#include "engine/drawing/atlas.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/drawing/line.h"
#include "engine/drawing/sprite_room.h"
#include "engine/drawing/writable_picture.h"
#include "engine/system/window.h"
#include "tests/stage.h"

using testing::Each;
using testing::ElementsAre;

namespace {
// Leaves alpha out and rounds to the nearest byte: 0.5 * 255 = 127.5 becomes 128, written 80.
std::string Hex(Color color) {
  char text[10];
  const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
  std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(color.r), byte(color.g), byte(color.b));
  return text;
}

/// Draws into memory, at one pixel for ten canvas units.
class DrawingTest : public Stage {
 protected:
  DrawingTest() { Window::OpenOffscreen({108, 192}); }
  ~DrawingTest() override { Window::Close(); }

  // The view box stays 40 by 40 and size sets only the pixels, so the same shapes serve every
  // size: at 400, one path unit covers ten pixels.
  void GivePicture(const std::string& path, int size, const std::string& shapes) {
    Give(path,
         Join(R"(<svg xmlns="http://www.w3.org/2000/svg" width=")", size, R"(" height=")", size,
              R"(" viewBox="0 0 40 40">)", shapes, "</svg>"),
         ".svg");
  }

  // Returns the canvas that holds the children, so Child(0) is the first in the text. Only this
  // method sets calls; a test's own Window::Show leaves the old count there.
  Ref<Node> Draw(const std::string& children) {
    Give("Drawn", "{\"canvas\": {}, \"children\": [" + children + "]}");
    Ref<Node> canvas = Build("Drawn", root);
    calls = Window::Show();
    return canvas;
  }

  /// The colour shown at a place in canvas units from the middle.
  std::string At(float x, float y) {
    // Canvas y grows upwards and pixel rows downwards, hence the minus: (70, 70) reads column 61,
    // row 89. Rounding down keeps a place left of the window negative, where a bare cast would
    // turn -0.5 into column 0.
    return Hex(Window::PixelAt(static_cast<int>(std::floor(54 + x / 10)),
                               static_cast<int>(std::floor(96 - y / 10))));
  }
  std::vector<std::string> At(std::initializer_list<Vec2> places) {
    std::vector<std::string> all;
    for (const Vec2 place : places) all.push_back(At(place.x, place.y));
    return all;
  }

  int calls = 0;
};

const std::string red = "#ff0000", green = "#00ff00", blue = "#0000ff", black = "#000000", white = "#ffffff";
/// Red on the left, green on the upper right, blue on the lower right.
const std::string flag =
    R"(<path d="M0 0h20v40h-20z" fill="#ff0000"/><path d="M20 0h20v20h-20z" fill="#00ff00"/>
                            <path d="M20 20h20v20h-20z" fill="#0000ff"/>)";
}  // namespace

// The last two cases hit the limits of shape, 3:4 and 3:7. At 1920 by 1080 the area is 1080 * 3 /
// 4 = 810 wide and starts at (1920 - 810) / 2 = 555. At 450 by 2100 it is 450 * 7 / 3 = 1050 high
// and starts at 525.
TEST(CanvasTest, FitsItselfToEveryWindow) {
  struct {
    Vec2 window, canvas;
    Rect area;
  } const cases[] = {
      {{1080, 1920}, {1080, 1920}, {0, 0, 1080, 1920}},   // as designed
      {{540, 1170}, {1080, 2340}, {0, 0, 540, 1170}},     // a tall phone
      {{1536, 2048}, {1440, 1920}, {0, 0, 1536, 2048}},   // a tablet
      {{1920, 1080}, {1440, 1920}, {555, 0, 810, 1080}},  // a screen on its side: bars left and right
      {{450, 2100}, {1080, 2520}, {0, 525, 450, 1050}},   // a ribbon: bars above and below
  };
  for (const auto& [window, canvas, area] : cases) {
    Canvas::SetWindow(window);
    EXPECT_NEAR(Distance(Canvas::ScreenSize(), canvas), 0, 0.01f) << window.x;
    EXPECT_NEAR(Canvas::WindowArea().x, area.x, 0.01f);
    EXPECT_NEAR(Canvas::WindowArea().y, area.y, 0.01f);
    // The world is 96 high, whatever the window.
    EXPECT_NEAR(Canvas::ScreenToWorld(Canvas::ScreenSize()).y, 48, 1e-3f);
    EXPECT_NEAR(Distance(Canvas::WorldToScreen(Canvas::ScreenToWorld({100, 200})), {100, 200}), 0, 0.01f);
  }
  // The window size belongs to no object, so the last case would otherwise stay in force.
  Canvas::SetWindow({1080, 1920});
}

TEST_F(DrawingTest, ScreenPointsBecomeLocalOnes) {
  Ref<Node> canvas = Draw(R"({"at": [100, 0], "turn": 90, "scale": 2})");
  // Seen from the middle the point is (100, 50), from the object (0, 50). Taking back the quarter
  // turn gives (50, 0), and the scale of 2 halves it to (25, 0).
  const Vec2 local = Canvas::ScreenToLocal({540 + 100, 960 + 50}, *canvas->Child(0));
  EXPECT_NEAR(Distance(local, {25, 0}), 0, 0.01f);
}

TEST_F(DrawingTest, LaterSiblingsAndChildrenLieInFront) {
  Draw(R"({"size": [400, 400], "picture": {"color": "#ff0000"}, "children": [
             {"size": [200, 200], "picture": {"color": "#00ff00"}}]},
          {"size": [100, 100], "picture": {"color": "#0000ff"}},
          {"size": [900, 900], "active": false, "picture": {}})");
  EXPECT_EQ(calls, 1);
  EXPECT_THAT(At({{0, 0}, {70, 70}, {150, -150}, {250, 0}}), ElementsAre(blue, green, red, black));
}

TEST_F(DrawingTest, OrdersLiftObjectsOverLaterOnes) {
  // Sibling order alone would put blue over both others. The order of 2 stands on the parent of
  // the red picture, so it has to count for children too.
  Ref<Node> canvas = Draw(R"({"children": [
             {"order": 2, "children": [{"size": [100, 100], "picture": {"color": "#ff0000"}}]},
             {"order": 1, "size": [200, 200], "picture": {"color": "#00ff00"}}]},
          {"size": [300, 300], "picture": {"color": "#0000ff"}})");
  EXPECT_THAT(At({{0, 0}, {70, 70}, {120, 120}}), ElementsAre(red, green, blue));
  for (const Ref<Order>& order : canvas->GetAllBelow<Order>()) order->SetEnabled(false);
  Window::Show();
  EXPECT_EQ(At(0, 0), blue);
}

TEST_F(DrawingTest, GroupsFadeAndClip) {
  Draw(
      R"({"group": 0.5, "size": [100, 100], "at": [-200, 0], "children": [{"size": [100, 100], "picture": {}}]},
          {"clip": {}, "size": [100, 100], "at": [200, 0], "children": [{"size": [400, 400], "picture": {}}]})");
  // White at half strength over black gives 80. The clip spans 150 to 250 across and 50 up and
  // down, while its child is 400 wide and high: the last two places lie on the child but outside
  // the clip.
  EXPECT_THAT(At({{-200, 0}, {200, 0}, {200, 70}, {100, 0}}), ElementsAre("#808080", white, black, black));
}

TEST_F(DrawingTest, PicturesKeepTheirColoursAndSides) {
  GivePicture("flag", 40, flag);
  // Upright, in a quarter turn, upside down and mirrored.
  Draw(
      R"({"picture": "flag", "scale": 5, "at": [0, 600]}, {"picture": "flag", "scale": 5, "at": [0, 200], "turn": 90},
          {"picture": "flag", "scale": 5, "at": [0, -200], "turn": 180},
          {"picture": "flag", "scale": [-5, 5], "at": [0, -600]})");
  EXPECT_EQ(calls, 1);
  // Each flag is 40 * 5 = 200 units wide, and each row asks for red, green and blue in turn. Turns
  // run against the clock, so a quarter turn brings the red left side to the bottom.
  EXPECT_THAT(At({{-50, 650}, {50, 650}, {50, 550}}), ElementsAre(red, green, blue));
  EXPECT_THAT(At({{50, 150}, {-50, 250}, {50, 250}}), ElementsAre(red, green, blue));
  EXPECT_THAT(At({{50, -200}, {-50, -250}, {-50, -150}}), ElementsAre(red, green, blue));
  EXPECT_THAT(At({{50, -600}, {-50, -550}, {-50, -650}}), ElementsAre(red, green, blue));
}

TEST_F(DrawingTest, ColoursAreReplacedBeforeDrawing) {
  GivePicture("flag", 40, flag);
  Ref<Node> canvas = Draw(R"({"size": [200, 200], "picture": "flag"}, {"size": [200, 200], "at": [0, 400],
                             "picture": {"sprite": "flag", "material": "grey"}})");
  EXPECT_EQ(LoadSprite("flag"), canvas->Child(0)->Get<Image>()->GetSprite());
  canvas->Child(0)->Get<Image>()->SetSprite(LoadSprite("flag", {{"#ff0000", "#ffffff"}}));
  canvas->Child(1)->Get<Image>()->SetMaterial({true});
  Window::Show();
  EXPECT_THAT(At({{-50, 0}, {50, 50}, {-50, 400}}), ElementsAre(white, green, "#353535"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(testing::HasSubstr("grey.json")));
}

TEST_F(DrawingTest, ObjectsTakeSizeAndPointOfTheirPicture) {
  GivePicture("Kit/door", 40, flag);
  Give("Kit/pieces", "piece\tpoint x\tpoint y\tleft\tright\ttop\tbottom\ndoor\t10\t40\t10\t10\t0\t0\n",
       ".tsv");
  Ref<Node> canvas = Draw(R"({"picture": "Kit/door"}, {"picture": "Kit/door", "pivot": [0.5, 0.5]},
                             {"picture": "Kit/door", "size": [100, 40]})");
  // The point (10, 40) counts from the upper left corner, which puts it on the lower edge of a
  // picture 40 high: x starts at -10, y at 0.
  EXPECT_EQ(canvas->Child(0)->LocalRect(), (Rect{-10, 0, 40, 40}));
  EXPECT_EQ(canvas->Child(1)->LocalRect(), (Rect{-20, -20, 40, 40}));
  // At another width the point keeps its share, 10 / 40, so 100 * 0.25 = 25 units lie to its left.
  EXPECT_EQ(canvas->Child(2)->LocalRect(), (Rect{-25, 0, 100, 40}));
}

TEST_F(DrawingTest, PicturesStretchRepeatAndFill) {
  GivePicture("flag", 400, flag);
  GivePicture("UI/bar", 400, flag);
  Give("UI/pieces", "piece\tleft\tright\ttop\tbottom\nbar\t200\t100\t0\t0\n", ".tsv");
  Draw(R"({"picture": "UI/bar", "size": [1000, 400], "at": [0, 700]},
          {"picture": {"sprite": "flag", "repeat": true}, "size": [1000, 400], "at": [0, 200]},
          {"picture": {"fill": 0.25}, "size": [400, 400], "at": [-300, -300]},
          {"picture": {"fill": 0.25, "fillFrom": "clock"}, "size": [400, 400], "at": [200, -300]})");
  // The bar starts at -500 and its left border of 200, all of it red, ends at -300. An even
  // stretch would still be red at -280.
  EXPECT_THAT(At({{-320, 700}, {-280, 800}}), ElementsAre(red, green));  // the left end keeps its 200
  // Copies 400 wide start at -500, and the third is cut off at 500. Places such as -100 sit on a
  // change of colour; their pixel covers the ten units to the right, hence the colour that begins
  // there.
  EXPECT_THAT(At({{-450, 300}, {-250, 300}, {-100, 300}, {100, 300}, {300, 300}}),
              ElementsAre(red, green, red, green, red));
  EXPECT_THAT(At({{-420, -300}, {-380, -300}}), ElementsAre(white, black));
  EXPECT_THAT(At({{250, -200}, {250, -350}, {150, -200}}), ElementsAre(white, black, black));
}

TEST_F(DrawingTest, PicturesSideBySideShowNoSeam) {
  // 16.8 pixels wide where this is drawn.
  Give("wall", R"(<svg xmlns="http://www.w3.org/2000/svg" width="42" height="60" viewBox="0 0 42 60">
                  <path d="M0 0h42v60h-42z" fill="#ffffff"/></svg>)",
       ".svg");
  Draw(R"({"picture": {"sprite": "wall", "repeat": true}, "size": [600, 600]})");
  for (float x = -280; x < 290; x += 10) EXPECT_EQ(At(x, x), white) << x;
}

TEST_F(DrawingTest, PixelsCanBeWritten) {
  GivePicture("flag", 40, flag);
  const auto picture = std::make_shared<WritablePicture>(*LoadSprite("flag"));
  // Rows count from the bottom: (30, 0) lies in the lower right part.
  EXPECT_EQ(picture->Get(30, 0), (WritablePicture::Pixel{0, 0, 255, 255}));
  Ref<Node> canvas = Draw(R"({"size": [400, 400], "rawImage": {}})");
  EXPECT_EQ(At(0, 0), black);
  canvas->Child(0)->Get<RawImage>()->texture = picture;
  Window::Show();
  EXPECT_THAT(At({{-100, 0}, {100, -100}}), ElementsAre(red, blue));
  for (int x = 0; x < picture->Width(); ++x)
    for (int y = 0; y < 20; ++y) picture->Set(x, y, {255, 255, 255, 255});
  Window::Show();
  EXPECT_THAT(At({{-100, -100}, {100, -100}, {100, 100}}), ElementsAre(white, white, green));
}

TEST_F(DrawingTest, CamerasDrawTheirLayersIntoTextures) {
  Ref<Node> canvas = Draw(R"({"name": "camera", "active": false, "camera": {"layers": ["Water"]}},
          {"layer": 10, "size": [200, 200], "at": [0, 300], "picture": {"color": "#ff0000", "alpha": 0.2}},
          {"size": [200, 200], "picture": {}},
          {"size": [1080, 1920], "rawImage": {}})");
  // The main camera leaves them out, also while the other is off.
  EXPECT_THAT(At({{0, 300}, {0, 0}}), ElementsAre(black, white));
  Ref<Camera> camera = canvas->Child(0)->Get<Camera>();
  camera->target = std::make_shared<CameraPicture>(Canvas::ScreenSize());
  camera->node.SetActive(true);
  canvas->Child(3)->Get<RawImage>()->texture = camera->target;
  Window::Show();
  // Red at 0.2 gives 51, or 33 in hex, less one for rounding. The white square lies behind the raw
  // image, so the texture has to be clear where its camera drew nothing.
  EXPECT_THAT(At({{0, 300}, {0, 0}}), ElementsAre(testing::AnyOf("#330000", "#320000"), white));
}

TEST_F(DrawingTest, LinesFollowTheirPoints) {
  Ref<Node> canvas = Draw(R"({"line": {"width": 100, "outline": 50, "color": "#ff0000"}})");
  // Points are in world units of 1920 / 96 = 20 canvas units, so the line runs up to (0, 400) and
  // then right to (400, 400).
  canvas->Child(0)->Get<Line>()->points = {{0, 0}, {0, 20}, {20, 20}};
  Window::Show();
  EXPECT_THAT(At({{0, 200}, {200, 400}, {200, 300}}), ElementsAre(red, red, black));
  EXPECT_EQ(At(70, 200), "#2b2b33");
}

TEST(WindowTest, SaysWhatIsMissingWithoutAScreen) {
  for (const char* screen : {"DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR", "SDL_VIDEODRIVER"})
    unsetenv(screen);
  EXPECT_FALSE(Window::Open("Odd Endings"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(testing::HasSubstr("needs a screen")));
}

TEST_F(DrawingTest, ManyPicturesShareAPage) {
  std::string children;
  const auto color = [](int i) {
    return Hex({static_cast<float>(i % 8) / 8, static_cast<float>(i / 8) / 8, 1, 1});
  };
  for (int i = 0; i < 64; ++i) {
    // The product comes first, so sizes run from 70 to 99 and never touch on a grid of 100: i = 9
    // gives 63 % 30 = 3, so 73.
    const int size = 70 + i * 7 % 30;  // all a little different, so that they have to be fitted together
    GivePicture(Join("many/", i), size, Join(R"(<path d="M0 0h40v40h-40z" fill=")", color(i), R"("/>)"));
    children += Join(i ? "," : "", R"({"picture": "many/)", i, R"(", "at": [)", i % 8 * 100 - 350, ",",
                     i / 8 * 100 - 350, "]}");
  }
  Draw(children);
  EXPECT_EQ(calls, 1);
  for (int i = 0; i < 64; ++i) EXPECT_EQ(At(i % 8 * 100 - 350.0f, i / 8 * 100 - 350.0f), color(i)) << i;
}

TEST_F(DrawingTest, PagesThatAFewPicturesHoldAreRepacked) {
  GivePicture("flag", 400, flag);
  Draw(R"({"picture": "flag"})");
  const size_t onePage = Atlas::Memory();
  RepackSprites();
  EXPECT_EQ(Atlas::Memory(), onePage) << "there is room";

  const Pixels large(SDL_CreateRGBSurfaceWithFormat(0, 1024, 1024, 32, SDL_PIXELFORMAT_RGBA32));
  std::vector<AtlasPlace> kept;
  while (kept.size() < 8) kept.emplace_back(*large);
  EXPECT_EQ(Atlas::Memory(), 8 * onePage);
  RepackSprites();
  Window::Show();
  EXPECT_EQ(Atlas::Memory(), onePage);
  // Repacking takes the page away from places held like this, so whoever keeps an AtlasPlace has
  // to expect null here.
  EXPECT_EQ(kept.front().Get().page, nullptr);
  EXPECT_THAT(At({{-100, 0}, {100, 100}}), ElementsAre(red, green));
}

TEST_F(DrawingTest, RoomIsMadeOnRequestWhereRepackingWouldNotPay) {
  GivePicture("flag", 400, flag);
  Draw(R"({"picture": "flag"})");
  MakeRoomForSprites();
  // RepackSprites leaves a single page alone in the test above. This call gives it up all the
  // same, and the next frame has to bring the flag back.
  EXPECT_EQ(Atlas::SharedPages(), 0);
  Window::Show();
  EXPECT_THAT(At({{-100, 0}, {100, 100}}), ElementsAre(red, green));
}

TEST_F(DrawingTest, TheCamerasViewportShiftsThePicture) {
  Draw(R"({"size": [200, 200], "picture": {}}, {"name": "Main Camera", "camera": {}})");
  EXPECT_THAT(At({{-90, 0}, {110, 0}}), ElementsAre(white, black));
  // 0.05 of a width of 1080 is 54 units, which moves the square from -100..100 to -46..154.
  Camera::Main()->viewport = {0.05f, 0, 1, 1};
  Window::Show();
  EXPECT_THAT(At({{-90, 0}, {110, 0}}), ElementsAre(black, white));
}
