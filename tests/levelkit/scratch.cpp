/*
 * Tests rubbing a picture clear with ActionEaser. Set builds a board with a known number of opaque
 * pixels and connects the eraser's end event to a Winner that counts its calls. The tests then
 * move the brush directly through CheckPoint and CheckPointLerp, while Press supplies only the
 * touch phases that begin and end a stroke.
 */
#include "engine/widgets/pointer.h"
#include "levelkit/props/action_easer.h"
#include "tests/stage.h"

namespace {
class Winner : public Component {
 public:
  int count = 0;
  void Win() { ++count; }
};
COMPONENT(Winner);

class ScratchTest : public Stage {
 protected:
  /// A picture of 200 x 100 with a clear stripe of 40 at its left end.
  Ref<ActionEaser> Set(const std::string& values) {
    Give("board", R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100" viewBox="0 0 200 100">
        <rect x="40" width="160" height="100" fill="#ffffff"/></svg>)",
         ".svg");
    Give("Scene", R"({"Winner": {}, "rawImage": "board", "ActionEaser": {)" + values + "}}");
    const Ref<Node> board = Build("Scene", root);
    winner = board->Get<Winner>();
    const auto eraser = board->Get<ActionEaser>();
    eraser->eraserEndEvent = {winner.Get(), &Winner::Win};
    return eraser;
  }
  // The phase takes effect in the frame that follows, so each press runs one.
  void Press(Touch::Phase phase) {
    Pointer::Feed({1, phase, {}});
    Loop::Frame(0.01f);
  }
  int Cleared(const ActionEaser& eraser) { return eraser.Under(eraser.node).cleared; }
  Ref<Winner> winner;
};
}  // namespace

TEST_F(ScratchTest, EnoughOfTheGoalWinsOnce) {
  const auto eraser = Set(R"("brushSize": 30, "rectYellow": [40, 40, 160, 20])");
  // Pixels that were clear from the start are not watched: 200 x 100 less the stripe of 40 x 100.
  EXPECT_EQ(eraser->Under(eraser->node).watched, 160 * 100);
  eraser->CheckPoint({0, 200});  // beside it
  EXPECT_FALSE(eraser->isStartEraser);
  Press(Touch::Began);
  eraser->CheckPointLerp({-60, 0});
  eraser->CheckPointLerp({-59.5f, 0});
  // Points are measured from the picture's middle, so the goal spans x from -60 to 100. With a
  // radius of 30 the brush has reached about 70, some 130 of 160 columns, which is not yet enough.
  eraser->CheckPointLerp({40, 0});  // a quick hand leaves no gaps
  Press(Touch::Moved);
  Pass(0.3f);
  EXPECT_EQ(winner->count, 0);
  eraser->CheckPointLerp({95, 0});
  Pass(0.3f);
  EXPECT_EQ(winner->count, 1);
  eraser->CheckPoint({0, 40});
  Pass(1);
  EXPECT_EQ(winner->count, 1);
  EXPECT_LT(Cleared(*eraser), 160 * 100);
  Press(Touch::Ended);
}

TEST_F(ScratchTest, EachTouchBeginsAStrokeOfItsOwn) {
  const auto eraser = Set(R"("brushSize": 5, "isGetRateClearAll": true, "rate": 2)");
  Press(Touch::Began);
  eraser->CheckPointLerp({-20, 0});
  Press(Touch::Ended);
  const int dab = Cleared(*eraser);
  // The area of one dab shows that brushSize is a radius: pi * 5 * 5.
  EXPECT_NEAR(dab, pi * 25, 5);
  Press(Touch::Began);
  // Had this joined the last stroke, a band of about 100 x 10 pixels would be gone. Two dabs'
  // worth proves that lifting the finger cut the line.
  eraser->CheckPointLerp({80, 0});
  EXPECT_NEAR(Cleared(*eraser), 2 * dab, 5);
  Pass(0.5f);
  EXPECT_EQ(winner->count, 0);
  // Two dabs are about 157 pixels, under 1 percent. This line adds about 60 x 10 = 600, which
  // passes the rate of 2, and isGetRateClearAll then clears all the rest.
  eraser->CheckPointLerp({20, 0});
  Pass(0.5f);
  EXPECT_EQ(Cleared(*eraser), 160 * 100);
  Press(Touch::Ended);
}

TEST_F(ScratchTest, AGoalThatCannotBeReachedIsALoadError) {
  // The goal lies wholly inside the clear stripe of 40, so there is nothing in it to rub away.
  Set(R"("rectYellow": [0, 0, 30, 100])");
  EXPECT_THAT(LogBook::TakeErrors(), testing::ElementsAre(testing::HasSubstr("goal area")));
}

TEST_F(ScratchTest, TheShareOfTheWholePictureEndsItForGood) {
  const auto eraser = Set(R"("rate": 80)");
  eraser->CheckPoint({20, 0});
  eraser->getTransparentPercent();
  EXPECT_TRUE(eraser->node.IsActive());
  eraser->ClearAll();  // all but the stripe that was clear: just 80 percent
  // 16000 of 20000 pixels is exactly the rate of 80, so reaching it is enough. The second call
  // shows that the win is not reported twice.
  for (int time = 0; time < 2; ++time) eraser->getTransparentPercent();
  EXPECT_FALSE(eraser->node.IsActive());
  EXPECT_EQ(winner->count, 1);
}
