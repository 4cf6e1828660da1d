/*
 * Works the floors of Hell by taps and by a clock that the tests move, and compares labels, the
 * player's purse and the store. Two times run apart here: MoveClock shifts the time that batches
 * are measured by, while Pass runs frames for screens and animations. Sheets and store have to be
 * changed before the view is built, because the floors take their state from them then. A
 * HellFloorData made anew from the same row stands for the next start of the game.
 */
#include "core/task_data_mgr.h"
#include "engine/widgets/scroll_view.h"
#include "meta/hell/hell_item.h"
#include "screens/parts/drop_item.h"
#include "screens/play/win_view.h"
#include "tests/core/recorded_sdk.h"
#include "tests/meta/hell_stage.h"

using namespace std::chrono_literals;

namespace {
class HellTest : public HellStage {
 protected:
  // Writes the unlock marks straight into the store, so it has to come before the first OpenHell,
  // which builds the view.
  void OpenWithFloors(int count) {
    for (int id = 1; id <= count; ++id) Store::SetInt(Join("Hell", id, "_Unlock"), 1);
    OpenHell();
  }
  // Decorations are counted from 0, unlike floors, which are counted from 1.
  Ref<Node> Decoration(int index, const char* name) {
    return On(ViewName::HellInfo, "Content")->Child(index)->Find(name);
  }
  std::string Info(const char* label) { return TextOf(On(ViewName::HellInfo, label)); }
  // Icons that have landed stay in the root as inactive children for reuse, so counting the
  // children would not do.
  int Flying() {
    return static_cast<int>(std::ranges::count_if(On(ViewName::Hell, "coinRoot")->Children(),
                                                  [](Ref<Node> icon) { return icon->IsActive(); }));
  }
};
}  // namespace

// A batch is three points and takes 30 minutes. Nine hours would hold eighteen of them, yet the
// points go from 9 to 12 only, and the second tap finds nothing.
TEST_F(HellTest, ANightAwayBringsOneBatch) {
  OpenHell();
  EXPECT_EQ(TextOf(In(1, "lbl_unlockCost")), "FREE");
  Press(In(1, "btn_Unlock"));
  EXPECT_EQ(hub.m_TaskDataMgr->m_UnLockHellNum, 1);
  // Exactly full although Press has waited 0.6 seconds, since the clock stands during frames.
  EXPECT_EQ(TextOf(In(1, "lbl_PruductTime")), "30:00");
  MoveClock(1760s);
  EXPECT_EQ(TextOf(In(1, "lbl_PruductTime")), "0:40");
  EXPECT_NEAR(In(1, "sliderProgress")->Get<Slider>()->Value(), 1760 / 1800.0, 0.001);
  // Forty seconds too early: the tap must pay nothing.
  Tap(In(1, "btn_Reward"));
  EXPECT_EQ(player.KeyNum, 9);

  Press(On(ViewName::Hell, "btn_Back"));
  MoveClock(9h);
  OpenHell();
  Tap(In(1, "btn_Reward"));
  Tap(In(1, "btn_Reward"));
  EXPECT_EQ(player.KeyNum, 12);
  EXPECT_EQ(player.HellRewardTimes, 1);
  EXPECT_EQ(TextOf(In(1, "lbl_PruductTime")), "30:00");
}

// Floor and bonus both start a year ahead. With the clock set back, their start lies in the
// future, and the wait would be a year and more; instead both count a full 30 minutes from now,
// then 20 after ten minutes.
TEST_F(HellTest, AClockThatWasAheadHoldsNothingUpOnceItIsSetRight) {
  MoveClock(24h * 365);
  OpenWithFloors(1);
  HellDoubleBonusData bonus;
  bonus.UseDoubleBonus();
  MoveClock(-24h * 365);
  for (const int minutes : {30, 20}) {
    EXPECT_EQ(TextOf(In(1, "lbl_PruductTime")), Join(minutes, ":00"));
    EXPECT_EQ(bonus.GetRestTime(), minutes * 60);
    // A fresh object reads the store, so the corrected start must have been saved and not just
    // shown.
    EXPECT_EQ(HellFloorData(Floor(1)._tdHellSort, hell).LeftTime(), minutes * 60) << "after a start";
    MoveClock(10min);
  }
}

// Coins go 150, then 250 with the gift of the popup, then 50 after floor 2 is paid with 200. Floor
// 4 opens by an advert while floor 3 is still locked, and takes no coins.
TEST_F(HellTest, FloorsCostCoinsInTheirOrderOrAnAdvertInAny) {
  TableMgr& tables = TableMgr::Instance();
  tables.GetHellSort(2)->unLockType = 1;
  tables.GetHellSort(2)->unlockCost = 200;
  for (const int id : {4, 6}) tables.GetHellSort(id)->unLockType = 0;
  player.m_Coin = 150;
  OpenHell();
  EXPECT_FALSE(In(2, "btn_Unlock")->IsShown());
  EXPECT_EQ(TextOf(In(2, "lbl_unlockCost")), "200");
  Press(In(1, "btn_Unlock"));
  // Too few coins: the floor stays locked and the HellCoin popup comes up, which the next tap
  // relies on.
  Press(In(2, "btn_Unlock"));
  EXPECT_FALSE(Floor(2).IsUnlock());
  Tap(ViewName::HellCoin, "btn_GetCoin");
  Pass(3);
  EXPECT_FALSE(IsOpen(ViewName::HellCoin));
  EXPECT_EQ(TextOf(On(ViewName::Hell, "lbl_Coin")), "250");
  Press(In(2, "btn_Unlock"));
  EXPECT_EQ(player.m_Coin, 50);
  EXPECT_TRUE(player.HellFloorIsUnlocked(2));

  EXPECT_TRUE(On(ViewName::Hell, "img_Arrow")->IsShown());
  finger.Drag({540, 300}, {540, 1100}, 1);
  finger.Hold({100, 1000}, 0.1f);
  EXPECT_FALSE(On(ViewName::Hell, "img_Arrow")->IsShown());
  // With a phone that has no advert to show, the press must not unlock the floor.
  ConnectPhoneWithoutAdverts();
  Press(In(4, "btn_Ads"));
  EXPECT_FALSE(Floor(4).IsUnlock());
  // Connecting without a phone takes the former one away, and the advert is then granted at once.
  Bridge::Connect();
  Press(In(4, "btn_Ads"));
  EXPECT_TRUE(Floor(4).IsUnlock());
  // An advert opens the floor it was asked for and no other that wants one.
  EXPECT_FALSE(Floor(6).IsUnlock());
  EXPECT_EQ(player.m_Coin, 50);
  Pass(3);
  EXPECT_FALSE(In(4, "lockedRoot")->IsShown());
}

TEST_F(HellTest, WhatIsBoughtAppearsCountsAndIsKept) {
  // One coin short of the cheapest purchase here, so both presses must leave the purse alone.
  player.m_Coin = 79;
  OpenWithFloors(1);
  Press(In(1, "btn_Info"));
  EXPECT_EQ(Info("lbl_Persent") + Info("lbl_ProductAdd"), "");
  Press(On(ViewName::HellInfo, "btn_WorkerLevelUp"));
  Press(Decoration(0, "btn_UnlockDec_Coin"));
  EXPECT_EQ(player.m_Coin, 79);
  Press(On(ViewName::HellInfo, "btn_Back"));

  player.m_Coin = 800;
  // Child 0 is the worker the floor starts with, so the bought ones are children 1 to 3 and the
  // label ends at 4/4.
  for (int worker = 1; worker <= 3; ++worker) {
    Press(In(1, "btn_Info"));
    Press(On(ViewName::HellInfo, "btn_WorkerLevelUp"));
    EXPECT_TRUE(In(1, "WorkerRoot")->Child(worker)->IsShown());
  }
  for (int index = 0; index < 3; ++index) {
    EXPECT_TRUE(In(1, "img_Array")->IsShown());
    EXPECT_FALSE(In(1, "DesRoot")->Child(index)->IsShown());
    // A purchase closes the popup, so it has to be opened again for each one.
    Press(In(1, "btn_Info"));
    Press(Decoration(index, index < 2 ? "btn_UnlockDec_Coin" : "btn_UnlockDec_AD"));
    EXPECT_FALSE(IsOpen(ViewName::HellInfo));
    EXPECT_TRUE(In(1, "DesRoot")->Child(index)->IsShown());
  }
  // Three workers and two decorations cost 790 together; the third decoration is paid by an
  // advert.
  EXPECT_EQ(player.m_Coin, 10);
  EXPECT_FALSE(In(1, "img_Array")->IsShown());
  EXPECT_EQ(TextOf(In(1, "lbl_BrainProductNum")), "+4");
  Press(In(1, "btn_Info"));
  EXPECT_EQ(Info("lbl_Persent") + Info("lbl_ProductAdd") + Info("lbl_WorkerNum"), "(-45%)(+1)4/4");
  EXPECT_FALSE(On(ViewName::HellInfo, "btn_WorkerLevelUp")->IsShown());
  EXPECT_FALSE(Decoration(2, "unlockRoot")->IsShown());

  MoveClock(100s);
  HellFloorData nextRun(Floor(1)._tdHellSort, hell);
  EXPECT_TRUE(nextRun.IsAllUnlockedAndLevelMax());
  // The -45% leaves 1800 * 0.55 = 990 seconds, and 100 of them have passed.
  EXPECT_NEAR(nextRun.LeftTime(), 890, 1);
  // Plenty of coins, so that a refusal can only mean that there is nothing left to buy.
  player.m_Coin = 1000;
  EXPECT_FALSE(nextRun.WorkerLevelUp() || nextRun.UnlockDecWithIndex(0, false));
  // One for the unlocked decoration and four workers.
  EXPECT_EQ(Store::GetInt("Hell1_UnlockDesIndex2_") + Store::GetInt("Hell1_WorkerNum"), 5);
}

// A decoration marked as unlocked by default still has its price. It stays locked while the player
// cannot pay, and building the floor again with 160 coins takes 150. The batch is then 3 + 2.5 =
// 5.5 points, of which 5 are paid.
TEST_F(HellTest, ADecorationOfTheStartWaitsForItsPriceAndHalfPointsAreNotPaid) {
  TableMgr& tables = TableMgr::Instance();
  tables.GetHellDecorations(2)->defaultUnlock = 1;
  tables.GetHellSort(1)->DecCoolTime[1] = 2.5f;
  BuildHell();
  EXPECT_FALSE(Floor(1).DesIsUnlockWithIndex(1));
  player.m_Coin = 160;
  HellFloorData nextRun(tables.GetHellSort(1), hell);
  EXPECT_EQ(player.m_Coin, 10);
  nextRun.RewardCoin();
  EXPECT_EQ(player.KeyNum, 9 + 5);
}

// The decoration is unlocked through the data, and Hell is left before its figure has come up.
// Opening again must show it from the state alone.
TEST_F(HellTest, AFigureShowsThoughHellClosedBeforeItAppeared) {
  OpenWithFloors(1);
  Floor(1).UnlockDecWithIndex(0, true);
  Press(On(ViewName::Hell, "btn_Back"));
  OpenHell();
  EXPECT_TRUE(In(1, "DesRoot")->Child(0)->IsShown());
}

// The phone answers only when the test calls `complete`, so the answer can be early, late or
// missing.
TEST_F(HellTest, AnAdvertHoldsThePlayerBrieflyAndPaysItsDecorationAfterThePopupIsGone) {
  OpenWithFloors(2);
  const auto phone = std::make_shared<RecordedSdk>();
  // The phone answers "getInstance" with itself, so it holds a reference to itself until the
  // answers are cleared at the end.
  phone->answers = {{"getInstance", phone}, {"adAvailable", true}};
  Bridge::Connect([phone](const std::string&) { return phone; }, std::make_shared<RecordedSdk>());
  // Needs the connection made just above, as it fetches its instance from the phone.
  hub.m_GSdk->Init();
  const auto complete = [&] { hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Hellprop"})"); };
  complete();  // nobody has asked for it
  Press(In(2, "btn_Info"));
  Press(Decoration(2, "btn_UnlockDec_AD"));
  Press(On(ViewName::HellInfo, "btn_Back"));
  EXPECT_TRUE(IsOpen(ViewName::HellInfo)) << "the answer may come at any moment";
  // After this wait the player may leave, though no answer has come.
  Pass(5);
  Press(On(ViewName::HellInfo, "btn_Back"));
  EXPECT_FALSE(IsOpen(ViewName::HellInfo));
  EXPECT_FALSE(Floor(2).DesIsUnlockWithIndex(2));
  // The late answer must still find the floor and decoration that asked, with the popup closed.
  complete();
  EXPECT_TRUE(Floor(2).DesIsUnlockWithIndex(2));
  EXPECT_FALSE(Floor(1).DesIsUnlockWithIndex(2));
  phone->answers.clear();
}

// Two batches of three take the points from 9 to 15, the store's gift to 19 and one more batch to
// 22. The label lags behind while icons fly.
TEST_F(HellTest, TheCounterWaitsForTheIconsAndEndsAtWhatThePlayerHas) {
  OpenWithFloors(2);
  MoveClock(1h);
  Tap(In(1, "btn_Reward"));
  Press(In(2, "btn_Reward"));
  EXPECT_EQ(Counter(), "9");
  EXPECT_GE(Flying(), 10);
  Pass(1.6f);
  EXPECT_EQ(Counter(), "15");
  EXPECT_EQ(Flying(), 0);

  Press(On(ViewName::Hell, "btn_AddKey"));
  Press(On(ViewName::Store, "btn_Free"));
  EXPECT_EQ(Counter(), "19");

  const int pooled = On(ViewName::Hell, "coinRoot")->ChildCount();
  MoveClock(1h);
  Tap(In(1, "btn_Reward"));
  // Tap instead of Press, so that Hell closes with the icons still in the air. They must be back
  // in the pool at the next opening, without new ones being made.
  Tap(ViewName::Hell, "btn_Back");
  OpenHell();
  EXPECT_EQ(Flying(), 0);
  EXPECT_EQ(On(ViewName::Hell, "coinRoot")->ChildCount(), pooled);
  EXPECT_EQ(Counter(), "22");
}

// The drop brings 150 coins and 30 are added directly, with no icon. The label has to take the
// player's sum on opening, not add up what flew.
TEST_F(HellTest, TheCoinsAreRightAfterGainsThatFlewWhileHellWasClosed) {
  OpenHell();
  Press(On(ViewName::Hell, "btn_Back"));
  PayDropItem(*TableMgr::Instance().GetDropItem(10150), "", hub.m_UIMgr->m_Normal);
  Pass(3);
  player.m_Coin += 30;
  OpenHell();
  EXPECT_EQ(TextOf(On(ViewName::Hell, "lbl_Coin")), "180");
}

// However long the absence, one batch waits, hence +3.
TEST_F(HellTest, TheDoorTellsOfWaitingBatchesThoughTheNextFloorWantsAnAdvert) {
  player.m_Coin = 1000;  // too few for the third
  OpenWithFloors(1);
  MoveClock(9h);
  levels().MaxLevel = 5;
  Open<WinView>(ViewName::Win);
  EXPECT_TRUE(On(ViewName::Win, "BrainPoint")->IsActive());
  EXPECT_EQ(TextOf(On(ViewName::Win, "lbl_HellPointNum")), "+3");
}

TEST_F(HellTest, TheTutorialLeadsInAndOutAgain) {
  Canvas::SetWindow({1440, 1920});
  // The door is used here instead of OpenHell, so `hell` has to be set beforehand.
  BuildHell();
  levels().MaxLevel = 5;
  Open<WinView>(ViewName::Win);
  // Where the real buttons are; those of the tutorial lie on them.
  Press(On(ViewName::Win, "btn_Hell"));
  // The tutorial holds the player: Back must do nothing before the batch is taken.
  Press(On(ViewName::Hell, "btn_Back"));
  ASSERT_TRUE(hell->m_UI->IsShown());
  Press(In(1, "btn_Unlock"));
  EXPECT_TRUE(In(1, "btn_Reward")->IsShown());
  EXPECT_EQ(TextOf(In(1, "lbl_BrainNum")), "+5");
  Press(In(1, "btn_Reward"));
  // The tutorial's batch is ready at once and pays 5; the next is the usual 3 after the full 1800
  // seconds.
  EXPECT_EQ(player.KeyNum, 9 + 5);
  EXPECT_EQ(TextOf(In(1, "lbl_BrainProductNum")), "+3");
  EXPECT_EQ(Floor(1).LeftTime(), 1800);
  Pass(1.5f);
  Press(On(ViewName::Hell, "btn_Back"));
  EXPECT_FALSE(IsOpen(ViewName::HellGuideUI) || hell->m_UI->IsShown() || game.IsHellGuideing);
  EXPECT_TRUE(IsOpen(ViewName::Win));
}

// The bonus lasts 30 minutes, the last moment excluded: on at 29, off at 30. The floor's own batch
// stays at 3 meanwhile.
TEST_F(HellTest, TheDoubleBonusRunsOutAndChangesNoBatch) {
  EXPECT_FALSE(HellDoubleBonusData().IsDoubleBonus());
  OpenWithFloors(1);
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"HellBoost"})");
  MoveClock(29min);
  HellDoubleBonusData bonus;
  EXPECT_TRUE(bonus.IsDoubleBonus());
  EXPECT_EQ(Floor(1).ProductNum(), 3);
  MoveClock(1min);
  bonus.UpdateCheckDoubleBonusState();
  EXPECT_FALSE(bonus.IsDoubleBonus());
}

TEST_F(HellTest, EveryFloorHasItsFiguresAndWorksUntilItsBatchWaits) {
  const int floors = static_cast<int>(TableMgr::Instance().GetHellSortList().size());
  OpenWithFloors(floors);
  // Gives an empty string for a figure that plays nothing, so a comparison fails instead of
  // crashing.
  const auto clipOf = [&](int floor, const char* figure) {
    const Ref<ClipEntry> entry = In(floor, figure)->Get<Skeleton>()->Current();
    return entry ? entry->clip : "";
  };
  for (int id = 1; id <= floors; ++id) {
    EXPECT_EQ(In(id, "WorkerRoot")->ChildCount(), Floor(id).MostWorkers()) << id;
    ASSERT_EQ(In(id, "DesRoot")->ChildCount(), Floor(id).DecorationCount()) << id;
    for (int index = 0; index < Floor(id).DecorationCount(); ++index)
      EXPECT_THAT(In(id, "DesRoot")->Child(index)->Get<Skeleton>()->RigPath(),
                  testing::EndsWith(
                      TableMgr::Instance().GetHellDecorations(Floor(id)._tdHell->decIDLIst[index])->icon));
  }

  // Half a second has passed.
  EXPECT_EQ(clipOf(3, "attendant") + clipOf(3, "people"), "attackidle");
  Pass(1);
  EXPECT_EQ(clipOf(3, "people"), "hit");
  EXPECT_EQ(clipOf(6, "cat"), "idle");
  EXPECT_EQ(clipOf(7, "people"), "electr_death");
  Pass(1.5f);
  EXPECT_EQ(clipOf(6, "cat"), "attack");
  EXPECT_EQ(clipOf(7, "people"), "idle");
  EXPECT_TRUE(In(2, "fire")->IsShown());
  EXPECT_LT(In(4, "dough")->Scale().y, 0.5f);

  // Now the batches wait, and work must have stopped in each floor's own way: an idle clip, a
  // hidden fire, a speed of 0 or a clip held at its start.
  MoveClock(3h);
  Pass(2);
  EXPECT_EQ(clipOf(1, "machine"), "idle");
  EXPECT_FALSE(In(2, "fire")->IsShown());
  EXPECT_EQ(In(4, "dough")->Scale().y, 1);
  EXPECT_EQ(In(5, "machine")->Get<Skeleton>()->speed, 0);
  EXPECT_EQ(In(8, "machine")->Get<Skeleton>()->Current()->ShownTime(), 0);
}

// Sixty seconds in steps of 0.1. A devil with a positive scale looks left, so a step of -5 gives a
// product of -5 and passes, while +5 fails. In a frame where it turns the last factor is 0, which
// excuses that step.
TEST_F(HellTest, DevilsKeepWanderingWithinTheirFloorAndLookWhereTheyGo) {
  for (const char* kind : {"UI/HellItem/DevilWalk", "UI/HellItem/DevilFly"}) {
    const Ref<Node> devil = Build(kind, hub.m_UIMgr->m_Normal)->Child(0);
    int turns = 0;
    for (int frame = 0; frame < 600; ++frame) {
      const float x = devil->LocalPosition().x, facing = devil->Scale().x;
      Loop::Frame(0.1f);
      if (frame > 0)
        ASSERT_LE((devil->LocalPosition().x - x) * facing * (facing == devil->Scale().x), 0) << kind;
      ASSERT_LE(std::abs(devil->LocalPosition().x), 400) << kind;
      turns += facing != devil->Scale().x;
    }
    EXPECT_GE(turns, 4) << kind;
  }
}

// Three rows are spoiled, one for each message. IsSupersetOf lets the check report more than
// these.
TEST_F(HellTest, TheCheckKnowsWhatTheTutorialAndTheTowerNeed) {
  TableMgr& tables = TableMgr::Instance();
  tables.GetHellSort(1)->unlockCost = 10;
  tables.GetHellSort(3)->preHellId = 5;
  tables.GetHell(2)->toolIcon = "kettle";
  EXPECT_THAT(tables.Check(),
              testing::IsSupersetOf({"Table/HellSort 1: should be locked and cost 0 coins, for the tutorial",
                                     "Table/HellSort 3: should follow a floor above it",
                                     "Table/Hell 2: there is no picture Texture/UI/Hell/Item/kettle"}));
  // Empties the log book of what the spoiled sheets have caused, so that nothing is left for
  // later.
  LogBook::TakeErrors();
}
