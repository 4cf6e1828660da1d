#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/window.h"
#include "tests/stage.h"

using testing::ElementsAre;

namespace {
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

  /// The colour shown at a place in canvas units from the middle.
  std::string At(float x, float y) {
    return Hex(Window::PixelAt(static_cast<int>(54 + x / 10), static_cast<int>(96 - y / 10)));
  }
};
}  // namespace

TEST_F(DrawingTest, LaterSiblingsAndChildrenLieInFront) {
  Give("Order", R"({"canvas": {}, "children": [
      {"size": [400, 400], "picture": {"color": "#ff0000"}, "children": [
         {"size": [200, 200], "picture": {"color": "#00ff00"}}]},
      {"size": [100, 100], "picture": {"color": "#0000ff"}}]})");
  Build("Order", root);
  EXPECT_EQ(Window::Show(), 1);
  EXPECT_EQ(At(0, 0), "#0000ff");
  EXPECT_EQ(At(70, 70), "#00ff00");
  EXPECT_EQ(At(150, -150), "#ff0000");
  EXPECT_EQ(At(250, 0), "#000000");
}
