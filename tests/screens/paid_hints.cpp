/*
 * Follows a hint from its purchase until it is carried out, to see that it is charged once and
 * comes back after interruptions. A tiny level is built from JSON, and its class lets a test
 * choose the next hint or hold one back. The tables have to be in place before Start, so the
 * constructor gives the fixed ones and Begin adds the hints. KeyNum tells whether a tap on the
 * hint button was charged, and isHelping whether a hint is on show.
 */
#include "levelkit/people/people.h"
#include "screens/play/game_view.h"
#include "tests/screens/game_player.h"
#include "tests/screens/playing_stage.h"

namespace {
// A level without a course of its own: tests set isBusy to hold back the hint for Push, and chosen
// to decide which hint comes next. The using line makes inherited members public so that tests can
// report steps and add handlers from outside.
class WaitingLevel : public ActionModel {
 public:
  // The numbers go on from 1, so Use is 2 and Push is 3, which are the values of "Step" in the
  // Help rows below.
  STEPS(Take = 1, Use, Push)
  WaitingLevel() { On(Step::Take, &WaitingLevel::GetItem); }
  bool HoldsHint(int step) override { return step == Step::Push && isBusy; }
  int HelpIndex() override { return chosen; }
  bool isBusy = false;
  int chosen = 1;
  using ActionModel::Done, ActionModel::KeepTool, ActionModel::MayFail, ActionModel::On, ActionModel::PutBack;
};
COMPONENT(WaitingLevel);
using Step = WaitingLevel::Step;

class PaidHint : public PlayingStage {
 protected:
  PaidHint() {
    Give("Action/Waiting", R"({"WaitingLevel": {}, "children": [
        {"name": "saw", "at": [0, 400], "size": 100, "picture": {}, "click": {"step": "Take", "itemId": 1001}},
        {"name": "button", "at": [-300, 400], "size": 100, "picture": {}, "click": "Push"},
        {"name": "exit", "at": [900, 0]},
        {"name": "bone", "at": [-300, 0], "size": 100, "picture": {}, "click": 200},
        {"name": "target", "size": 100, "at": [0, -200], "picture": {}}]})");
    Give("Action/Saw", R"({"size": 60, "picture": {}, "drag": "Use"})");
    // Two people are needed to win, so the single death in OutlastsAFlightThatFails does not end
    // the level.
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "Waiting", "People": 2})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    GiveSheet("ActionSpecial", "");
    GiveSheet("Item", R"({"itemId": 1001, "pic": "Kit/tools/saw", "item": "Action/Saw"})");
  }
  void Begin(const char* help) {
    GiveSheet("Help", help);
    Start();
    Open<GameView>(ViewName::GamePlay);
    // The player can pay for exactly one hint. A second charge would find no keys and open the
    // Notice screen instead.
    player.KeyNum = price = TableMgr::Instance().HintCost();
  }
  // Looked up on each call, because a restart replaces the level. A level of another class would
  // make the cast throw.
  WaitingLevel& it() { return dynamic_cast<WaitingLevel&>(level()); }
  void TakeSaw() {
    finger.Tap(Screen("saw"));
    Pass(0.6f);
  }
  Vec2 Slot(int itemId) { return Canvas::WorldToScreen(level().GetItem(itemId)->Position()); }
  int price = 0;
};
constexpr const char* useSaw =
    R"({"Id": 2, "ActionLevel": 1, "ImportLevel": 2, "Step": 2, "Type": 2, "IsItem": 1, "ItemId": 1001, "DragToObj": "target"})";
constexpr const char* push =
    R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 3, "Type": 1, "Obj": "button"})";
}  // namespace

TEST_F(PaidHint, WaitsForItsToolAndOutlastsANewStart) {
  Begin(useSaw);
  it().On(
      Step::Use,
      [this] {
        // The saw is away for one second, and a hint to drag it cannot be shown in that time.
        const Ref<Node> saw = it().KeepTool();
        it().After(1, [saw] { WaitingLevel::PutBack(saw); });
      },
      WaitingLevel::MayFail);
  TakeSaw();
  Tap(ViewName::GamePlay, "Btn_Notice");
  ASSERT_TRUE(hints().isHelping);
  ASSERT_EQ(player.KeyNum, 0);
  finger.Drag(Slot(1001), Screen("target"), 0.2f);
  ASSERT_FALSE(hints().isHelping) << "the saw is at work elsewhere";
  Tap(ViewName::GamePlay, "Btn_Notice");
  EXPECT_FALSE(IsOpen(ViewName::Notice)) << "nobody pays for it twice";
  Tap(ViewName::GamePlay, "btn_Restart");
  TakeSaw();
  Tap(ViewName::GamePlay, "Btn_Notice");
  EXPECT_TRUE(hints().isHelping) << "it was never followed";
}

TEST_F(PaidHint, OutlastsAFlightThatFails) {
  Give("Action/Soul", R"({"Soul": {"spine": "spine", "soul_FX": "spine"}, "children": [{"id": "spine"}]})");
  Begin(push);
  const Ref<People> anna = Build("Game/People", levels().m_Action)->Get<People>();
  Pass(0.6f);
  Tap(ViewName::GamePlay, "Btn_Notice");
  ASSERT_TRUE(hints().isHelping);
  anna->Flee(it().node.Find("exit"), 0, 1);
  // Reports a step other than the Push that was paid for, so the hint may pause but is not used
  // up.
  it().Done(Step::Use);
  Pass(0.1f);
  anna->Die(AnimationType::Death);
  Pass(1);
  ASSERT_FALSE(level().isSucess);
  ASSERT_TRUE(hints().HasHint());
  EXPECT_TRUE(hints().isHelping) << "paid for, and still what comes next";
}

TEST_F(PaidHint, IsNotSoldAgainJustBeforeItComesBack) {
  Begin(push);
  // Enough for two hints: with keys for one, a wrong second charge could not happen and the test
  // would prove nothing.
  player.KeyNum = 2 * price;
  Tap(ViewName::GamePlay, "Btn_Notice");
  ASSERT_EQ(player.KeyNum, price);
  it().isBusy = true;
  it().Done(Step::Use);
  Pass(0.55f);
  it().isBusy = false;
  // This tap falls into the gap in which the hint is free to return but is not yet on show.
  Tap(ViewName::GamePlay, "Btn_Notice");
  Pass(0.3f);
  EXPECT_TRUE(hints().isHelping);
  EXPECT_EQ(player.KeyNum, price);
}

/// Some steps are never reported as the one that the hint was for.
TEST_F(PaidHint, IsOverOnceAnotherComesNext) {
  // Neither 0 nor Take (1) is the step of the first hint (3), so its end has to be noticed from
  // the other hint that comes next.
  for (const int reported : {0, int(Step::Take)}) {
    Begin(R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 50, "Step": 3, "Type": 1, "Obj": "button"}
             {"Id": 2, "ActionLevel": 1, "ImportLevel": 1000, "Step": 4, "Type": 1, "Obj": "saw"})");
    player.KeyNum = 2 * price;
    Tap(ViewName::GamePlay, "Btn_Notice");
    ASSERT_EQ(player.KeyNum, price);
    it().chosen = 2;
    it().Done(reported);
    Pass(0.6f);
    ASSERT_FALSE(hints().isHelping);
    Tap(ViewName::GamePlay, "Btn_Notice");
    EXPECT_TRUE(hints().isHelping);
    EXPECT_EQ(player.KeyNum, 0) << "after step " << reported;
    // Carries out the second hint, so that the next round does not start with one already paid
    // for.
    hints().DoStep(4);
  }
}
