/*
 * Checks three widgets, each built from a small template: text that types itself, a colour
 * gradient and a list that reuses its cells. The tests drive frames by hand and read the result
 * from the components, without drawing anything.
 */
#include "screens/parts/widgets.h"

#include "screens/spare/ui_loop_list.h"
#include "screens/spare/widgets.h"
#include "tests/stage.h"

namespace {
class ScreenWidgetTest : public Stage {};
}  // namespace

TEST_F(ScreenWidgetTest, TextTypesItself) {
  Give("Typed", R"({"text": "Öl!", "TypewriteEffect": {}})");
  const Ref<Node> typed = Build("Typed", root);
  const Ref<Text> text = typed->Get<Text>();
  std::vector<std::string> shown;
  // Each step lasts a little over 0.2 seconds in two frames. Ö takes two bytes in UTF-8, so the
  // text must grow by characters, not bytes.
  for (int step = 0; step < 6; ++step) {
    Loop::Frame(0.1f);
    Loop::Frame(0.1001f);
    shown.push_back(text->text);
  }
  EXPECT_THAT(shown, testing::ElementsAre("", "Ö", "Öl", "Öl!", "Öl!", "Öl!"));
}

TEST_F(ScreenWidgetTest, GradientRunsThroughItsCentre) {
  Give("Sky", R"({"GradientMy": {"topColor": "#ffffff", "bottomColor": "#000000", "center": 0.25}})");
  std::vector<Painter::Corner> corners(3);
  // The heights run from 10 to 30, so a centre of 0.25 lies at 10 + 0.25 * 20 = 15, where the
  // colours are mixed half and half.
  corners[0].at = {0, 10}, corners[1].at = {0, 15}, corners[2].at = {0, 30};
  Build("Sky", root)->Get<GradientMy>()->Retouch(corners);
  EXPECT_FLOAT_EQ(corners[0].color.r, 0);
  EXPECT_FLOAT_EQ(corners[1].color.r, 0.5f);
  EXPECT_FLOAT_EQ(corners[2].color.r, 1);
}

TEST_F(ScreenWidgetTest, LongListsGetAlongWithFewCells) {
  Give("List", R"({"size": [100, 390], "scroll": {"content": "list"}, "children": [
      {"size": [100, 390], "children": [
        {"id": "list", "UILoopList": {"cell": "cell", "buffer": 2, "page": [3, 1]}, "children": [
          {"id": "cell", "size": [90, 100], "active": false, "UILoopItem": {}}]}]}]})");
  const Ref<Node> scene = Build("List", root);
  const Ref<UILoopList> list = scene->GetBelow<UILoopList>();
  std::vector<std::any> numbers;
  for (int i = 0; i < 100; ++i) numbers.push_back(i);
  list->Data(numbers);
  Loop::Frame(0.01f);
  const auto shown = [&] {
    std::set<int> all;
    for (const Ref<UILoopItem>& cell : list->node.GetAllBelow<UILoopItem>(false))
      all.insert(std::any_cast<int>(cell->GetData()));
    return all;
  };
  // A page of 3 and a buffer of 2 make 5 cells. With 390 / 3 = 130 for each row, 100 rows are
  // 13000 high.
  EXPECT_THAT(shown(), testing::ElementsAre(0, 1, 2, 3, 4));
  EXPECT_EQ(list->node.Size().y, 100 * 130);
  // Height 0 is the end of the list and 1 its beginning. Buffered cells may show neighbours too,
  // so the checks ask for a superset.
  scene->Get<ScrollView>()->SetPosition({0, 0});
  Loop::Frame(0.01f);
  Loop::Frame(0.01f);
  EXPECT_THAT(shown(), testing::IsSupersetOf({97, 98, 99}));
  scene->Get<ScrollView>()->SetPosition({0, 1});
  Loop::Frame(0.01f);
  EXPECT_THAT(shown(), testing::IsSupersetOf({0, 1, 2}));
}
