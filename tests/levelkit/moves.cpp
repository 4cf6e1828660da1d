/*
 * Steps a Mover by hand in frames of a tenth of a second and counts the frames until it reports an
 * arrival; a last test checks the factor for tall windows.
 */
#include "engine/drawing/canvas.h"
#include "levelkit/props/mover.h"
#include "tests/stage.h"

namespace {
class MoverTest : public Stage {
 protected:
  /// Frames of 0.1 s until it arrives.
  int Walk() {
    // The count starts at 1, so that 0 is free to mean that nothing arrived.
    for (int frames = 1; frames < 1000; ++frames) {
      Time::Advance(0.1f);
      if (mover.Step(*thing) != Mover::Arrival::None) return frames;
    }
    return 0;
  }
  Mover mover;
  Ref<Node> parent = Node::Create("parent", root), thing = Node::Create("thing", parent);
};
}  // namespace

TEST_F(MoverTest, AWayTakesItsLengthDividedByItsSpeed) {
  parent->SetScale(0.05f);
  parent->SetLocalPosition({3, 0});
  mover.Go(*thing, {3, 4.95f}, 5);
  EXPECT_EQ(Walk(), 11);
  EXPECT_NEAR(Distance(thing->Position(), Vec3(3, 4.95f)), 0, 1e-4f);

  // The last argument doubles the time: 1.98 s fill 20 frames, and one more reports the arrival,
  // as with the 11 above.
  mover.Go(*thing, {3, 0}, 5, 2);
  EXPECT_EQ(Walk(), 21);
  mover.GoLocal(*thing, {3, 4.95f}, 5);  // 99 units, 100 a second
  parent->SetLocalPosition({7, 0});      // the goal goes along
  EXPECT_EQ(Walk(), 11);
  EXPECT_NEAR(Distance(thing->Position(), Vec3(7, 4.95f)), 0, 1e-4f);
}

TEST_F(MoverTest, AWayOfNoLengthArrives) {
  const Vec3 here = thing->Position();
  mover.Go(*thing, here, 5);
  EXPECT_EQ(Walk(), 2);
  EXPECT_EQ(thing->Position(), here);
  mover.Go(*thing, {9, 9}, 1);
  mover.Halt();
  EXPECT_EQ(Walk(), 0);
}

TEST_F(MoverTest, TallWindowsHaveAFactor) {
  Canvas::SetWindow({1080, 2340});
  // 2340 / 1920 = 1.21875.
  EXPECT_NEAR(AspectFactor(), 1.21875f, 1e-4f);
  Canvas::SetWindow({1080, 1920});
  EXPECT_NEAR(AspectFactor(), 1, 1e-4f);
}
