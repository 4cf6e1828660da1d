/*
 * Tests the way of a tool: picked up in the scene, flown to the item bar, dragged from its slot,
 * then used up, placed or sent back. The fixture builds one level with a prop for each kind of
 * touch, plus the sheets for its items and hints, and starts it. Each test then binds its own
 * handlers to the Workshop's steps and plays with a simulated finger. Hints follow the rows of the
 * Help sheet, so a test that needs a later hint first marks the earlier steps done with DoStep.
 */
#include "engine/animation/skeleton.h"
#include "engine/physics/body.h"
#include "levelkit/hints/help_item.h"
#include "levelkit/locks/panel.h"
#include "screens/play/game_view.h"
#include "tests/levelkit/level_stage.h"

namespace {
/// What its steps do is up to each test.
class Workshop : public ActionModel {
 public:
  // Numbered from 1 on, so Use is 2, Push 3 and Slide 4. The Help sheet and the calls of DoStep
  // use these numbers, so a change of order here must be made there too.
  STEPS(Take = 1, Use, Push, Slide)
  Workshop() { On(Step::Take, &Workshop::GetItem); }
  // Lets a test hold back the hint for Push, as a level does while something is still on its way.
  bool HoldsHint(int step) override { return step == Step::Push && isOnTheWay; }
  bool isOnTheWay = false;

  using ActionModel::Done, ActionModel::DoneAndNextHint, ActionModel::On, ActionModel::MayFail;
  using ActionModel::DropOn, ActionModel::GiveItem, ActionModel::IsDrop, ActionModel::Place;
  using ActionModel::KeepTool, ActionModel::PutBack;
};
COMPONENT(Workshop);
using Step = Workshop::Step;

class ToolTest : public LevelStage {
 protected:
  ToolTest() {
    // "behind" lies at the same place as the button and answers with Slide, so a tap that the
    // button no longer takes shows up as another step. The button has no size of its own: its knob
    // is what the finger meets.
    Give("Action/One", R"({"Workshop": {}, "children": [
        {"name": "behind", "size": 100, "at": [-300, 400], "click": "Slide"},
        {"name": "button", "at": [-300, 400], "click": {"step": "Push", "once": true},
         "children": [{"name": "knob", "size": 100, "picture": {}}]},
        {"name": "shelf", "at": [0, 400], "scale": 2, "children": [
          {"name": "saw", "size": 50, "picture": {}, "body": "kinematic", "box": {},
           "click": {"step": "Take", "itemId": 1001, "isDestory": false}}]},
        {"name": "gift", "size": 50, "picture": {}, "active": false},
        {"name": "peg", "size": 100, "at": [300, 400], "picture": {}, "drag": {"step": "Slide", "isBack": true}},
        {"name": "rag", "size": 300, "at": [300, 0], "swipe": "Slide"},
        {"name": "cat", "at": [-300, -300], "size": 100, "skeleton": "Action/Cat",
         "click": {"step": 9, "play": "purr", "then": "idle"}},
        {"name": "target", "size": 100, "at": [0, -200], "picture": {}}]})");
    Give("Action/Cat", R"({"parts": {"tail": {}}, "clips": {"purr": {"0.5": {"tail": 9}}, "idle": {}}})");
    Give("Action/Saw", R"({"size": 60, "picture": {}, "drag": "Use"})");
    Give("Action/Brush", R"({"size": 60, "picture": {}, "drag": {"step": "Use", "eachFrame": true}})");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 2})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    GiveSheet("Item", R"(
      {"itemId": 1001, "pic": "Kit/tools/saw", "item": "Action/Saw"}
      {"itemId": 1002, "pic": "Kit/tools/saw", "item": "Action/Brush"})");
    // The rows are hinted in this order: the button, the saw on the target twice, then the peg.
    // Two rows share step 2, so that step has to be done twice to get past them.
    GiveSheet("Help", R"(
      {"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 3, "Type": 1, "Obj": "button"}
      {"Id": 2, "ActionLevel": 1, "ImportLevel": 2, "Step": 2, "Type": 2, "IsItem": 1, "ItemId": 1001, "DragToObj": "target"}
      {"Id": 3, "ActionLevel": 1, "ImportLevel": 3, "Step": 2, "Type": 2, "IsItem": 1, "ItemId": 1001, "DragToObj": "target"}
      {"Id": 4, "ActionLevel": 1, "ImportLevel": 4, "Step": 4, "Type": 2, "DragFromObj": "peg", "DragToObj": "target"})");
    Store::SetInt("GuideAction1", 0);
    Start();
    hub.m_UIMgr->Show(ViewName::GamePlay, std::make_shared<GameView>());
    Pass(0.5f);
  }
  Workshop& shop() { return dynamic_cast<Workshop&>(level()); }
  Ref<Node> The(const std::string& name) { return level().node.Find(name); }
  void TakeSaw() {
    finger.Tap(Screen("saw"));
    Pass(0.6f);
  }
  // The item must be in the level's keeping. Slots shift when others are taken out, so ask again
  // before each touch rather than keep the result.
  Vec2 Slot(int itemId) { return Canvas::WorldToScreen(level().GetItem(itemId)->Position()); }
  // Owning the item is not enough: while it flies or hangs on the finger, its picture is a child
  // of m_Item, so that must be empty too.
  bool IsInBar(int itemId) { return level().HasItem(itemId) && hub.m_UIMgr->m_Item->ChildCount() == 0; }
};
}  // namespace

TEST_F(ToolTest, ATakenThingFliesStraightAndComesBackToItsPlace) {
  const Ref<Node> saw = The("saw");
  // The saw is set moving and spinning first, to prove that being taken stops its physics: its
  // rotation is still 0 in mid-flight.
  saw->Get<Body>()->Release();
  saw->Get<Body>()->velocity = {30, 0};
  saw->Get<Body>()->spin = 200;
  shop().GiveItem(saw);
  Pass(0.3f);
  EXPECT_EQ(saw->Rotation(), 0);
  EXPECT_NE(InputMgr::ObjectAt(Canvas::WorldToScreen(saw->Position())), saw);
  Pass(0.3f);
  EXPECT_TRUE(IsInBar(1001));
  // The node taken is only hidden and put back on its shelf with its old position and scale, so
  // that a level can show it again.
  EXPECT_EQ(saw->Parent(), The("shelf"));
  EXPECT_EQ(saw->LocalPosition(), Vec3());
  EXPECT_EQ(saw->Scale(), (Vec2{1, 1}));
  EXPECT_FALSE(saw->IsActive());
  saw->SetActive(true);
  EXPECT_EQ(InputMgr::ObjectAt(Screen("saw")), saw);

  // With isOnce set, the saw stays deaf to touches after it was taken, even when it is shown
  // again.
  saw->Get<InputItem>()->isOnce = true;
  TakeSaw();
  Pass(1);
  saw->SetActive(true);
  EXPECT_NE(InputMgr::ObjectAt(Screen("saw")), saw);
}

TEST_F(ToolTest, AToolThatNothingTakesGoesBack) {
  TakeSaw();
  // Nothing is bound to Use yet, so the drop finds no handler and the saw returns to its slot.
  finger.Drag(Slot(1001), Screen("target"), 0.2f);  // no reaction
  EXPECT_TRUE(IsInBar(1001));

  shop().On(
      Step::Use, [this] { shop().DropOn(The("target")); }, Workshop::MayFail);
  finger.Down(Slot(1001));
  finger.MoveTo(Screen("target"));
  // The first hint is for Push. While it shows, a drop that would do Use is refused, although the
  // finger is over the right target.
  ASSERT_TRUE(hints().Help());
  finger.Up();  // another step is hinted
  EXPECT_TRUE(IsInBar(1001));

  // Marks Push as done, so its hint no longer stands in the way and only the cancelled touch can
  // send the saw back.
  hints().DoStep(3);
  finger.Down(Slot(1001));
  finger.MoveTo(Screen("rag"));
  Pointer::Feed({1, Touch::Cancelled, Screen("rag")});
  Pass(0.1f);
  EXPECT_TRUE(IsInBar(1001));
}

TEST_F(ToolTest, AToolReachesNothingBeforeItsTimeOrThroughAPanel) {
  int uses = 0;
  // DropOn tells whether the tool was taken, so adding its result counts the successful drops.
  shop().On(
      Step::Use, [&] { uses += shop().DropOn(The("target")); }, Workshop::MayFail);
  finger.Tap(Screen("saw"));
  finger.Drag(Slot(1001), Screen("target"), 0.2f);
  EXPECT_EQ(uses, 0) << "its picture still flies to the bar";
  Pass(0.5f);

  const Ref<Panel> photo = Build("Game/Panel", levels().m_Action)->Get<Panel>();
  // Open has to come first: the drop that succeeds with the panel closed uses up the saw.
  for (const bool isOpen : {true, false}) {
    isOpen ? photo->Open() : photo->Close();
    Pass(0.5f);
    finger.Drag(Slot(1001), Screen("target"), 0.2f);
    EXPECT_EQ(uses, isOpen ? 0 : 1);
  }
}

TEST_F(ToolTest, AWishTakesItsToolWhileItShows) {
  shop().On(
      Step::Use, [this] { shop().DropOn(The("target"), The("gift")); }, Workshop::MayFail);
  // The gift starts hidden, so the same drop at the same place fails first and succeeds once the
  // gift is shown.
  TakeSaw();
  finger.Drag(Slot(1001), Screen("gift"), 0.2f);
  EXPECT_TRUE(IsInBar(1001));
  The("gift")->SetActive(true);
  finger.Drag(Slot(1001), Screen("gift"), 0.2f);
  EXPECT_FALSE(level().HasItem(1001));
}

TEST_F(ToolTest, HintsWaitForTheLevelAndForTheirTool) {
  shop().On(
      Step::Push, [this] { shop().DoneAndNextHint(Step::Push); }, Workshop::MayFail);
  shop().On(
      Step::Use, [this] { shop().DropOn(The("target")); }, Workshop::MayFail);
  TakeSaw();
  // HoldsHint now answers true for Push, the step of the first row, so no hint is given, and no
  // later row is offered in its stead.
  shop().isOnTheWay = true;
  EXPECT_FALSE(hints().Help());
  shop().isOnTheWay = false;
  ASSERT_TRUE(hints().Help());
  finger.Tap(Screen("button"));
  // DoneAndNextHint keeps the help going: the hint moves from the button straight to step 2, the
  // saw.
  EXPECT_TRUE(hints().isHelping);
  EXPECT_EQ(hints().helpStep, 2);
  finger.Drag(Slot(1001), Screen("target"), 0.2f);
  EXPECT_FALSE(hints().isHelping);
  EXPECT_FALSE(hints().Help());  // the saw is used up
}

TEST_F(ToolTest, AHintOutlastsATryInVainWithItsTool) {
  shop().On(
      Step::Use,
      [this] {
        // KeepTool leaves the saw with the handler after the drop, and PutBack returns it half a
        // second later without the step being done. The hint pauses meanwhile and then comes back
        // for the same row, Id 2.
        const Ref<Node> saw = shop().KeepTool();
        shop().After(0.5f, [saw] { Workshop::PutBack(saw); });
      },
      Workshop::MayFail);
  TakeSaw();
  hints().DoStep(3);
  ASSERT_TRUE(hints().Help());
  finger.Drag(Slot(1001), Screen("target"), 0.2f);
  EXPECT_FALSE(hints().isHelping);
  Pass(0.8f);
  EXPECT_TRUE(hints().isHelping);
  EXPECT_EQ(hints().tdHelp->Id, 2);
}

TEST_F(ToolTest, AHintFollowsItsToolWhenTheSlotsShift) {
  shop().On(
      Step::Use, [] {}, Workshop::MayFail);
  // The brush is given first, so the saw lands in the slot after it and has to move when the brush
  // is dragged out.
  shop().GiveItem(The("gift"), 1002);
  Pass(1);
  TakeSaw();
  hints().DoStep(3);
  finger.Down(Slot(1002));
  finger.MoveTo(Screen("rag"));
  Pass(0.1f);
  const Vec2 meanwhile = Slot(1001);
  // The hint begins while the saw is in its shifted slot. The cancelled touch then brings the
  // brush back, the saw moves again, and the start of the hint has to move with it.
  ASSERT_TRUE(hints().Help());
  Pointer::Feed({1, Touch::Cancelled, Screen("rag")});
  Pass(0.2f);
  // Guards the test itself: had the slots not shifted, the check below would prove nothing.
  ASSERT_NE(Slot(1001), meanwhile);
  EXPECT_NEAR(Canvas::WorldToScreen(hints().m_HelpItem->dragBeginpos).x, Slot(1001).x, 1);
}

TEST_F(ToolTest, ADragHintGoesAlongWithBothEndsButNotWithTheFinger) {
  // Done once for the button and twice for the two rows of the saw, which leaves the peg's row.
  for (const int step : {3, 2, 2}) hints().DoStep(step);
  ASSERT_TRUE(hints().Help());
  const Ref<HelpItem> hint = hints().m_HelpItem;
  The("peg")->SetLocalPosition({200, 600});
  The("target")->SetLocalPosition({-100, -500});
  Pass(0.1f);
  const Vec2 start = The("peg")->Position();
  EXPECT_EQ(Vec2(hint->dragBeginpos), start);
  EXPECT_EQ(Vec2(hint->dragEndPos), Vec2(The("target")->Position()));

  finger.Down(Screen("peg"));
  finger.MoveTo(Screen("rag"));
  Pass(0.1f);
  ASSERT_NE(Vec2(The("peg")->Position()), start);
  // While the finger holds the peg, the hint still starts from where the peg was picked up.
  EXPECT_EQ(Vec2(hint->dragBeginpos), start);
}

TEST_F(ToolTest, APlacedThingStaysAndCanBeTakenAgain) {
  // The peg is marked isBack and would return after a drag, but Place makes it stay at the target.
  shop().On(Step::Slide, [this] { shop().Place(The("target")); });
  finger.Drag(Screen("peg"), Screen("target"), 0.2f);
  EXPECT_EQ(Screen("peg"), Screen("target"));

  shop().On(Step::Use,
            [this] { shop().Place(The("target"))->Get<InputItem>()->Become(TouchType::Click, Step::Take); });
  TakeSaw();
  // Placing takes the saw out of the bar and leaves a node in the scene. Since that node now
  // answers a click with Take, a tap picks it up again.
  finger.Drag(Slot(1001), Screen("target"), 0.2f);
  EXPECT_FALSE(level().HasItem(1001));
  finger.Tap(Screen("target"));
  Pass(0.6f);
  EXPECT_TRUE(IsInBar(1001));
}

TEST_F(ToolTest, ABrushWorksInEachFrame) {
  std::string steps;
  shop().On(Step::Use, [&] { steps += shop().IsDrop() ? '!' : '.'; });
  shop().GiveItem(The("gift"), 1002);
  Pass(0.6f);
  // Three whole frames fit into 3.5 / 60 s and give a dot each. The drop is one more call, the
  // only one with IsDrop true.
  finger.Drag(Slot(1002), Screen("target"), 3.5f / 60);
  EXPECT_EQ(steps, "...!");
  EXPECT_TRUE(IsInBar(1002));
}

TEST_F(ToolTest, ThingsStopTakingTouches) {
  std::string steps;
  shop().On(
      Step::Push,
      [&] {
        // The button is marked once, but only a step that is done uses it up. The first push fails
        // and the second succeeds, so the third tap goes through to "behind".
        if ((steps += 'p').size() == 2) shop().Done();
      },
      Workshop::MayFail);
  shop().On(Step::Slide, [&] {
    steps += 's';
    SetTouchable(The("rag"), false);
  });
  for (int i = 0; i < 3; ++i) finger.Tap(Screen("button"));
  // Touches are given back to the knob, the part with the picture, and the button answers again:
  // the last p of "ppsp".
  SetTouchable(The("knob"), true);
  finger.Tap(Screen("button"));
  EXPECT_EQ(std::exchange(steps, ""), "ppsp");

  SetTouchable(The("rag"), true);
  finger.Down(Screen("rag"));
  // The finger turns back and forth, which could make several swipes. The handler switches the rag
  // off at the first, so one call is all there is.
  for (const float x : {30, 60, 30, 0, -30, 0, 30, 60}) finger.MoveTo(Screen("rag") + Vec2{x, 0});
  finger.Up();
  EXPECT_EQ(steps, "s");
}

TEST_F(ToolTest, APropPlaysItsClipUnlessAHintShows) {
  const Ref<Skeleton> cat = The("cat")->Get<Skeleton>();
  ASSERT_TRUE(hints().Help());
  finger.Tap(Screen("cat"));
  EXPECT_FALSE(cat->Current());
  // With the hint for Push gone the cat reacts. Its clip ends at 0.5 s, so after 0.6 s the "then"
  // clip is playing.
  hints().DoStep(3);
  finger.Tap(Screen("cat"));
  EXPECT_EQ(cat->Current()->clip, "purr");
  Pass(0.6f);
  EXPECT_EQ(cat->Current()->clip, "idle");
}
