/*
 * Tests panels and the locks in them (keypads, wheels and dials) together with the clues and hints
 * that go with them. StartWith() puts a test's objects into a common level as text, gives the
 * tables and starts the game, so all rows have to be ready by then. Touches reach a lock by way of
 * its panel, and a solved lock calls "level.Unlock", which raises a counter in LockLevel. Since
 * panels and wheels move, many checks first let time pass, and some deliberately touch too early.
 */
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "levelkit/hints/help_item.h"
#include "levelkit/locks/code_entry.h"
#include "levelkit/locks/code_wheels.h"
#include "levelkit/locks/dial.h"
#include "levelkit/locks/panel.h"
#include "tests/levelkit/level_stage.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
class LockLevel : public ActionModel {
 public:
  // Counts up to Reward = 6 and goes on at 50 for the wheels. The hint rows name steps by these
  // numbers, for example 4 for Push and 51 for the second wheel.
  STEPS(Open = 1, Close, Code, Push, Turn, Reward, Wheel1 = 50, Wheel2)
  LockLevel() {
    On(Step::Push, [this] { ++pushes; });
    // The touched item may be a part of the dial, so the dial is searched for upwards from it.
    On(
        Step::Turn, [this] { m_InputItem->node.GetAbove<Dial>()->Turn(); }, MayFail);
  }
  void Right() { ++rights; }
  int pushes = 0, rights = 0;
};
// Makes Right() callable from the level's text under the name "Unlock"; a lock refers to it as
// "level.Unlock".
COMPONENT(LockLevel).Offers("Unlock", &LockLevel::Right);

// A piece of an object without braces, to be set between other members.
const std::string steps = R"("panel": {"openStep": "Open", "closeStep": "Close"})";

class LockTest : public LevelStage {
 protected:
  /// A level with something that opens, a button in the middle, and these objects over it.
  void StartWith(const std::string& objects, const std::string& hintRows = "") {
    // The objects come after the button and therefore lie over it. The text ends in a comma before
    // them, so at least one object must be given.
    Give("Action/One", R"({"id": "level", "LockLevel": {}, "children": [
        {"name": "opener", "size": 100, "at": [-450, 700], "picture": {}, "click": "Open"},
        {"name": "button", "size": 100, "at": [0, 300], "picture": {}, "click": "Push"},)" +
                           objects + "]}");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 2})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    GiveSheet("Help", hintRows);
    Start();
  }
  // "more" is added behind the last member of the lock and has to begin with a comma.
  void StartKeypad(const std::string& more = "", const std::string& hintRows = "") {
    StartWith(R"({"id": "pad", "name": "pad", "use": "Game/Keypad", )" + steps +
                  R"(, "codeEntry": {"code": [4, 0, 1], "step": "Code", "right": "level.Unlock")" + more +
                  "}}",
              hintRows);
  }
  // One step is named, and the wheels count on from it: the first answers to Wheel1, the second to
  // Wheel2.
  void StartWheels(const std::string& more = "", const std::string& hintRows = "") {
    StartWith(R"({"name": "pad", "use": "Game/CodeWheels", )" + steps +
                  R"(, "codeWheels": {"code": [9, 2], "step": "Wheel1", "right": "level.Unlock")" + more +
                  "}}",
              hintRows);
  }
  // The id is also the ImportLevel, so hints come in the order of their ids.
  static std::string Hint(int id, int step, int type, const std::string& rest) {
    return Join(R"({"ActionLevel": 1, "Id": )", id, R"(, "ImportLevel": )", id, R"(, "Step": )", step,
                R"(, "Type": )", type, ", ", rest, "}\n");
  }

  LockLevel& test() { return dynamic_cast<LockLevel&>(level()); }
  template <class T>
  T& The() {
    return *level().node.GetBelow<T>();
  }
  void Tap(const std::string& name) { finger.Tap(Screen(name)); }
  // Waits a little longer than a panel needs to open or close.
  void TapAndWait(const std::string& name) {
    Tap(name);
    Pass(0.45f);
  }
  void Type(const std::vector<int>& numbers) {
    for (const int number : numbers) finger.Tap(Canvas::WorldToScreen(The<Lock>().KeyOf(number)->Position()));
  }
  // A positive "up" raises the number by one and a negative one lowers it. With a wait of 0 the
  // wheel is still rolling when the next swipe comes.
  void Swipe(int wheel, float up, float wait = 0.4f) {
    const Vec2 from = Canvas::WorldToScreen(level().node.Find("case")->Child(wheel)->Position());
    finger.Drag(from, from + Vec2{0, up * 80}, 0.04f);
    Pass(wait);
  }
  // Follows a shown gesture at 60 moves a second; a stroke of half a second makes 30 moves and
  // ends exactly at At(1). One shorter than a frame makes no move, so nothing is divided by zero.
  void Copy(const std::vector<Stroke>& strokes) {
    for (const Stroke& stroke : strokes) {
      finger.Down(Canvas::WorldToScreen(stroke.At(0)));
      const int frames = static_cast<int>(stroke.seconds * 60);
      for (int i = 1; i <= frames; ++i) finger.MoveTo(Canvas::WorldToScreen(stroke.At(1.0f * i / frames)));
      finger.Up();
    }
  }
};
}  // namespace

TEST_F(LockTest, APanelStopsTouchesAndAnswersItsSteps) {
  StartWith(R"({"name": "photo", "use": "Game/Panel", )" + steps + R"(, "children": [
      {"name": "inner", "size": 100, "at": [0, -200], "picture": {}, "click": "Push"},
      {"name": "glass", "size": 300, "at": [0, -200], "picture": {}},
      {"skeleton": "Spine/npc5/npc5_SkeletonData", "at": [-300, -300]}]})");
  Panel& panel = The<Panel>();
  TapAndWait("opener");
  ASSERT_TRUE(panel.IsOpen());
  Tap("button");
  EXPECT_EQ(test().pushes, 0) << "it lies behind the sheet";
  EXPECT_TRUE(panel.IsOpen());
  Tap("inner");
  EXPECT_EQ(test().pushes, 1) << "a plain picture hides nothing in there";

  for (const char* closer : {"cross", "opener"}) {  // the second lies under the shade
    TapAndWait(closer);
    EXPECT_FALSE(panel.node.IsShown()) << closer;
    TapAndWait("opener");
  }
  // From here on the cross no longer closes the panel; CloseForGood() still does.
  panel.staysOpen = true;
  TapAndWait("cross");
  EXPECT_TRUE(panel.IsOpen());
  panel.CloseForGood();
  Pass(0.3f);
  panel.Open();
  EXPECT_FALSE(panel.node.IsShown());
  // A panel that is closed for good will not open again, so its opener takes no more touches
  // either.
  EXPECT_FALSE(InputMgr::ObjectAt(Screen("opener")));
}

TEST_F(LockTest, APanelGivesWayToTheEnd) {
  StartKeypad();
  TapAndWait("opener");
  ASSERT_TRUE(The<Panel>().node.IsShown());
  level().Failed();
  Pass(0.3f);
  EXPECT_FALSE(The<Panel>().node.IsShown());
}

TEST_F(LockTest, APanelPlaysTheClipsOfItsPage) {
  // The page number replaces the braces in the clip names: page 2 opens with "in2", page 3 closes
  // with "out3". Both steps are the same, so the opener works both ways.
  StartWith(R"({"active": false, "panel": {"openStep": "Open", "closeStep": "Open", "contents": "page",
        "openClip": "in{}", "closeClip": "out{}", "page": 2, "closed": "level.Unlock"},
      "player": {"clips": {"in2": {"0.1": {"turn": 20}}, "out3": {"0.1": {"turn": 30}}}},
      "children": [{"id": "page", "size": 100, "picture": {}}]})");
  Panel& panel = The<Panel>();
  TapAndWait("opener");
  EXPECT_FLOAT_EQ(panel.node.LocalRotation(), 20);
  panel.page = 3;
  Tap("opener");
  // While the closing clip runs, the panel stays visible but its contents are gone at once.
  // "closed" is called only after the clip.
  EXPECT_TRUE(panel.node.IsShown());
  EXPECT_FALSE(panel.node.Find("page")->IsShown());
  EXPECT_EQ(test().rights, 0);
  Pass(0.3f);
  EXPECT_FLOAT_EQ(panel.node.LocalRotation(), 30);
  EXPECT_EQ(test().rights, 1);
}

TEST_F(LockTest, HintsOpenAndCloseAPanel) {
  StartKeypad("", Hint(1, 1, 1, R"("Obj": "opener")") + Hint(2, 4, 1, R"("Obj": "button")") +
                      Hint(3, 3, 14, R"("Obj": "pad", "NeedPre": [1])"));
  // Opening by hand does step 1 without its hint, which leaves the button behind the panel as the
  // next one.
  TapAndWait("opener");
  ASSERT_TRUE(hints().Help());
  Tap("button");
  EXPECT_EQ(test().pushes, 1) << "the panel made room at once";
  ASSERT_TRUE(hints().Help());
  // The panel has closed for the button, so the hint for the code must first lead back to the
  // opener that its "NeedPre" names.
  EXPECT_EQ(hints().tdHelp->Id, 1);
  TapAndWait("opener");

  // Two wrong keys before the hint and one after it would together fill a try of three.
  Type({7, 7});
  ASSERT_TRUE(hints().Help());
  Type({7});
  Copy(hints().m_HelpItem->Gesture());
  EXPECT_FALSE(hints().isHelping) << "neither what was typed before nor a slip spoils the code";
  Pass(0.5f);
  EXPECT_EQ(test().rights, 1);
  EXPECT_FALSE(The<Panel>().node.IsShown());
}

TEST_F(LockTest, AKeypadTakesKeysOnlyWhenItIsReady) {
  StartKeypad();
  CodeEntry& entry = The<CodeEntry>();
  Tap("opener");
  Type({4});
  EXPECT_THAT(entry.Typed(), IsEmpty()) << "it is still coming out";
  Pass(0.4f);
  Type({4, 4, 0, 1});
  // 4, 4, 0 fills the three places and is wrong. The 1 comes while the error shows and is not
  // taken.
  EXPECT_THAT(entry.Typed(), ElementsAre(4, 4, 0)) << "the error shows";
  Pass(0.6f);
  EXPECT_THAT(entry.Typed(), IsEmpty());
  for (const int key : {4, 0}) {
    EXPECT_EQ(entry.KeyOf(key)->Scale(), (Vec2{1, 1})) << "quick keys all come up again";
    EXPECT_EQ(entry.KeyOf(key)->Get<Image>()->GetSprite(), LoadSprite("Kit/machines/keypad-key"));
  }

  Type({1, 1, 1});
  Tap("cross");
  Pass(0.6f);
  EXPECT_FALSE(entry.Enter(4)) << "the end of the error does not switch a closed pad on";
  TapAndWait("opener");
  // Closing forgets this 9; otherwise 9, 4, 0 would be a failed try and the code would not fit.
  Type({9});
  TapAndWait("cross");
  TapAndWait("opener");
  Type({4, 0, 1});
  EXPECT_TRUE(entry.IsSolved());
  EXPECT_EQ(test().rights, 0) << "not before the pad has gone";
}

TEST_F(LockTest, ACodeMayHaveAnyOrderAndOutlastItsPanel) {
  StartKeypad(R"(, "anyOrder": true, "keeps": true, "closes": false)");
  TapAndWait("opener");
  // The repeated 1 counts once. If it took a place of its own, the try would be full here and the
  // 0 could not complete it. "keeps" carries the keys over the closing.
  Type({1, 1, 4});
  TapAndWait("cross");
  TapAndWait("opener");
  Type({0});
  Pass(0.5f);
  EXPECT_EQ(test().rights, 1);
  EXPECT_TRUE(The<Panel>().IsOpen());
}

TEST_F(LockTest, ATuneMayBeginInTheMiddleOfATry) {
  StartKeypad(R"(, "anyStart": true)");
  TapAndWait("opener");
  // With "anyStart" the last three keys decide: after 9, 4, 0 the next 1 makes 4, 0, 1.
  Type({9, 4, 0});
  EXPECT_FALSE(The<CodeEntry>().IsSolved());
  Type({1});
  EXPECT_TRUE(The<CodeEntry>().IsSolved());
}

TEST_F(LockTest, WheelsRollRoundAndLeadFromHintToHint) {
  StartWheels("", Hint(1, 50, 4, R"("Obj": "case")") + Hint(2, 51, 3, R"("Obj": "case")") +
                      Hint(3, 6, 1, R"("Obj": "button", "NeedPre": [1, 2])"));
  CodeWheels& wheels = The<CodeWheels>();
  TapAndWait("opener");
  ASSERT_TRUE(hints().Help());
  Swipe(1, 1);
  EXPECT_EQ(wheels.Shown(1), 0) << "only the hinted wheel turns";
  // Downwards from 0 the wheel rolls round to 9, its answer, and the hint passes to the second
  // wheel without being asked for.
  Swipe(0, -1);
  EXPECT_EQ(wheels.Shown(0), 9);
  EXPECT_TRUE(hints().isHelping && hints().helpStep == 51);
  Swipe(1, 1, 0);
  Swipe(1, -1);
  EXPECT_EQ(wheels.Shown(1), 1) << "a rolling wheel takes no swipe";

  // Moves the first wheel off its answer. The second one then reaches its 2, but the lock stays
  // shut until the first is back at 9.
  wheels.Set(0, 8);
  Swipe(1, 1);
  EXPECT_EQ(hints().helpStep, 50) << "a wheel that has left its number is asked for again";
  Swipe(0, 1, 0.8f);
  EXPECT_EQ(test().rights, 1);
  EXPECT_FALSE(hints().isHelping);
  EXPECT_FALSE(The<Panel>().node.IsShown());
}

TEST_F(LockTest, ASecondSwipeMayTakeThePlaceOfTheFirst) {
  StartWheels(R"(, "restarts": true, "pwdMoveSpeed": 10)");
  TapAndWait("opener");
  Swipe(1, 1, 0);
  // The second swipe starts from the 0 before the first one, giving 9. Added to it, the two would
  // cancel out to 0.
  Swipe(1, -1, 0.8f);
  EXPECT_EQ(The<CodeWheels>().Shown(1), 9);
}

TEST_F(LockTest, LocksThatCannotWorkAreErrors) {
  // Wheels start at 0, so an answer of 0 is already set. The keypad code breaks three rules at
  // once, and each gets an error of its own.
  StartWith(R"({"use": "Game/CodeWheels", "codeWheels": [1, 0]},
               {"use": "Game/Keypad", "codeEntry": {"code": [1, 1, 12, 3, 4], "twice": false}})");
  EXPECT_THAT(LogBook::TakeErrors(),
              ElementsAre(HasSubstr("starts on its answer"), HasSubstr("no key 12"), HasSubstr("a key twice"),
                          HasSubstr("longer than its display")));
}

TEST_F(LockTest, CluesShowTheCode) {
  // "first" is the number of the first key and places count from 0. Place 1 holds the number 1;
  // without a place the 3 at the front counts, which is the third colour, as 3 - 1 = 2. For
  // "Keys", 3 and 1 light the third and the first child.
  StartWith(R"({"id": "code", "lock": {"code": [3, 1], "first": 1, "pictures": "Texture/mission_37/mima_"}},
      {"name": "text", "text": {}, "clue": "code"},
      {"name": "digit", "picture": {}, "clue": {"of": "code", "place": 1}},
      {"name": "dyed", "picture": {}, "clue": {"of": "code", "colors": ["#000000", "#000000", "#ff0000"]}},
      {"name": "count", "clue": {"of": "code", "place": 1, "shows": "Count"}, "children": [{}, {}, {}]},
      {"name": "keys", "clue": {"of": "code", "shows": "Keys"}, "children": [{}, {}, {}]})");
  const auto shown = [&](const char* name) {
    std::string all;
    for (const Ref<Node>& child : level().node.Find(name)->Children()) all += child->IsActive() ? 'x' : '-';
    return all;
  };
  EXPECT_EQ(level().node.Find("text")->Get<Text>()->text, "31");
  EXPECT_EQ(level().node.Find("digit")->Get<Image>()->GetSprite(), LoadSprite("Texture/mission_37/mima_1"));
  EXPECT_EQ(level().node.Find("dyed")->Get<Image>()->color, (Color{1, 0, 0}));
  EXPECT_EQ(shown("count"), "x--");
  EXPECT_EQ(shown("keys"), "x-x");
}

TEST_F(LockTest, ADialFollowsTheFingerAndItsHints) {
  StartWith(R"({"id": "stop", "at": [0, -200]},
      {"name": "dial", "size": 500, "press": "Turn", "dial": {"least": 0, "mark": "stop"},
       "lock": {"code": [1, 0], "keys": ["left", "right"]},
       "children": [{"id": "left", "at": [-150, 0]}, {"id": "right", "at": [150, 0]}]})");
  Dial& dial = The<Dial>();
  // Takes the gesture that a hint of this type would show and copies it with the finger, so the
  // drawing of hints and the reading of the dial are checked against each other.
  const auto follow = [&](HelpType type, float degrees = 0) {
    Td_Help::Param row;
    row.Type = static_cast<int>(type), row.Rotate = degrees;
    Copy(GestureAt(row, dial.node));
    return dial.Wound();
  };
  EXPECT_NEAR(follow(HelpType::Password93_1), 90, 1);
  EXPECT_NEAR(follow(HelpType::Password76_2), 270, 1) << "a new press starts where it comes down";
  // Wound() counts the opposite way to the angle: wound by 270 is the angle -270, which is the
  // same as 90.
  EXPECT_TRUE(dial.IsAt(90, 2) && dial.IsAt(-270, 2) && !dial.IsAt(270, 2));
  EXPECT_NEAR(follow(HelpType::Circle), 630, 1);
  // Two full turns back from 630 would end at -90; "least" stops the dial at 0.
  EXPECT_EQ(follow(HelpType::Circle, 720), 0) << "its stop";
  EXPECT_TRUE(dial.IsAt(0, 0.1f));
}

TEST_F(LockTest, EveryGestureShowsItsStrokes) {
  std::string rows;
  // Each type gets its own step, its number plus 200, so that finishing one hint leaves the others
  // open.
  for (int type = 7; type <= 38; ++type) rows += Hint(type, type + 200, type, R"("Obj": "dial")");
  StartWith(R"({"id": "stop", "at": [0, -200]},
      {"name": "dial", "size": 120, "dial": {"mark": "stop"}, "lock": {"code": [1, 0, 1, 0], "keys": ["a", "b"]},
       "children": [{"id": "a", "at": [-50, 0]}, {"id": "b", "at": [50, 0]}]})",
            rows + Hint(39, 1, 11, R"("Obj": "button")"));
  for (int type = 7; type <= 38; ++type) {
    ASSERT_TRUE(hints().Help()) << type;
    const Node& shown = *hints().m_HelpItem->node.Find("Press");
    for (const Stroke& stroke : hints().m_HelpItem->Gesture()) {
      // The ring is active while the shown finger presses. The loops wait for it to appear and to
      // vanish, which are the moments to compare with the start and the end of the stroke. Their
      // limits keep a gesture that does not move from hanging the test.
      for (int i = 0; i < 50 && !shown.Find("ring")->IsActive(); ++i) Loop::Frame(0.04f);
      EXPECT_LT(Distance(Vec2(shown.Position()), stroke.way.front()), 1.5f) << type;
      for (int i = 0; i < 100 && shown.Find("ring")->IsActive(); ++i) Loop::Frame(0.04f);
      EXPECT_LT(Distance(Vec2(shown.Position()), stroke.way.back()), 1.5f) << type;
    }
    hints().DoStep(type + 200);
  }
  // The remaining hint asks for a code gesture on the button, which has no lock, so it is refused
  // with an error.
  EXPECT_FALSE(hints().Help());
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("lacks the lock")));
}
