/*
 * Plays small made-up levels in the running game with a simulated finger and checks what the game,
 * its hints and its progress make of them. The fixture supplies prefabs and table rows as text,
 * and a test that needs other rows must give them before Start(), which reads the tables and
 * builds the level. A touch then travels from the finger through the input to a step of TestLevel,
 * whose handlers write short notes. Notes() hands these over and empties the list, so an
 * expectation covers just the touches since the last call. InitAction() followed by Play() puts a
 * new level in place within one test.
 */
#include "levelkit/hints/help_item.h"
#include "levelkit/locks/panel.h"
#include "levelkit/people/people.h"
#include "tests/levelkit/level_stage.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
/// A level with one of each.
class TestLevel : public ActionModel {
 public:
  // The numbers run on from 1, so Lock is 2, Use is 4 and Pull is 7. The "Step" values in the Help
  // rows and calls such as isDoStep(4) rely on this order; a step put in between would shift them.
  STEPS(Push = 1, Lock, Take, Use, Slide, Pump, Pull)
  TestLevel() {
    On(Step::Push, [this] { Note("push"); });
    // MayFail keeps a mere touch from counting as success: OpenLock has to call Done() before the
    // step is taken as done, and a hint for it stays up until then.
    On(Step::Lock, &TestLevel::OpenLock, MayFail);
    On(Step::Take, &TestLevel::GetItem);
    On(Step::Use, &TestLevel::UseTool, MayFail);
    On(Step::Slide, [this] { Note("slide"); });
    On(Step::Pump, [this] { Note("pump"); });
    // Notes the direction of the swipe instead of a fixed word, so that one step can serve several
    // things and still show which way they went.
    On(Step::Pull, [this] { Note(NameOf(m_InputType)); });
  }
  // Zero leaves the choice of the next hint to the order of the rows; the Id of a row asks for
  // that row.
  int HelpIndex() override { return chosen; }
  // The answer ignores which hint is asked about. One flag is enough because just one row in these
  // tests names an earlier hint whose state is decided here.
  bool IsPreHelpFinish(int) override { return isLockOpen; }

  Ref<Node> target = Scene("target");
  std::vector<std::string> notes;
  bool isLockOpen = false, hasKey = false;
  float workingTime = 0;
  int chosen = 0;

 private:
  void Note(const std::string& what) { notes.push_back(what); }
  // Without the key it returns before Done(), so the step stays open and can be tried again.
  void OpenLock() {
    if (!hasKey) return;
    isLockOpen = true;
    Done();
  }
  // A drop beside the target returns before anything is noted. Work() comes before the note but
  // does not hold it up: with a working time of 1 the note is there as soon as the finger lifts.
  void UseTool() {
    if (!DropOn(target)) return;
    if (workingTime > 0) Work("", workingTime);
    Note("use");
  }
};
COMPONENT(TestLevel);

/// Hears whether the hint button asks for attention.
class Bulb : public Component {
 public:
  // Keeps the signals in order instead of the latest state, so that a test can also see one signal
  // too many.
  void Hear(const Payload& isLit) { lit.push_back(isLit.As<bool>()); }
  std::vector<bool> lit;
};

class LevelTest : public LevelStage {
 protected:
  LevelTest() {
    // Neighbours in a row lie at least 150 apart and are 100 wide, so a touch with a small offset
    // still meets the thing it is meant for. The DragRect of the slider is x, y, width and height:
    // with a width of 0 it moves on the line x = 300, from y = 350 to 450.
    Give("Action/One", R"({"TestLevel": {"target": "target"}, "children": [
        {"name": "button", "size": 100, "at": [-300, 400], "picture": {}, "click": "Push"},
        {"name": "lock", "size": 100, "at": [-100, 400], "picture": {}, "click": "Lock"},
        {"name": "tool", "size": 100, "at": [100, 400], "picture": {}, "click": {"step": "Take", "itemId": 1001}},
        {"name": "slider", "size": 100, "at": [300, 400], "picture": {},
         "drag": {"step": "Slide", "DragRect": [300, 350, 0, 100]}},
        {"name": "pump", "size": 100, "at": [300, 0], "picture": {}, "press": {"step": "Pump", "pressNeedTime": 0.5}},
        {"name": "lever", "size": 100, "at": [-300, 0], "swipe": {"step": "Pull", "ways": ["Down"], "tap": "ToThere"}},
        {"name": "marks", "size": 100, "at": [-150, 0], "swipe": {"step": "Pull", "ways": ["Left", "Right"], "tap": "ToThere"}},
        {"name": "pages", "size": 100, "at": [0, 0], "swipe": {"step": "Pull", "ways": ["Left", "Right"], "tap": "FromThere"}},
        {"name": "cloth", "size": 100, "at": [150, 0], "swipe": {"step": "Pull", "ways": ["Left", "Right"]}},
        {"id": "panel", "active": false, "panel": null, "at": [0, -400], "children": [
          {"name": "key", "size": 100, "picture": {}, "click": "Push"}]},
        {"id": "target", "size": 100, "at": [0, -200], "picture": {}}]})");
    Give("Action/Tool", R"({"size": 60, "picture": {}, "drag": "Use"})");
    // Two people make the level: the second kill wins it, the first does not.
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 2})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    // Both items use the same prefab and differ in "repeat" alone, which decides whether a tool is
    // used up or comes back to the bar.
    GiveSheet("Item", R"(
      {"itemId": 1001, "pic": "Kit/tools/saw", "item": "Action/Tool"}
      {"itemId": 1002, "pic": "Kit/tools/saw", "item": "Action/Tool", "repeat": 1})");
  }
  // Asks the game on each call because InitAction() puts another level in place, which would leave
  // a stored reference behind. A level without a TestLevel ends in std::bad_cast.
  TestLevel& test() { return dynamic_cast<TestLevel&>(level()); }
  /// A tool in the item bar.
  Ref<Item> Slot(int itemId) {
    // The slot hangs in the user interface and not in the level, so Screen() cannot find it and
    // tests convert its position themselves. At y = -800 it lies well below the things of the
    // level. A second slot starts on the same spot and has to be moved aside.
    const Ref<Item> slot = Build("UI/Item", hub.m_UIMgr->m_Normal)->Get<Item>();
    slot->node.SetLocalPosition({0, -800});
    slot->Init(TableMgr::Instance().GetItem(itemId));
    level().AddItem(slot);
    return slot;
  }
  std::vector<std::string> Notes() { return std::exchange(test().notes, {}); }
};
}  // namespace

TEST_F(LevelTest, TouchesAreSteps) {
  Start();
  finger.Tap(Screen("button"));
  EXPECT_THAT(Notes(), ElementsAre("push"));

  const Vec2 slider = Screen("slider");
  finger.Drag(slider, slider + Vec2{200, 30}, 0.3f);
  EXPECT_THAT(Notes(), ElementsAre("slide"));
  // The finger went 200 to the side and 30 up, but the rectangle has no width, so only the height
  // changes: 400 + 30 = 430.
  EXPECT_NEAR(levels().m_Action->Find("slider")->LocalPosition().y, 430, 0.1f);
  finger.Drag(Screen("slider"), Screen("slider") + Vec2{0, 500}, 0.3f);
  // 430 + 500 would be 930; the upper edge of the rectangle holds it at 350 + 100 = 450.
  EXPECT_EQ(levels().m_Action->Find("slider")->LocalPosition(), Vec3(300, 450));
  // Drops the note of the second drag, which would otherwise turn up in the check of the pump.
  Notes();

  finger.Hold(Screen("pump"), 0.4f);
  EXPECT_THAT(Notes(), ElementsAre());
  // The hold lasts three times the needed 0.5 seconds and still makes one step, not three.
  finger.Hold(Screen("pump"), 1.5f);
  EXPECT_THAT(Notes(), ElementsAre("pump"));
}

TEST_F(LevelTest, ATapIsTheSwipeThatAThingAsksFor) {
  // "from" is where the finger comes down, measured from the middle of the thing, and "way" is how
  // far it then moves; an empty way is a tap. The cases enclose the border between the two: 18
  // units still count as a tap, 25 as a swipe. For a tap the larger offset decides, so {30, 10}
  // lies to the right. "ToThere" swipes towards the tapped side and "FromThere" away from it.
  struct {
    const char *what, *thing;
    Vec2 from, way;
    std::vector<std::string> pulls;
  } const touches[] = {
      {"a lever goes its only way", "lever", {0, 30}, {}, {"Down"}},
      {"also when the finger trembles", "lever", {}, {0, 18}, {"Down"}},
      {"but not by a pull the other way", "lever", {}, {0, 60}, {}},
      {"a mark points to its side", "marks", {30, 10}, {}, {"Right"}},
      {"a page is drawn in from its side", "pages", {30, 10}, {}, {"Left"}},
      {"a trembling finger does not swipe it", "marks", {30, 0}, {-18, 0}, {"Right"}},
      {"a short flick does", "marks", {30, 0}, {-25, 0}, {"Left"}},
      {"a cloth wants to be pulled", "cloth", {30, 0}, {}, {}},
  };
  Start();
  for (const auto& touch : touches) {
    const Vec2 at = Screen(touch.thing) + touch.from;
    finger.Drag(at, at + touch.way, 0.4f);
    EXPECT_EQ(Notes(), touch.pulls) << touch.what;
  }
}

TEST_F(LevelTest, ATapOnWhatAHintSwipesGoesItsWay) {
  GiveSheet(
      "Help",
      R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 7, "Type": 5, "Obj": "marks", "Distance": 50})");
  Start();
  ASSERT_TRUE(hints().Help());
  // This tap is on the right half, which without a hint would be a swipe to the right. The note
  // "Left" therefore shows that the hint sets the direction.
  finger.Tap(Screen("marks") + Vec2{30, 0});
  EXPECT_THAT(Notes(), ElementsAre("Left"));
  EXPECT_FALSE(hints().isHelping);
}

TEST_F(LevelTest, ToolsAreUsedOnTheirTargetOnly) {
  Start();
  const Ref<Item> slot = Slot(1001);
  const Vec2 bar = Canvas::WorldToScreen(slot->node.Position()), target = Screen("target");

  // 200 above the target is well outside its 100 units, so the tool has to return: its slot shows
  // again, nothing is left hanging under the finger, and step 4, Use, does not count as done.
  finger.Drag(bar, target + Vec2{0, 200}, 0.3f);
  EXPECT_THAT(Notes(), ElementsAre());
  EXPECT_TRUE(slot->node.IsShown());
  EXPECT_EQ(hub.m_UIMgr->m_Item->ChildCount(), 0);
  EXPECT_FALSE(hints().isDoStep(4));

  // Starts from the same place as the failed try, which works only if the tool is really back in
  // its slot. This time it is used up, as item 1001 has no "repeat".
  finger.Drag(bar, target, 0.3f);
  EXPECT_THAT(Notes(), ElementsAre("use"));
  EXPECT_TRUE(hints().isDoStep(4));
  EXPECT_FALSE(slot->node.IsShown());
  EXPECT_EQ(hub.m_UIMgr->m_Item->ChildCount(), 0);
}

TEST_F(LevelTest, ALastingToolGoesBackIntoItsOwnSlot) {
  Start();
  // Can be set only after Start(), because the field belongs to the level that is built there.
  test().workingTime = 1;
  const Ref<Item> saw = Slot(1002), other = Slot(1001);
  other->node.SetLocalPosition({300, -800});
  finger.Drag(Canvas::WorldToScreen(saw->node.Position()), Screen("target"), 0.3f);
  EXPECT_THAT(Notes(), ElementsAre("use"));
  const Vec2 bar = Canvas::WorldToScreen(other->node.Position());
  // Takes up the second tool while the saw is still at work, so that two slots are empty when the
  // saw returns. After 0.8 seconds its one second of work is not over; after 1.1 it is, and it
  // must fill its own slot while the other stays empty in the finger's hand.
  finger.Down(bar);
  finger.MoveTo(bar + Vec2{0, 100});
  Pass(0.8f);
  EXPECT_FALSE(saw->node.IsShown());
  Pass(0.3f);
  EXPECT_TRUE(saw->node.IsShown());
  EXPECT_FALSE(other->node.IsShown());
}

TEST_F(LevelTest, HintsLeadThroughTheLevel) {
  // The lowest ImportLevel goes first, so the lock (1) comes before the button (2) although its Id
  // is higher. Row 1003 has no step, 1004 and 1005 stand at 1000 and are not offered by
  // themselves, and 1006 belongs to another level.
  GiveSheet("Help", R"(
    {"Id": 1001, "ActionLevel": 1, "ImportLevel": 2, "Step": 1, "Type": 1, "Obj": "button"}
    {"Id": 1002, "ActionLevel": 1, "ImportLevel": 1, "Step": 2, "Type": 1, "Obj": "lock"}
    {"Id": 1003, "ActionLevel": 1, "ImportLevel": 50}
    {"Id": 1004, "ActionLevel": 1, "ImportLevel": 1000, "NeedPre": [0, 1002], "Step": 6, "Type": 7, "Obj": "pump"}
    {"Id": 1005, "ActionLevel": 1, "ImportLevel": 1000, "Step": 6, "Type": 1, "Obj": "nothing"}
    {"Id": 1006, "ActionLevel": 2, "ImportLevel": 1, "Step": 6, "Type": 1, "Obj": "button"})");
  Start();
  // The result is the step of the hint, here 2 for Lock, not the Id of its row; 0 means that none
  // is left.
  EXPECT_EQ(hints().GetNextHelp(), 2);
  ASSERT_TRUE(hints().Help());
  // A second call is refused while a hint is running.
  EXPECT_FALSE(hints().Help());
  EXPECT_EQ(hints().helpStep, 2);
  EXPECT_LT(Distance(hints().m_HelpItem->node.Position(), levels().m_Action->Find("lock")->Position()),
            0.01f);

  hints().DoStep(9);  // some other step that the level lets through
  EXPECT_FALSE(hints().isHelping);
  Pass(0.1f);
  EXPECT_EQ(hints().tdHelp->Id, 1002);
  EXPECT_TRUE(hints().isHelping) << "what was paid for goes on";

  finger.Tap(Screen("button"));  // only the hinted step is taken
  finger.Tap(Screen("lock"));    // and it stays until it has worked
  EXPECT_THAT(Notes(), ElementsAre());
  EXPECT_TRUE(hints().isHelping);
  test().hasKey = true;
  finger.Tap(Screen("lock"));
  EXPECT_FALSE(hints().isHelping);
  EXPECT_FALSE(levels().m_Action->Find("Help"));

  finger.Tap(Screen("button"));  // done without its hint
  EXPECT_EQ(hints().GetNextHelp(), 0);
  EXPECT_FALSE(hints().Help());
  // Asks for row 1004, but its "NeedPre" names 1002 and IsPreHelpFinish() says no. The earlier
  // hint is therefore shown again, although its step has been done once, and 1004 follows only
  // when the lock is reported open.
  test().chosen = 1004;
  test().isLockOpen = false;
  ASSERT_TRUE(hints().Help());
  EXPECT_EQ(hints().tdHelp->Id, 1002);
  hints().DoStep(2);
  test().isLockOpen = true;
  ASSERT_TRUE(hints().Help());
  EXPECT_EQ(hints().tdHelp->Id, 1004);

  game.Restart();  // ends the hint
  EXPECT_FALSE(hints().isHelping);
  // The restart also forgets the steps that were done, so the lock is first in line again.
  EXPECT_EQ(hints().GetNextHelp(), 2);
}

TEST_F(LevelTest, HintsThatCannotBeShownAreRefused) {
  GiveSheet("Help",
            R"({"Id": 1001, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "nothing"})");
  Start();
  EXPECT_FALSE(hints().Help());
  EXPECT_FALSE(hints().isHelping);
  // TakeErrors() hands over the one error about the thing that is not there, as the refusal is
  // expected to be logged.
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("\"nothing\"")));
  Loop::Frame(0.01f);
  EXPECT_FALSE(levels().m_Action->Find("Help"));
  level().Failed();
  EXPECT_FALSE(hints().Help());  // and it does not look for the thing any more
}

TEST_F(LevelTest, NoHintIsGivenWhileTheEndIsDecided) {
  GiveSheet("Help",
            R"({"Id": 1001, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "button"})");
  Start();
  // Asks for a hint and ends it straight away with DoStep(0). Otherwise the hint would still be
  // running at the next question and be the reason for a refusal.
  const auto isHintGiven = [this] {
    const bool isGiven = hints().Help();
    hints().DoStep(0);
    return isGiven;
  };
  const Ref<People> runner = Build("Game/People", level().node)->Get<People>();
  runner->Flee(test().target, 1, 10, {});
  EXPECT_TRUE(isHintGiven());  // this flight loses nothing
  runner->EndFlight();
  // A flight with nothing but a target can lose the level, so hints are held back until the runner
  // is out of the way.
  runner->Flee(test().target);
  EXPECT_FALSE(isHintGiven());
  runner->Die();
  EXPECT_TRUE(isHintGiven());

  // A failure that is merely scheduled already holds hints back, and cancelling it gives them free
  // again.
  level().After(1, &TestLevel::Failed);
  EXPECT_FALSE(isHintGiven());
  level().Cancel(&TestLevel::Failed);
  EXPECT_TRUE(isHintGiven());

  // After Decide() the end is settled though the state has not changed yet; here a restart brings
  // the hints back.
  level().Decide();
  EXPECT_FALSE(isHintGiven());
  game.Restart();
  EXPECT_TRUE(isHintGiven());
}

TEST_F(LevelTest, TheFirstEndCounts) {
  Start();
  level().SetKillNum(1);
  EXPECT_TRUE(game.IsGaming());
  // The second of two kills wins. The third kill and the failure come after the end and must not
  // change the result.
  level().SetKillNum(2);
  level().SetKillNum(3);
  level().Failed();
  EXPECT_EQ(game.GetGameState(), GameState::Win);
  EXPECT_TRUE(hub.m_GameDataMgr->isActionSucess(1));
  finger.Tap(Screen("button"));
  EXPECT_THAT(Notes(), ElementsAre());

  // Builds the level anew and tries the opposite order, with the failure first and the winning
  // kill too late.
  levels().InitAction();
  Play();
  level().Failed();
  level().SetKillNum(2);
  EXPECT_EQ(game.GetGameState(), GameState::Faild);
}

TEST_F(LevelTest, ATouchThatIsCutShortLeavesNothing) {
  Start();
  finger.Down(Screen("slider"));
  finger.MoveTo(Screen("slider") + Vec2{0, 40});
  EXPECT_TRUE(hub.m_InputMgr->isDraging);
  // Ends the level in the middle of the drag, so the finger lifts when the game no longer plays.
  // The next level must not begin with a drag still marked as running.
  level().Failed();
  finger.Up();
  levels().InitAction();
  Play();
  EXPECT_FALSE(hub.m_InputMgr->isDraging);

  // A second finger ends a drag for both.
  const Vec2 at = Screen("slider");
  finger.Down(at);
  finger.MoveTo(at + Vec2{0, 20});
  Finger second(1 / 60.0f, 2);
  // The touch of the second finger completes the slide. What the first one does afterwards adds no
  // note, so there is one "slide" and not two.
  second.Tap(at + Vec2{300, 0});
  finger.MoveTo(at + Vec2{0, 40});
  finger.Up();
  EXPECT_THAT(Notes(), ElementsAre("slide"));

  // A swipe ends the level in the frame in which its trail would begin.
  hub.m_EventMgr->AddEvent(EventName::Up, {&level(), &ActionBase::Failed});
  // With a duration of 0 the swipe and its end fall together; the level fails on the lift, and no
  // trail may be left under "pos".
  finger.Drag({10, 10}, {10, 60}, 0);
  EXPECT_FALSE(game.IsGaming());
  EXPECT_TRUE(hub.m_UIMgr->pos->Children().empty());
}

TEST_F(LevelTest, WinningOpensTheNextPosition) {
  // Positions and levels are different numbers: positions 1 and 3 both play level 1, and position
  // 2 plays level 5. Progress is counted in positions.
  GiveSheet("ActionSort", R"(
    {"ID": 1, "ActionLevel": 1}
    {"ID": 2, "ActionLevel": 5}
    {"ID": 3, "ActionLevel": 1})");
  GiveSheet("ActionSpecial", R"({"ID": 1001, "preActionLevel": 2, "ActionLevel": 1})");
  GiveSheet("Action", R"(
    {"ActionLevel": 1, "Prefab": "One", "People": 2}
    {"ActionLevel": 5, "Prefab": "Five", "People": 2})");
  // "Five" exists in the variant folder alone, so the level can load only if the game looks there.
  Give("ActionTestB/Five", R"({"TestLevel": {"target": "five"}, "id": "five"})");
  const auto select = [this](int position) {
    hub.m_GameDataMgr->m_ActionLevel = position;
    levels().InitAction();
  };
  const auto stored = [](const char* key) { return Store::GetInt(key); };

  Start();
  EXPECT_EQ(levels().m_Action->Name(), "One");
  EXPECT_EQ(stored("ActionLock_1"), 1);
  levels().OpenNextAction();
  EXPECT_EQ(levels().MaxLevel, 2);
  // Both flags are 1, hence the sum of 2: winning marks position 1 as played and unlocks position
  // 2.
  EXPECT_EQ(stored("ActionPlayed1") + stored("ActionLock_2"), 2);
  levels().OpenNextAction();  // a replay
  EXPECT_EQ(stored("MaxLevel"), 2);

  select(2);
  EXPECT_EQ(levels().m_Action->Name(), "five") << "some levels are built as their variants";
  select(1001);
  levels().OpenNextAction();
  EXPECT_EQ(levels().MaxLevel, 2) << "a challenge opens nothing";

  // The next position opens at the start if the last one was won and the game ended before it could.
  Store::SetInt("ActionPlayed2", 1);
  levels().Init();
  EXPECT_EQ(levels().MaxLevel, 3);
  levels().OpenNextAction();
  EXPECT_EQ(levels().MaxLevel, 3) << "there is no fourth";

  // A play order that has become shorter.
  Store::SetInt("MaxLevel", 80);
  levels().Init();
  // The saved 80 exceeds the three positions there are. The value in use is cut to 3, while the
  // saved one is left as it was.
  EXPECT_EQ(levels().MaxLevel, 3);
  EXPECT_EQ(stored("MaxLevel"), 80);
  EXPECT_EQ(hub.m_GameDataMgr->m_ActionLevel, 3);

  select(7);
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("position 7")));
  EXPECT_EQ(levels().m_Action->Name(), "One") << "the old level stays";
}

TEST_F(LevelTest, PanelsMakeRoomForHints) {
  // The key lies inside the panel and the lock outside it, so the two hints call for opposite
  // behaviour: stay open for the first, close for the second.
  GiveSheet("Help", R"(
    {"Id": 1001, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "key"}
    {"Id": 1002, "ActionLevel": 1, "ImportLevel": 2, "Step": 2, "Type": 1, "Obj": "lock"})");
  Start();
  const Ref<Panel> panel = levels().m_Action->Find("panel")->Get<Panel>();
  panel->Open();
  Pass(0.4f);
  ASSERT_TRUE(panel->IsOpen());

  ASSERT_TRUE(hints().Help());  // a step inside it
  finger.Tap(Screen("lock"));
  EXPECT_TRUE(panel->IsOpen());
  finger.Tap(Screen("key"));
  EXPECT_THAT(Notes(), ElementsAre("push"));
  ASSERT_TRUE(hints().Help());  // one outside
  finger.Tap(Screen("key"));
  EXPECT_FALSE(panel->IsOpen());

  // Opens it again before the closing has run out. The end of the closing must then not hide a
  // panel that is open once more.
  panel->Open();  // while it closes
  Pass(0.4f);
  EXPECT_TRUE(panel->IsOpen());
  EXPECT_TRUE(panel->node.IsShown());
  panel->Close();
  Pass(0.4f);
  EXPECT_FALSE(panel->node.IsShown());
}

TEST_F(LevelTest, BonesAreTakenOnce) {
  GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1, "SkeletonState": 1})");
  Give("Action/One", R"({"TestLevel": {"target": "bone1", "listSkeleton": ["bone1", "bone2"]}, "children": [
      {"id": "bone1", "size": 100, "click": 101}, {"id": "bone2", "at": [200, 0], "size": 100, "click": 102}]})");
  Start();
  finger.Tap(Screen("bone2"));
  EXPECT_EQ(hub.m_GameDataMgr->m_SkeletonNum, 1);
  // The level is built again, yet the bone that was taken stays away while the other one is still
  // there to find.
  game.Restart();
  EXPECT_TRUE(levels().m_Action->Find("bone1")->IsActive());
  EXPECT_FALSE(levels().m_Action->Find("bone2")->IsActive());
}

TEST_F(LevelTest, WhoeverIsCarriedOffLastLeadsOn) {
  class Nothing : public ViewBase {
    void Init() override { m_UI = Node::Create("view", Hub().m_UIMgr->m_Normal); }
  };
  GiveSheet("ActionSpecial", R"({"ID": 1001, "preActionLevel": 1, "ActionLevel": 1})");
  Start();
  // The first round has one person carried off and one not, the second has nobody carried off.
  // Creating the carried one first shows that it is not enough to look at the last person.
  for (const bool hasSurvivor : {true, false}) {
    hub.m_GameDataMgr->m_ActionLevel = 1001;
    levels().InitAction();
    Play();
    // An empty view stands in for the screen of the game; its disappearance tells when the game
    // has moved on.
    hub.m_UIMgr->Show(ViewName::GamePlay, std::make_shared<Nothing>());
    for (const bool isCarried : {hasSurvivor, false}) {
      const Ref<People> people = Build("Game/People", levels().m_Action)->Get<People>();
      people->isTakeOff = isCarried;
    }
    Pass(0.6f);
    level().SetKillNum(2);
    Pass(2);
    // Two seconds after the win the screen is still there if somebody is being carried off, and
    // already gone if not. Ten seconds later it is gone in both cases.
    EXPECT_EQ(bool(hub.m_UIMgr->GetView(ViewName::GamePlay)), hasSurvivor);
    Pass(10);
    EXPECT_FALSE(hub.m_UIMgr->GetView(ViewName::GamePlay));
  }
}

TEST_F(LevelTest, TapsInVainBringTheHintButtonToMind) {
  // Both positions play the same level, so a difference between them can come only from the
  // position.
  GiveSheet("ActionSort", R"(
    {"ID": 1, "ActionLevel": 1}
    {"ID": 4, "ActionLevel": 1})");
  GiveSheet("Help",
            R"({"Id": 1001, "ActionLevel": 1, "ImportLevel": 1, "Step": 9, "Type": 1, "Obj": "button"})");
  Start();
  const Ref<Bulb> bulb = Node::Create("bulb", root)->Add<Bulb>();
  hub.m_EventMgr->AddEvent(EventName::HelpNotice, {bulb.Get(), &Bulb::Hear});
  const int limit = TableMgr::Instance().GetDefault(10015)->intValue;
  for (const int position : {1, 4}) {
    hub.m_GameDataMgr->m_ActionLevel = position;
    levels().InitAction();
    // One tap more than the limit, in a corner where nothing lies.
    for (int taps = 0; taps <= limit; ++taps) finger.Tap({10, 10});
    EXPECT_THAT(std::exchange(bulb->lit, {}), testing::SizeIs(position == 4 ? 1 : 0));
  }
  finger.Tap(Screen("button"));
  finger.Tap(Screen("button"));  // nothing new
  EXPECT_THAT(std::exchange(bulb->lit, {}), ElementsAre(true, false));

  for (int taps = 0; taps < limit; ++taps) finger.Tap({10, 10});
  level().Decide();
  finger.Tap({10, 10});
  EXPECT_THAT(bulb->lit, ElementsAre(true, false)) << "there is no hint any more";
}

TEST_F(LevelTest, OnlyANewPlayCounts) {
  Start();
  Pass(1);
  game.Restart();
  Pass(1);
  EXPECT_EQ(hub.m_GameDataMgr->m_GameTimes, 1);
  // The two seconds from before and after the restart add up and count as one play. Play() starts
  // the clock at zero and adds a play.
  EXPECT_NEAR(game.duration, 2, 0.1f);
  Play();
  EXPECT_EQ(hub.m_GameDataMgr->m_GameTimes, 2);
  EXPECT_LT(game.duration, 0.1f);
}
