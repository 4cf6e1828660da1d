/*
 * Checks what the main menu offers for a given progress and where its buttons lead, and which
 * screen follows a win. Progress is written straight into the levels, the player and the store,
 * and then OpenMain builds the menu afresh, since it would otherwise show the state it was opened
 * with. Hell is registered beforehand and stays known while hidden, so the tests ask whether its
 * UI is shown instead of whether it is open.
 */
#include "core/task_data_mgr.h"
#include "meta/hell/hell_view.h"
#include "screens/menus/main_view.h"
#include "tests/screens/playing_stage.h"

namespace {
class MainScreenTest : public PlayingStage {
 protected:
  void SetUp() override {
    Start();
    hub.m_UIMgr->Catch(ViewName::Hell, std::make_shared<HellView>());
  }
  void OpenMain() {
    hub.m_UIMgr->CloseView(ViewName::Main);
    Open<MainView>(ViewName::Main);
  }
};
}  // namespace

TEST_F(MainScreenTest, PlayGoesOnWithTheNextLevel) {
  levels().MaxLevel = 2;
  Store::SetInt("MaxLevel", 2);
  OpenMain();
  // A Ref turns false once its node is destroyed, so this one tells whether the old level was
  // really replaced.
  const Ref<Node> before = levels().m_Action;
  Tap(ViewName::Main, "btn_Begin");
  EXPECT_FALSE(before);  // it was the first one
  EXPECT_EQ(player.m_ActionLevel, 2);
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_FALSE(IsOpen(ViewName::Main));
  Tap(ViewName::GamePlay, "btn_Back");  // the second half of a double tap
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(game.IsGaming());

  Store::SetInt("ActionComplate2", 1);  // nothing is left to play
  OpenMain();
  Tap(ViewName::Main, "btn_Begin");
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
}

TEST_F(MainScreenTest, HellOpensWithTheFifthLevel) {
  levels().MaxLevel = 4;
  OpenMain();
  EXPECT_TRUE(On(ViewName::Main, "Lock")->IsActive());
  Tap(ViewName::Main, "btn_Hell");
  EXPECT_FALSE(hub.m_UIMgr->GetView(ViewName::Hell)->m_UI->IsShown());
  levels().MaxLevel = 5;
  OpenMain();
  EXPECT_FALSE(On(ViewName::Main, "Lock")->IsActive());
  Tap(ViewName::Main, "btn_Hell");
  EXPECT_TRUE(hub.m_UIMgr->GetView(ViewName::Hell)->m_UI->IsShown());
  Tap(ViewName::Hell, "btn_Back");
  EXPECT_FALSE(hub.m_UIMgr->GetView(ViewName::Hell)->m_UI->IsShown());
}

TEST_F(MainScreenTest, TheBadgeCountsReadyHintPointsUntilAFloorCanBePaid) {
  auto& floors = hub.m_UIMgr->GetView<HellView>(ViewName::Hell)->hellFloorDataDic;
  for (const int id : {1, 4, 5})
    floors.at(id).Unlock();  // the second is for an advert, and the third is next
  // A last time of 1 lies so far back that floors 1 and 4 are ready. The badge adds up these two
  // and leaves out floor 5.
  for (const int id : {1, 4}) floors.at(id).SetLastTime(1);  // the fifth is still brewing
  OpenMain();
  EXPECT_EQ(On(ViewName::Main, "lbl_HellPointNum")->Get<Text>()->text, "+8");
  EXPECT_TRUE(On(ViewName::Main, "BrainPoint")->IsActive());
  // Exactly the price of floor 3 is enough. The menu stays open here, so the badge has to change
  // on the next frame by itself.
  player.m_Coin = static_cast<float>(TableMgr::Instance().GetHellSort(3)->unlockCost);
  Loop::Frame(0.01f);
  EXPECT_FALSE(On(ViewName::Main, "BrainPoint")->IsActive());
  EXPECT_TRUE(On(ViewName::Main, "HellUp")->IsActive());
}

TEST_F(MainScreenTest, TheCalendarComesByItself) {
  OpenMain();
  EXPECT_FALSE(IsOpen(ViewName::SignInReward));
  player.SetSignInLoginCount(2);  // the second start
  OpenMain();
  EXPECT_TRUE(IsOpen(ViewName::SignInReward));
  Tap(ViewName::SignInReward, "Btn_Close");
  Pass(0.5f);
  OpenMain();
  EXPECT_FALSE(IsOpen(ViewName::SignInReward));
  // A whole day later is another date at whatever hour the test runs.
  Clock::Set(Clock::Now() + std::chrono::hours(24));
  OpenMain();
  EXPECT_TRUE(IsOpen(ViewName::SignInReward));
  Clock::Set({});
}

TEST_F(MainScreenTest, WhatFollowsAWin) {
  struct Case {
    int position, bones;
    ViewName next;
  };
  // Three bones bring the box, but the death animation that level 2 drops goes before it.
  // Challenge 1001 appears twice so that the count below can show a repeated win.
  constexpr Case cases[] = {{1, 2, ViewName::Win},
                            {1, 3, ViewName::BoxReward},
                            {2, 3, ViewName::ActionGot},
                            {1001, 0, ViewName::Win},
                            {1001, 3, ViewName::BoxReward}};
  for (const auto& [position, bones, next] : cases) {
    player.m_ActionLevel = position;
    player.m_SkeletonNum = bones;
    hub.m_UIMgr->ShowSucess();
    EXPECT_TRUE(IsOpen(next)) << position << " with " << bones << " bones";
    hub.m_UIMgr->CloseView(next);
  }
  EXPECT_EQ(hub.m_TaskDataMgr->m_ChallengeAction, 1);  // the same challenge, twice
  player.m_ActionLevel = 1002;
  // Marked as won beforehand, so this win is a repeat too and the count stays at 1.
  player.SetActionSucess(1002);
  hub.m_UIMgr->ShowSucess();
  EXPECT_EQ(hub.m_TaskDataMgr->m_ChallengeAction, 1);
}
