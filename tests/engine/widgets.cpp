/*
 * Builds small screens from templates, feeds touches and keys to Pointer, and turns the loop so
 * that the widgets react. Drag plays a single finger, Ear notes what toggles and sliders report,
 * and Along collects where a layout has put its children. Most places count from the middle of the
 * parent with y upwards, so the expected numbers follow from half sizes.
 */
#include "engine/drawing/canvas.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/pointer.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/toggle.h"
#include "tests/stage.h"

using testing::ElementsAre;

namespace {
/// Remembers what widgets tell.
class Ear : public Component {
 public:
  // In order of arrival. A switch counts as 1 for on and 0 for off, so one list serves both kinds
  // of widget.
  std::vector<float> heard;
  void Switched(bool on) { heard.push_back(on); }
  void Moved(float to) { heard.push_back(to); }
};
// Makes Ear known to templates and its two methods known by name, so that "top.Switched" can be
// written as the target of a change.
COMPONENT(Ear).Offers("Switched", &Ear::Switched).Offers("Moved", &Ear::Moved);

class WidgetTest : public Stage {
 protected:
  /// Moves a finger from place to place, counted from the middle of the screen, a frame each, and lifts it.
  void Drag(std::initializer_list<Vec2> way) {
    // The first place puts the finger down and later ones move it, so a way with a single place is
    // a tap. The finger is lifted where it was last, in a frame of its own.
    Touch touch{1, Touch::Began, {}};
    for (const Vec2 at : way) {
      touch.at = at + Canvas::ScreenSize() / 2;
      Pointer::Feed(touch);
      Loop::Frame(1 / 60.0f);
      touch.phase = Touch::Moved;
    }
    touch.phase = Touch::Ended;
    Pointer::Feed(touch);
    Loop::Frame(1 / 60.0f);
  }
  // The axis is a pointer to a member, so that one loop reads either x or y. The places come in
  // the order of the children, hidden ones included.
  static std::vector<float> Along(const Node& parent, float Vec2::*axis) {
    std::vector<float> places;
    for (const Ref<Node>& child : parent.Children()) places.push_back(Vec2(child->LocalPosition()).*axis);
    return places;
  }
};
}  // namespace

TEST_F(WidgetTest, ToggleTellsEveryChange) {
  Give("Switch", R"({"canvas": {}, "id": "top", "Ear": {}, "children": [
      {"size": 100, "picture": {}, "toggle": {"on": true, "change": "top.Switched"}}]})");
  const Ref<Node> top = Build("Switch", root);
  const Ref<Toggle> toggle = top->GetBelow<Toggle>();
  // The toggle is on already, so this must tell nothing. The tap then turns it off and the next
  // Set on again, which gives 0 and 1.
  toggle->Set(true);
  Drag({{0, 0}});
  EXPECT_FALSE(toggle->IsOn());
  toggle->Set(true);
  EXPECT_THAT(top->Get<Ear>()->heard, ElementsAre(0, 1));
}

TEST_F(WidgetTest, SliderFillsFromTheLeft) {
  Give("Bar", R"({"canvas": {}, "id": "top", "Ear": {}, "children": [
      {"size": [400, 56], "picture": {}, "slider": {"fill": "fill", "knob": "knob", "change": "top.Moved"},
       "children": [{"id": "fill", "size": [386, 42], "picture": {}}, {"id": "knob"}]}]})");
  const Ref<Node> top = Build("Bar", root);
  const Ref<Slider> bar = top->GetBelow<Slider>();
  bar->SetValue(0.75f);
  EXPECT_EQ(top->Find("fill")->Get<Image>()->fill, 0.75f);
  // The fill is 386 wide and begins at -193. Three quarters are 289.5, and -193 + 289.5 = 96.5.
  EXPECT_EQ(top->Find("knob")->LocalPosition().x, 96.5f);

  Drag({{100, 0}});  // only shows, unless the scene lets players move it
  EXPECT_EQ(bar->Value(), 0.75f);
  bar->isInteractable = true;
  // The middle of the bar means 0.5. The second place lies far beyond its right end and is held at
  // 1. The list below begins with the 0.75 set by code, and shows that the refused drag told
  // nothing.
  Drag({{0, 0}, {500, 0}});
  EXPECT_THAT(top->Get<Ear>()->heard, ElementsAre(0.75f, 0.5f, 1));
}

TEST_F(WidgetTest, ScrollsByDragging) {
  Give("List", R"({"canvas": {}, "children": [
      {"name": "view", "size": [400, 600], "picture": {}, "scroll": "grid", "children": [
        {"id": "grid", "size": [400, 0], "pivot": [0.5, 1], "grid": {"cell": [400, 100], "fits": true}}]}]})");
  const Ref<Node> view = Build("List", root)->Find("view"), grid = view->Find("grid");
  for (int i = 0; i < 10; ++i) Node::Create("row", grid);
  const Ref<ScrollView> scroll = view->Get<ScrollView>();
  Pass(0.1f);
  EXPECT_EQ(scroll->Position(), Vec2(0, 1));
  // The pivot of the grid is its top, and the view reaches from -300 to 300. At the start the two
  // tops meet, so y is 300.
  EXPECT_EQ(grid->LocalPosition(), Vec3(0, 300));

  Drag({{0, 0}, {0, 30}, {0, 130}});  // the first 30 units decide that it is a drag
  // A way of 100 after the drag has begun brings the grid from 300 to about 400. The margin leaves
  // room for how the start of the drag is counted.
  EXPECT_NEAR(grid->LocalPosition().y, 400, 25);
  const float released = grid->LocalPosition().y;
  Pass(0.3f);
  EXPECT_GT(grid->LocalPosition().y, released + 20);  // runs on
  Drag({{0, 0}});
  const float held = grid->LocalPosition().y;
  Pass(0.3f);
  EXPECT_EQ(grid->LocalPosition().y, held);  // a touch stops it

  scroll->SetPosition({0, 0});
  // Ten rows are 1000 high and the view shows 600, so 400 can be scrolled: 300 + 400 = 700 at the
  // lower end.
  EXPECT_EQ(grid->LocalPosition().y, 700);
  Drag({{0, -200}, {0, -170}, {0, 200}, {0, 200}, {0, 200}, {0, 200}, {0, 200}, {0, 200}});
  // One unit of Position stands for those 400, so this means that the list was pulled more than 80
  // past its end. Once let go, it has to come back to exactly 0.
  EXPECT_LT(scroll->Position().y, -0.2f);  // gives way beyond its end
  Pass(1);
  EXPECT_EQ(scroll->Position().y, 0);

  // Takes away five of ten rows, from the back, so that the places of those still to go do not
  // shift. The remaining 500 are less than the 600 of the view, so the list has to rest at its
  // top.
  for (int i = 5; i > 0; --i) grid->Child(i)->Destroy();
  Pass(1);
  EXPECT_EQ(scroll->Position(), Vec2(0, 1));  // shorter than its view now
  EXPECT_EQ(grid->LocalPosition().y, 300);
}

TEST_F(WidgetTest, LayoutsCountWhoIsShownAndStays) {
  Give("Rows", R"({"canvas": {}, "column": {"fits": true, "gap": 10, "padding": 5}, "children": [
      {"name": "row", "row": {"fits": true, "gap": 20}, "children": [
        {"size": 100}, {"size": 100, "active": false}, {"size": [40, 60], "pivot": 0}, {"size": 100}]},
      {"name": "grid", "size": [250, 250], "grid": {"gap": 10, "align": [0, 1]}, "children": [
        {"size": 100}, {"size": 100}, {"size": 100}]}]})");
  const Ref<Node> all = Build("Rows", root), row = all->Child(0), grid = all->Child(1);
  row->Child(3)->Destroy();
  Pass(0.1f);
  // The hidden child and the destroyed one count neither for size nor for gaps: 100 + 20 + 40 =
  // 160.
  EXPECT_EQ(row->Size(), Vec2(160, 100));
  // The row begins at -80. The first child has its middle 50 further, at -30. The third is placed
  // by its left edge, because its pivot is 0: -80 + 100 + 20 = 40. The hidden one may lie
  // anywhere.
  EXPECT_THAT(Along(*row, &Vec2::x), ElementsAre(-30, testing::_, 40));
  EXPECT_EQ(row->Child(2)->LocalPosition().y, -30);
  // Two cells and a gap take 210 of 250, so the third child goes to a second line. Aligned to the
  // left and top, the first middle lies at -125 + 50 = -75 and 125 - 50 = 75, and the next is 110
  // further.
  EXPECT_THAT(Along(*grid, &Vec2::x), ElementsAre(-75, 35, -75));
  EXPECT_THAT(Along(*grid, &Vec2::y), ElementsAre(75, 75, -35));
  // The width is that of the grid with padding on both sides, 250 + 10. The height is 100 + 10 +
  // 250 for the children and the gap, and again 10 for padding.
  EXPECT_EQ(all->Size(), Vec2(260, 370));

  grid->Child(0)->SetLocalPosition({7, 7});  // free to move until something changes
  Pass(0.1f);
  EXPECT_EQ(grid->Child(0)->LocalPosition(), Vec3(7, 7));
  row->Child(1)->SetActive(true);
  // A new order of the children is a change for the grid, so it lays them out again and the place
  // (7, 7) is overwritten.
  grid->Child(2)->ToFront();
  grid->Child(0)->ToFront();
  Pass(0.1f);
  EXPECT_EQ(row->Size(), Vec2(280, 100));
  EXPECT_THAT(Along(*grid, &Vec2::x), ElementsAre(-75, 35, -75));
}

TEST_F(WidgetTest, TwoFingersDoNotPullAListApart) {
  Give(
      "Long",
      R"({"canvas": {}, "children": [{"name": "view", "size": 600, "touchArea": {}, "scroll": "list", "children": [
      {"id": "list", "size": [600, 3000]}]}]})");
  const Ref<Node> list = Build("Long", root)->Find("list");
  const auto feed = [](int64_t finger, Touch::Phase phase, float y) {
    Pointer::Feed({finger, phase, Canvas::ScreenSize() / 2 + Vec2{0, y}});
    Loop::Frame(1 / 60.0f);
  };
  feed(1, Touch::Began, 0);
  // Moves beyond the 30 units that make a drag, so the first finger holds the list before the
  // second comes down.
  feed(1, Touch::Moved, 50);
  feed(2, Touch::Began, -250);
  feed(2, Touch::Moved, -200);
  // Taken after the second finger has moved. From here the first one moves by 10, and the list
  // must follow by just that, without a jump towards the other finger.
  const float before = list->LocalPosition().y;
  feed(1, Touch::Moved, 60);
  EXPECT_NEAR(list->LocalPosition().y, before + 10, 0.01f);
}

TEST_F(WidgetTest, InputFieldTakesWhatIsTypedAfterAClick) {
  Give("Field", R"({"canvas": {}, "children": [{"size": 100, "picture": {}, "input": "line", "children": [
      {"id": "line", "text": {}}]}]})");
  const Ref<Node> field = Build("Field", root)->Child(0);
  const Ref<InputField> input = field->Get<InputField>();
  // Typed before the field was clicked, so it must not turn up in it.
  Pointer::FeedText("x");
  Drag({{0, 0}});
  Pointer::FeedText("12灯");
  Loop::Frame(0.01f);
  // Deletes one letter, which is three bytes here, and not just the last byte.
  Pointer::FeedKey('\b');
  Loop::Frame(0.01f);
  // While the field takes input, the shown text ends with a cursor. The text of the field itself
  // does not contain it, as the end of the test shows.
  EXPECT_EQ(field->GetBelow<Text>()->text, "12|");
  // Ends the input: the cursor goes and the "3" typed afterwards is dropped.
  Pointer::FeedKey('\r');
  Loop::Frame(0.01f);
  Pointer::FeedText("3");
  Loop::Frame(0.01f);
  EXPECT_EQ(input->text, "12");
  EXPECT_EQ(field->GetBelow<Text>()->text, "12");
}
