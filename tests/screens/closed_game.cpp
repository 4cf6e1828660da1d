/*
 * Closes and restarts the game at awkward moments and checks that it comes back at the right
 * screen with nothing lost or paid twice. Launch stands for the restart: what survives it has to
 * come from the store. The fixture writes a saved position first, launches, and plays on through
 * the screens; AfterRestart launches again and names the front screen. Wealth adds coins and hint
 * points, so a reward of either kind shows.
 */
#include "core/task_data_mgr.h"
#include "levelkit/game/action_base.h"
#include "tests/screens/game_player.h"

namespace {
using namespace Running;
using enum ViewName;

/// A player who closes the game at the worst moments.
class ClosedGame : public Stage {
 protected:
  /// Who has come to that position, and has seen the lessons.
  void Start(int position) {
    // These have to be in the store before Launch, since the game takes its saved state from
    // there.
    Store::SetInt("MaxLevel", position);
    Store::SetInt(Join("GuideAction", position), 0);
    Store::SetInt("HellGuide", 1);
    player.Launch();
  }
  void Begin(int position) {
    Start(position);
    player.GoHome();
    player.Push(Main, "btn_Begin");
    player.SettleIn();
  }
  void BeginChallenge() {
    constexpr int before = 20;
    Store::SetInt(Join("ActionComplate", before), 1);
    Start(before + 1);
    player.Choose(ActionMgr::firstChallenge);
    player.SettleIn();
  }
  void Skip() {
    player.Push(GamePlay, "btn_Skip");
    // The qualifier is needed: inside the class, the plain name Skip means this method and not the
    // screen.
    player.Push(ViewName::Skip, "btn_Skip");
  }
  ViewName AfterRestart() {
    player.Launch();
    return ShownScreens().front();
  }
  void AwaitOffer() {
    player.WaitUntil([] { return Screens().IsShown(SkinReward); }, "the bar to end in an outfit");
  }
  static std::string Outfit() {
    return Screens().GetView(SkinReward)->m_UI->Find("Death")->GetBelow<Skeleton>()->RigPath();
  }
  static float Wealth() { return Owned().m_Coin + static_cast<float>(Owned().KeyNum); }

  GamePlayer player;
};
}  // namespace

TEST_F(ClosedGame, AWinIsKeptAtEveryStepOfItsEnd) {
  Begin(3);
  // Three bones are enough to open the chest room. Opening a chest uses one, and with 2 left the
  // next restart passes on to the win screen.
  Owned().m_SkeletonNum = 3;
  Level().Sucess();
  EXPECT_EQ(AfterRestart(), ActionGot) << "from the closing scene";
  EXPECT_EQ(AfterRestart(), BoxReward) << "from the new ending";
  const float poor = Wealth();
  player.Push(BoxReward, "BoxRewardItem");
  const float wealth = Wealth();
  EXPECT_GT(wealth, poor);
  EXPECT_EQ(AfterRestart(), Win) << "from the chests, with a bone too few to come back";
  EXPECT_EQ(Owned().m_SkeletonNum, 2);
  const float step = TableMgr::Instance().GetDefault(10001)->floatValue;
  // The win adds one step to the bar. The same value is checked again after two more restarts,
  // which would show 2 or 3 steps if reopening the screen counted as a win.
  EXPECT_EQ(Owned().m_SkinProgress, step);

  EXPECT_EQ(AfterRestart(), Win) << "while the bar grows";
  player.Push(Win, "Btn_Get21");
  player.Wait(2);
  // Turning a card pays nothing yet, so wealth is unchanged and the card can be chosen again.
  EXPECT_EQ(AfterRestart(), Win) << "with a card turned but not taken";
  EXPECT_EQ(Owned().m_SkinProgress, step);
  EXPECT_EQ(Wealth(), wealth);
  player.Push(Win, "Btn_Get21");
  player.Push(Win, "Btn_RealGetReward");
  player.Wait(0.5f);
  const float rich = Wealth();
  EXPECT_GT(rich, wealth);

  EXPECT_EQ(AfterRestart(), Main) << "there is nothing left to come back to";
  EXPECT_EQ(Wealth(), rich);
  EXPECT_EQ(Game().m_ActionMgr->MaxLevel, 4);
  EXPECT_TRUE(Owned().IsActionComplate(3));
}

TEST_F(ClosedGame, AnOutfitIsOfferedUntilThePlayerHasAnswered) {
  Store::SetFloat("skinProgress", 0.9f);
  Begin(4);
  Level().Sucess();
  // Restarts at once after the win, before the bar has filled, so the offer has to come from the
  // restored win screen.
  player.Launch();
  AwaitOffer();
  const std::string outfit = Outfit();
  player.Launch();
  AwaitOffer();
  // The unanswered offer must not move on to the next outfit. Skipping it is an answer, and the
  // bar then starts again from 0.
  EXPECT_EQ(Outfit(), outfit);
  player.Push(SkinReward, "Btn_Skip");

  EXPECT_EQ(AfterRestart(), Win);
  player.Push(Win, "Btn_Get11");
  player.Push(Win, "Btn_RealGetReward");
  player.Leave(Win, "Btn_Skip");
  EXPECT_EQ(Owned().m_SkinProgress, 0);
  EXPECT_EQ(Owned().NextSkinOffer(), 2);
  EXPECT_TRUE(Screens().IsShown(GamePlay));
  EXPECT_EQ(Owned().m_ActionLevel, 5);
}

TEST_F(ClosedGame, ASkipIsPaidOnce) {
  for (const bool isLost : {false, true}) {
    Store::DeleteAll();
    Begin(4);
    const int price = TableMgr::Instance().SkipCost();
    // One point more than the price: 1 left after the restart shows that the skip was charged, and
    // charged once.
    Owned().KeyNum = price + 1;
    if (isLost) {
      Level().Failed();
      player.Push(Failed, "btn_Skip");
    } else {
      Skip();
    }
    EXPECT_EQ(AfterRestart(), Win) << isLost;
    EXPECT_EQ(Owned().KeyNum, 1);
    player.Push(Win, "Btn_Get11");
    player.Push(Win, "Btn_RealGetReward");
    player.Leave(Win, "Btn_Skip");
    EXPECT_EQ(Owned().m_ActionLevel, 5);
  }
}

TEST_F(ClosedGame, APaidHintIsOwedUntilItHasBeenFollowed) {
  Begin(4);
  Owned().KeyNum = TableMgr::Instance().HintCost();
  // The first round spends the last points. In the second there are none left, so help can only
  // come from the hint still owed.
  for (const bool isFirst : {true, false}) {
    player.Push(GamePlay, "Btn_Notice");
    EXPECT_TRUE(Hints().isHelping) << isFirst;
    EXPECT_EQ(Owned().KeyNum, 0);
    player.Launch();
    player.GoHome();
    player.Push(Main, "btn_Begin");
    player.SettleIn();
  }
}

TEST_F(ClosedGame, AChallengeCountsOnce) {
  for (const bool isSkipped : {false, true}) {
    // Both rounds need an empty store, or the second would find the challenge already done and
    // counted.
    Store::DeleteAll();
    BeginChallenge();
    Owned().KeyNum = 100;
    Owned().m_SkeletonNum = 3;
    if (isSkipped) {
      Skip();
    } else {
      Level().Sucess();
      player.Wait(1.7f);  // the carriers are at work
    }
    EXPECT_EQ(AfterRestart(), BoxReward) << isSkipped;
    EXPECT_EQ(Hub().m_TaskDataMgr->m_ChallengeAction, 1) << isSkipped;
    // Without bones the chest room has nothing to open for, and the restart goes on to the win
    // screen.
    Owned().m_SkeletonNum = 0;
    EXPECT_EQ(AfterRestart(), Win) << isSkipped;
    player.Push(Win, "Btn_Get11");
    player.Push(Win, "Btn_RealGetReward");
    player.Leave(Win, "Btn_Skip");
    EXPECT_EQ(Hub().m_TaskDataMgr->m_ChallengeAction, 1);
    EXPECT_TRUE(Owned().IsActionComplate(ActionMgr::firstChallenge));
  }
}
