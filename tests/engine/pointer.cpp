/*
 * Feeds raw touches into Pointer and checks what comes out, both as the touches of a frame and as
 * events on nodes. Feeding only queues; nothing reaches a node until Loop::Frame runs, so a tap
 * needs two frames, one to press and one to release. The components below write what happens to
 * them into the shared list `told`, which Told() empties after running its frames. Positions count
 * from the middle of the screen, where the built scenes lie too.
 */
#include "engine/widgets/pointer.h"

#include "engine/drawing/canvas.h"
#include "engine/drawing/image.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "tests/stage.h"

using testing::ElementsAre;

namespace {
std::vector<std::string> told;

/// Tells which pointer events reach it; `events` holds a letter for each that it wants.
class Finger : public PointerHandler {
 public:
  std::string events = Scene("events", "edbguc");
  bool Handles(PointerEvent event) const override { return events.find(Letter(event)) != std::string::npos; }
  void OnPointer(PointerEvent event, const PointerData& data) override {
    told.push_back(node.Name() + ' ' + Letter(event));
    // The suffix appears only when the finger is on another node than the one handling the event,
    // so "row d over label" means that the press landed on the label and bubbled up to the row.
    if (data.entered && data.entered != &node) told.back() += " over " + data.entered->Name();
  }

 private:
  /// Enter, down, hold, begin of a drag, go on with it, finish it, up, click.
  static char Letter(PointerEvent event) { return "edhbgfuc"[static_cast<int>(event)]; }
};
COMPONENT(Finger, "finger", "events");

/// Builds its screen anew when that is clicked, from inside the event.
class Rebuilder : public Component {
 public:
  void Created() override { Rebuild(); }
  void Rebuild() {
    told.push_back("built");
    // On a click this destroys the button whose event is still being delivered, so the pointer
    // code must not lean on that node after calling its handler. On the first build there is no
    // screen yet.
    if (screen) screen->DestroyNow();
    screen = Build("Screen", node);
    const Callback<> again(this, &Rebuilder::Rebuild);
    // Set twice on purpose: the first callback destroys the button that owns this list, and the
    // second must still run. One click therefore builds two times.
    screen->Get<Button>()->onClick = {again, again};
  }

 private:
  Ref<Node> screen;
};
COMPONENT(Rebuilder);

class PointerTest : public Stage {
 protected:
  // The list outlives a single test, so each one starts by emptying it.
  PointerTest() { told.clear(); }

  /// A place given from the middle of the screen.
  static Vec2 Screen(Vec2 at) { return at + Canvas::ScreenSize() / 2; }
  static void Feed(Touch::Phase phase, Vec2 at, int64_t finger = 1) {
    Pointer::Feed({finger, phase, Screen(at)});
  }
  static void Tap(Vec2 at, int64_t finger = 1) {
    Feed(Touch::Began, at, finger);
    Feed(Touch::Ended, at, finger);
  }
  std::vector<std::string> Told(int frames = 1) {
    for (; frames > 0; --frames) Loop::Frame(1 / 60.0f);
    return std::exchange(told, {});
  }

  /// The touches of the next frame: finger, phase and x of each.
  std::string NextFrame() {
    Loop::Frame(1 / 60.0f);
    std::string all;
    for (const Touch& touch : Pointer::Touches())
      all += Join(touch.finger, "BMSEC"[touch.phase], touch.at.x - Canvas::ScreenSize().x / 2, ' ');
    return all;
  }
};
}  // namespace

TEST_F(PointerTest, EachTouchHasOnePhaseAFrame) {
  Feed(Touch::Began, {0, 0});
  Feed(Touch::Moved, {1, 0});
  Feed(Touch::Moved, {2, 0});
  Feed(Touch::Began, {9, 0}, 2);
  Feed(Touch::Ended, {3, 0});
  Tap({5, 0});  // within the same frame: nothing of it gets lost
  // The queue keeps its order across fingers: the first move of finger 1 cannot share a frame with
  // its press, so the press of finger 2 behind it waits as well. In the next frame both moves melt
  // into one at x = 2, and finger 2 can begin beside it.
  EXPECT_EQ(NextFrame(), "1B0 ");
  EXPECT_EQ(NextFrame(), "1M2 2B9 ");
  EXPECT_EQ(NextFrame(), "1E3 2S9 ");
  EXPECT_EQ(NextFrame(), "2S9 1B5 ");
  EXPECT_EQ(NextFrame(), "2S9 1E5 ");
  Feed(Touch::Cancelled, {9, 0}, 2);
  Tap({7, 0}, 3);
  // A cancelled touch is still shown for one frame, and the press of finger 3 queued behind it
  // comes a frame later.
  EXPECT_EQ(NextFrame(), "2C9 ");
  EXPECT_EQ(NextFrame(), "3B7 ");
  EXPECT_TRUE(Pointer::HasTouchScreen());
  EXPECT_EQ(Pointer::Mouse(), nullptr);
}

TEST_F(PointerTest, MouseAndFingersAreSeparateRoads) {
  Feed(Touch::Moved, {5, 0}, Pointer::mouse);  // without a button held it is nothing
  Tap({0, 0}, Pointer::mouse);
  // The mouse never appears among the touches; it is asked for through Pointer::Mouse(), which is
  // null again once the release has had its frame.
  EXPECT_EQ(NextFrame(), "");
  ASSERT_TRUE(Pointer::Mouse());
  EXPECT_EQ(Pointer::Mouse()->phase, Touch::Began);
  EXPECT_FALSE(Pointer::HasTouchScreen());
  NextFrame();
  EXPECT_EQ(Pointer::Mouse()->phase, Touch::Ended);
  EXPECT_FALSE(Pointer::IsPressed());
  NextFrame();
  EXPECT_FALSE(Pointer::Mouse());
}

TEST_F(PointerTest, FindsFrontMostFirst) {
  Give("Stack", R"({"canvas": {}, "children": [
      {"name": "raised", "size": 100, "order": 1, "picture": {}},
      {"name": "back", "size": 100, "picture": {}, "children": [{"name": "label", "size": 50, "picture": {}}]},
      {"name": "clear", "size": 100, "layer": 5, "picture": {"color": "#00000000"}},
      {"name": "deaf", "size": 100, "picture": {"touches": false}},
      {"group": {"touches": false}, "children": [{"name": "in a group", "size": 100, "picture": {}}]},
      {"size": 10, "at": [100, 0], "clip": {}, "children": [
        {"name": "clipped", "at": [-100, 0], "size": 500, "picture": {}}]},
      {"name": "flat", "size": 100, "scale": [0, 1], "picture": {}},
      {"name": "hidden", "size": 100, "active": false, "picture": {}}]})");
  Build("Stack", root);
  const auto names = [](Vec2 at, unsigned layers) {
    std::vector<std::string> all;
    for (const Ref<Node>& object : Pointer::ObjectsAt(Screen(at), layers)) all.push_back(object->Name());
    return all;
  };
  // Order beats place in the list, later siblings lie before earlier ones and children before
  // their parent. A fully transparent picture still counts, while those that refuse touches, are
  // inactive, flattened to no height or cut away at this point do not.
  EXPECT_THAT(names({0, 0}, ~0u), ElementsAre("raised", "clear", "label", "back"));
  // The label reaches only 25 to each side, so 30 misses it, and the mask leaves out "clear",
  // which is on layer 5.
  EXPECT_THAT(names({30, 0}, Layer::Mask(Layer::Default)), ElementsAre("raised", "back"));
  // The clip spans 95 to 105. Its child is centred on 0 and 500 wide, so it covers this point and
  // also the middle, but can be touched only inside the clip.
  EXPECT_THAT(names({102, 0}, ~0u), ElementsAre("clipped"));
}

TEST_F(PointerTest, EventsBubbleToTheNearestWhoHandlesThem) {
  Give("Nested", R"({"canvas": {}, "children": [
      {"name": "list", "size": 400, "picture": {}, "finger": "ebgf", "children": [
        {"name": "row", "size": [400, 100], "picture": {}, "finger": "duc", "children": [
          {"name": "label", "size": 50, "picture": {}}]}]}]})");
  Build("Nested", root);
  Tap({0, 0});
  // Each event looks for its own handler: the row does not want "e", so that goes on to the list,
  // while "d" stops at the row.
  EXPECT_THAT(Told(), ElementsAre("list e over label", "row d over label"));
  EXPECT_THAT(Told(), ElementsAre("row u over label", "row c over label"));

  // Dragging the list takes the press away from the row.
  Feed(Touch::Began, {0, 0});
  Feed(Touch::Moved, {0, 15});
  EXPECT_THAT(Told(2), ElementsAre("list e over label", "row d over label"));
  Feed(Touch::Moved, {0, 30});
  // 15 is still too short for a drag, 30 is enough. The row gets its "u" before the list begins,
  // and no "c" follows, so a scrolled list clicks nothing. At 30 the finger has left the label,
  // hence "over row".
  EXPECT_THAT(Told(), ElementsAre("row u", "list b over row", "list g over row"));
  Feed(Touch::Ended, {0, 0});
  EXPECT_THAT(Told(), ElementsAre("list f over label"));

  // A finger that comes from outside enters, but presses nothing.
  Feed(Touch::Began, {300, 0});
  Feed(Touch::Moved, {150, 0});
  EXPECT_THAT(Told(2), ElementsAre("list e over row"));
  Feed(Touch::Ended, {150, 0});
  EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(PointerTest, HandlersMayRebuildTheirScreen) {
  Give("Screen", R"({"size": 100, "picture": {}, "button": {}})");
  Give("Owner", R"({"canvas": {}, "Rebuilder": {}})");
  Build("Owner", root);
  EXPECT_THAT(Told(), ElementsAre("built"));
  Tap({0, 0});
  Tap({0, 0});
  // Two taps take four frames and make two clicks, each running both callbacks.
  EXPECT_THAT(Told(4), ElementsAre("built", "built", "built", "built"));
}

TEST_F(PointerTest, ButtonGivesWayOnlyWhileTheFingerIsOnIt) {
  Give("Play", R"({"canvas": {}, "children": [{"size": 100, "scale": 2, "picture": {}, "button": {}}]})");
  const Ref<Node> button = Build("Play", root)->Child(0);
  Feed(Touch::Began, {0, 0});
  Pass(0.1f);
  // A held button shrinks to 0.94 of its own scale, not to a fixed size: 2 * 0.94 = 1.88.
  EXPECT_FLOAT_EQ(button->Scale().x, 1.88f);
  Feed(Touch::Moved, {300, 0});
  Pass(0.1f);
  EXPECT_FLOAT_EQ(button->Scale().x, 2);
  Feed(Touch::Moved, {0, 0});
  Pass(0.1f);
  button->SetScale(1);  // somebody else's change counts
  Pass(0.1f);
  // The scale set during the press becomes the new resting scale: 1 * 0.94 now, and 1 after the
  // release instead of the former 2.
  EXPECT_FLOAT_EQ(button->Scale().x, 0.94f);
  Feed(Touch::Ended, {0, 0});
  Pass(0.2f);
  EXPECT_FLOAT_EQ(button->Scale().x, 1);
}

TEST_F(PointerTest, AFastFingerEntersAllOnItsWay) {
  Give("Dots", R"({"canvas": {}, "children": [
      {"name": "b", "size": 20, "at": [100, 0], "picture": {}, "finger": "e"},
      {"name": "a", "size": 20, "at": [-100, 0], "picture": {}, "finger": "e"}]})");
  Build("Dots", root);
  Feed(Touch::Began, {-300, 0});
  Feed(Touch::Moved, {300, 0});
  // Neither end of the move touches a dot, so the line between the two positions has to be
  // searched. The order follows the path, not the scene, where "b" comes first.
  EXPECT_THAT(Told(2), ElementsAre("a e", "b e"));
}
