/*
 * Checks the helpers of Gutil: shortened numbers, overlapping rectangles, copies of nodes, screen
 * points, angles and the places of letters in a text. Most tests build a few nodes by hand and
 * compare with values that can be worked out from their positions.
 */
#include "core/spare/gutil.h"

#include "tests/screens/screen_stage.h"

using GutilTest = Stage;

TEST_F(GutilTest, ShortNumbers) {
  // Shortening starts at 10000, and negative numbers stay whole. Rounding comes after the choice
  // of the unit, so 999999 becomes "1000.0K" and not "1.0M". AA is the last unit here, hence
  // "5000.0AA".
  const std::pair<float, const char*> currency[] = {
      {-12345, "-12345"}, {0.4f, "0"},      {2.5f, "3"},        {9999, "9999"},
      {10000, "10.0K"},   {10250, "10.3K"}, {123456, "123.5K"}, {999999, "1000.0K"},
      {1e6f, "1.0M"},     {2.5e9f, "2.5B"}, {1e12f, "1.0AA"},   {5e15f, "5000.0AA"}};
  for (const auto& [number, text] : currency) EXPECT_EQ(Gutil::ConvertLongNum(number), text);
  EXPECT_EQ(Gutil::ConvertNum(999), "999");
  // This one shortens from 1000 on and also knows BB.
  EXPECT_EQ(Gutil::ConvertNum(1000), "1.0K");
  EXPECT_EQ(Gutil::ConvertNum(2e15f), "2.0BB");
  EXPECT_EQ(Gutil::ConvertCommaNum(1234567), "1,234,567");
  EXPECT_EQ(Gutil::ConvertCommaNum(123), "123");
}

TEST_F(GutilTest, RectanglesThatOnlyTouchDoNotOverlap) {
  const Ref<Node> left = Node::Create("left", root), right = Node::Create("right", root);
  left->SetSize({10, 10});
  right->SetSize({10, 10});
  // Both are 10 wide, so at a distance of 10 they share just an edge; at 9.5 they overlap by 0.5.
  right->SetLocalPosition({10, 0});
  EXPECT_FALSE(Gutil::IsRectTransformOverlap(left, right));
  right->SetLocalPosition({9.5f, 0});
  EXPECT_TRUE(Gutil::IsRectTransformOverlap(left, right));
  right->SetScale({-1, 1});
  EXPECT_TRUE(Gutil::IsRectTransformOverlap(left, right)) << "mirrored in place";
  right->SetLocalRotation(45);
  EXPECT_TRUE(Gutil::IsRectTransformOverlap(left, right)) << "turned";
}

TEST_F(GutilTest, AThingWithoutASizeIsAsLargeAsItsPictures) {
  const Ref<Node> figure = Node::Create("figure", root), hat = Node::Create("hat", root);
  // The figure has no size of its own; the skeleton on its child gives it one that reaches the hat
  // at a height of 180.
  Node::Create("body", figure)->Add<Skeleton>()->SetRig("Spine/npc1/npc1_SkeletonData");
  hat->SetLocalPosition({0, 180});
  EXPECT_TRUE(Gutil::IsRectTransformOverlap(figure, hat));
  hat->SetLocalPosition({300, 180});
  EXPECT_FALSE(Gutil::IsRectTransformOverlap(figure, hat));
}

TEST_F(GutilTest, ACopyLeavesTheTurnOfItsOldParentBehind) {
  Give("Wheel", R"({"turn": 40, "scale": [-2, 2], "children": [{"id": "spoke", "at": [5, 5], "turn": 10}]})");
  // Under the root the copy keeps its own turn of 10, without the 40 of the wheel, and lies at the
  // origin instead of (5, 5).
  const Ref<Node> copy = Gutil::InstanceGameObject(Build("Wheel", root)->Find("spoke"), root);
  EXPECT_FLOAT_EQ(copy->Rotation(), 10);
  EXPECT_EQ(copy->Position(), Vec3());
}

TEST_F(ScreenStage, TheMarkGoesToTheScreenPointThatIsAskedFor) {
  // The numbers fit a screen centre of (540, 960): the point lies (200, 400) from it, which is
  // (10, 20) in the world at a twentieth.
  const Vec3 world = Gutil::ScreenPointToWorldPos({740, 1360});
  EXPECT_NEAR(Distance(world, {10, 20}), 0, 1e-3);
  EXPECT_NEAR(Distance(screens.pos->AnchoredPosition(), {200, 400}), 0, 1e-2);
  EXPECT_EQ(Gutil::CreateCamerRender(screens.m_Normal, 2)->LocalPosition(), Vec3(14000, 0));
}

TEST_F(GutilTest, Directions) {
  // The angle starts at 0 straight below the second point and grows counter-clockwise. The shift
  // by (5, 5) shows that only the difference of the points counts.
  const std::pair<Vec3, float> directions[] = {{{0, -1}, 0}, {{1, 0}, 90}, {{0, 1}, 180}, {{-1, 0}, 270}};
  for (const auto& [from, degrees] : directions)
    EXPECT_FLOAT_EQ(Gutil::angle_360(from + Vec3(5, 5), {5, 5}), degrees);
}

TEST_F(GutilTest, PlacesOfLetters) {
  const Ref<Text> text = Node::Create("text", root)->Add<Text>();
  text->node.SetLocalPosition({100, 50});
  text->text = "ab骷髅cd";
  // Letters are counted from 1 and as characters, not bytes, so 3 and 4 are the two Chinese ones.
  const Vec3 third = Gutil::GetPosAtText(text, 3), fourth = Gutil::GetPosAtText(text, 4);
  EXPECT_LT(third.x, fourth.x);
  // A piece of text lies in the middle of its letters.
  EXPECT_EQ(Gutil::GetPosAtText(text, "骷髅"), (third + fourth) * 0.5f);
  // What is not found, or lies behind the end, gives the place of the text itself.
  EXPECT_EQ(Gutil::GetPosAtText(text, "x"), text->node.Position());
  EXPECT_EQ(Gutil::GetPosAtText(text, 9), text->node.Position());
}
