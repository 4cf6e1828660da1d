#include "engine/system/store.h"
#include "levelkit/people.h"
#include "screens/failed_view.h"
#include "screens/game_view.h"
#include "screens/guide_view.h"
#include "screens/win_view.h"
#include "tests/screens/playing_stage.h"

namespace {
class PlayFlow : public PlayingStage {
 protected:
  void Begin(int position = 1) {
    Start();
    player.m_CurActionLevel = position;
    player.m_ActionLevel = position;
    levels().InitAction();
    Play();
    Open<GameView>(ViewName::GamePlay);
  }
  std::string TextOn(ViewName screen, const char* name) { return On(screen, name)->Get<Text>()->text; }
};
}  // namespace

TEST_F(PlayFlow, AFirstWinBringsACardAndTheNextLevel) {
  Begin();
  level().SetKillNum(1);
  EXPECT_EQ(TextOn(ViewName::GamePlay, "lbl_Program"), "1/1");
  // The closing scene cannot be left any more.
  Tap(ViewName::GamePlay, "btn_Back");
  Tap(ViewName::GamePlay, "btn_Restart");
  Pass(8);
  ASSERT_TRUE(IsOpen(ViewName::Win));
  EXPECT_FALSE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(levels().IsActionComplate(1));
  EXPECT_EQ(levels().MaxLevel, 2);

  const float coins = player.m_Coin, keys = player.KeyNum;
  EXPECT_FALSE(On(ViewName::Win, "Btn_Skip")->IsActive());
  Tap(ViewName::Win, "Btn_Get21");
  Pass(2);
  Tap(On(ViewName::Win, "Mission_ui_card2")->Find("Btn_DoubleReward"));  // the advert ends at once here
  Pass(1.5f);
  const float paid = player.m_Coin - coins + player.KeyNum - keys;
  EXPECT_GT(paid, 0);
  EXPECT_EQ(static_cast<int>(paid) % 2, 0);
  Tap(ViewName::Win, "Btn_Get1");
  EXPECT_GT(player.m_Coin - coins + player.KeyNum - keys, paid);
  EXPECT_FALSE(On(ViewName::Win, "Btn_Get1")->IsActive());

  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_EQ(player.m_ActionLevel, 2);
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(game.IsGaming());
}

TEST_F(PlayFlow, AReplayOrANewChallengeLeadsToTheLevelList) {
  player.SetActionComplate(1);
  Begin();
  Open<WinView>(ViewName::Win);
  EXPECT_FALSE(On(ViewName::Win, "BestReward")->IsActive());
  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
  hub.m_UIMgr->CloseView(ViewName::SelectAction);

  player.m_CurActionLevel = player.m_ActionLevel = 2;
  Open<WinView>(ViewName::Win);
  On(ViewName::Win, "Btn_Skip")->SetActive(true);
  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
  EXPECT_EQ(player.m_ActionLevel, 2);
}

TEST_F(PlayFlow, WithoutCardsTheWayOnIsOpen) {
  Begin();
  player.m_CurActionLevel = 999;  // has no row of rewards
  Open<WinView>(ViewName::Win);
  EXPECT_TRUE(levels().IsActionComplate(1));
  EXPECT_TRUE(On(ViewName::Win, "Btn_Skip")->IsActive());
}

TEST_F(PlayFlow, TheBarEndsInASkin) {
  player.m_SkinProgress = 0.9f;
  Begin();
  Open<WinView>(ViewName::Win);
  Pass(4);
  EXPECT_TRUE(IsOpen(ViewName::SkinReward));
  EXPECT_EQ(player.m_SkinProgress, 0);
}

TEST_F(PlayFlow, ALossShowsWhoGotAwayAndCanBeSkipped) {
  Begin();
  for (int i = 0; i < 6; ++i) Build("Game/People", levels().m_Action);
  Pass(0.6f);
  level().Failed();
  Pass(1.5f);
  ASSERT_TRUE(IsOpen(ViewName::Failed));
  EXPECT_EQ(On(ViewName::Failed, "PeopleOut")->ChildCount(), 4);
  EXPECT_EQ(player.m_FailedTimes, 1);
  Tap(ViewName::Failed, "btn_Retry");
  Pass(1);
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(game.IsGaming());
  EXPECT_THAT(level().listPeople, testing::IsEmpty());  // the runners of the screen are none of the level's

  level().Failed();
  Pass(1.5f);
  player.KeyNum = TableMgr::Instance().GetDefault(10008)->intValue;
  Tap(ViewName::Failed, "btn_Skip");
  EXPECT_EQ(player.KeyNum, 0);
  EXPECT_TRUE(IsOpen(ViewName::Win));
}

TEST_F(PlayFlow, ADroppedDeathAnimationIsOfferedOnce) {
  Begin(2);
  hub.m_UIMgr->CloseView(ViewName::GamePlay);
  hub.m_UIMgr->ShowSucess();
  Pass(0.5f);
  ASSERT_TRUE(IsOpen(ViewName::ActionGot));
  Tap(ViewName::ActionGot, "Btn_AdGet");
  EXPECT_TRUE(player.CheckActionGot(2));
  EXPECT_EQ(player.CurActionId, 2);
  EXPECT_TRUE(IsOpen(ViewName::Win));
  hub.m_UIMgr->ShowSucess();
  EXPECT_FALSE(IsOpen(ViewName::ActionGot));
}

TEST_F(PlayFlow, TheTutorialGoesOnStepByStep) {
  GiveSheet("Help", R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "Quiet"})");
  Store::Delete("GuideAction1");
  Begin();
  ASSERT_TRUE(IsOpen(ViewName::Guide));
  EXPECT_TRUE(game.IsGuide);
  Tap(ViewName::GamePlay, "btn_Back");
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  Tap(ViewName::Guide, "Btn_NextGuide");
  Pass(1);
  EXPECT_TRUE(On(ViewName::Guide, "TargetPage")->IsShown());
  Tap(ViewName::Guide, "btn_GotIt");
  Pass(1);
  EXPECT_TRUE(On(ViewName::Guide, "Guide2")->IsShown());
  EXPECT_FALSE(On(ViewName::Guide, "TargetPage")->IsShown());
  Raise(EventName::GuideFinished);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen(ViewName::Guide));
  EXPECT_FALSE(game.IsGuide);
}
