/*
 * Checks what the dialogs over a level do to hint points, game state and screens. The fixture
 * starts the game and opens the level's screen, and the tests then open dialogs directly or by
 * tapping buttons found by name. Because closing, flying and counting take time, Pass moves the
 * game on between a tap and the check that depends on it. Results are read from the player's data,
 * the level and the nodes on the screens.
 */
#include "core/game_define.h"
#include "meta/hell/hell_view.h"
#include "meta/store/store_view.h"
#include "screens/menus/setting_view.h"
#include "screens/parts/fly_effect.h"
#include "screens/play/game_view.h"
#include "screens/play/notice_view.h"
#include "screens/play/skip_view.h"
#include "tests/screens/playing_stage.h"

namespace {
class DialogTest : public PlayingStage {
 protected:
  void SetUp() override {
    Start();
    Open<GameView>(ViewName::GamePlay);
  }
};
}  // namespace

TEST_F(DialogTest, SkippingCostsHintPointsAndEndsTheLevel) {
  player.KeyNum = 5;  // one less than it costs
  Open<SkipView>(ViewName::Skip);
  Tap(ViewName::Skip, "btn_Skip");
  EXPECT_FALSE(level().isSucess);
  Tap(ViewName::Skip, "Btn_GetNotice");
  // The first tap found 5 points and changed nothing. The button adds 3, which makes 8, and the
  // skip then takes 6, so 2 are left.
  EXPECT_EQ(player.KeyNum, 8);
  Tap(ViewName::Skip, "btn_Skip");
  EXPECT_EQ(player.KeyNum, 2);
  EXPECT_TRUE(level().isSucess);
  EXPECT_EQ(game.GetGameState(), GameState::Win);
  ASSERT_TRUE(IsOpen(ViewName::Win));
  EXPECT_EQ(On(ViewName::Win, "lbl_Result")->Get<Text>()->text, "Level skipped");
  EXPECT_FALSE(On(ViewName::Win, "DeathPos")->GetAllBelow<Skeleton>().empty()) << "no soul was collected";
  EXPECT_FALSE(IsOpen(ViewName::GamePlay));
  EXPECT_FALSE(IsOpen(ViewName::Skip));
}

TEST_F(DialogTest, ALevelThatHasEndedIsNotSkipped) {
  Tap(ViewName::GamePlay, "btn_Skip");
  Pass(0.5f);
  // The level ends while the dialog is already open, so the tap on its button has to be refused
  // there: the 9 points from the set-up stay whole.
  level().isSucess = true;
  Tap(ViewName::Skip, "btn_Skip");
  EXPECT_EQ(player.KeyNum, 9);
  Tap(ViewName::Skip, "btn_Close");
  Pass(0.6f);
  EXPECT_FALSE(IsOpen(ViewName::Skip));
  // With the dialog gone, the button that leads to it must refuse as well, since the level still
  // counts as ended.
  Tap(ViewName::GamePlay, "btn_Skip");
  EXPECT_FALSE(IsOpen(ViewName::Skip));
}

TEST_F(DialogTest, ADialogCanBeOpenedAgainAsSoonAsItIsGone) {
  for (int times = 0; times < 3; ++times) {
    Tap(ViewName::GamePlay, "btn_Skip");
    Pass(0.6f);
    ASSERT_TRUE(IsOpen(ViewName::Skip)) << times;
    // Full alpha in the later rounds shows that the fade of the last closing leaves nothing behind
    // on the reopened dialog.
    EXPECT_EQ(AlphaOf(On(ViewName::Skip, "btn_Close")), 1);
    Tap(ViewName::Skip, "btn_Close");
    Pass(0.25f);
  }
}

TEST_F(DialogTest, AnAdvertPaysOneHint) {
  player.KeyNum = 0;
  Open<NoticeView>(ViewName::Notice);
  EXPECT_FALSE(On(ViewName::Notice, "btn_Tips")->IsActive());
  // An advert that was watched for another site must not pay here, although its result reaches the
  // same handler.
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Skip"})");
  EXPECT_EQ(player.KeyNum, 0);
  // Two quick taps must count as one advert: 3 points, not 6.
  DoubleTap(ViewName::Notice, "btn_Ads");
  EXPECT_EQ(player.KeyNum, 3);
  EXPECT_TRUE(game.IsSeeAdInAction);
  Pass(0.6f);
  EXPECT_FALSE(IsOpen(ViewName::Notice));

  Open<NoticeView>(ViewName::Notice);
  Tap(ViewName::Notice, "btn_Tips");  // the level has no hint to give
  EXPECT_EQ(player.KeyNum, 3);
}

TEST_F(DialogTest, NoAdvertIsOfferedForAHintThatCannotCome) {
  player.KeyNum = 0;
  hub.m_UIMgr->CloseView(ViewName::Guide);
  // The button is made to show by hand, so that the tap tests the refusal and not a hidden button.
  On(ViewName::GamePlay, "Btn_Notice")->SetActive(true);
  Tap(ViewName::GamePlay, "Btn_Notice");  // the level has no hint to give
  EXPECT_FALSE(IsOpen(ViewName::Notice));
}

TEST_F(DialogTest, ANewLevelClosesTheDialogsOfTheLast) {
  Open<SkipView>(ViewName::Skip);
  Open<NoticeView>(ViewName::Notice);
  Open<HellView>(ViewName::Hell);
  Open<StoreView>(ViewName::Store);
  // Closing the level's screen and opening it again stands for the change to a new level, with
  // four dialogs still open from the last.
  hub.m_UIMgr->CloseView(ViewName::GamePlay);
  Open<GameView>(ViewName::GamePlay);
  for (const ViewName each : {ViewName::Skip, ViewName::Notice, ViewName::Hell, ViewName::Store})
    EXPECT_FALSE(hub.m_UIMgr->IsShown(each)) << NameOf(each);
}

TEST_F(DialogTest, APanelFadesWithAllThatIsOnIt) {
  Open<SkipView>(ViewName::Skip);
  EXPECT_EQ(AlphaOf(On(ViewName::Skip, "btn_Close")), 1);
  Tap(ViewName::Skip, "btn_Close");
  // Looks in the middle of the closing. The button is measured, not the panel, because the fade
  // has to reach what lies on it.
  Pass(0.15f);
  EXPECT_LT(AlphaOf(On(ViewName::Skip, "btn_Close")), 0.5f);
}

TEST_F(DialogTest, ABoneInTheAirCountsAfterARestart) {
  player.m_SkeletonNum = 1;
  Raise(EventName::UpdateSkeleton, Node::Create("bone", levels().m_Action));
  // No time passes between the event and the restart, so the bone has not landed when the level
  // starts over. Its place must be lit all the same.
  Tap(ViewName::GamePlay, "btn_Restart");
  EXPECT_TRUE(On(ViewName::GamePlay, "skeleton1")->IsActive());
}

TEST_F(DialogTest, Settings) {
  GameDefine::TEAMURL = "https://odd-endings.example/terms";
  Open<SettingView>(ViewName::Setting);
  EXPECT_TRUE(On(ViewName::Setting, "openSound")->IsActive());
  // One switch turns off sound and music together and must leave vibration alone.
  Tap(ViewName::Setting, "toggle_Sound");
  EXPECT_FALSE(player.m_SoundOpen);
  EXPECT_FALSE(player.m_MusicOpen);
  EXPECT_TRUE(On(ViewName::Setting, "closeSound")->IsActive());
  EXPECT_TRUE(player.m_Vibration);

  std::string opened;
  Platform::Pretence browser;
  browser.openedLink = &opened;
  Platform::Pretend(browser);
  Tap(ViewName::Setting, "btn_Terms");
  // The exchange hands back the old address for the comparison and replaces it in the same step,
  // which prepares the second opening below.
  EXPECT_EQ(opened, std::exchange(GameDefine::TEAMURL, ""));
  Tap(ViewName::Setting, "btn_Close");
  Pass(0.8f);
  EXPECT_FALSE(IsOpen(ViewName::Setting));

  Open<SettingView>(ViewName::Setting);
  EXPECT_FALSE(On(ViewName::Setting, "btn_Terms")->IsActive()) << "there is no such page";
  EXPECT_FALSE(On(ViewName::Setting, "openSound")->IsActive());
}

TEST_F(DialogTest, IconsFlyToTheCounterAndItRollsUp) {
  hub.m_UIMgr->Catch(ViewName::Hell, std::make_shared<HellView>());
  Open<HellView>(ViewName::Hell);
  const Ref<Text> counter = On(ViewName::Hell, "lbl_Key")->Get<Text>();
  player.KeyNum = 100;
  EXPECT_EQ(counter->text, "100");
  // The event comes before the points are added, so that the counter knows of the flight when the
  // sum changes and holds its old number.
  hub.m_EventMgr->DisEvent(EventName::UpdateKey, FlyData(100, On(ViewName::Hell, "btn_Back")));
  player.KeyNum += 700;
  Pass(1);
  EXPECT_EQ(counter->text, "100");
  // Goes on frame by frame, for at most 120 frames or two seconds, to stop at the first number
  // that differs. A longer step could jump from 100 straight to 800 and miss the rolling.
  for (int frames = 0; counter->text == "100" && frames < 120; ++frames) Loop::Frame(1 / 60.0f);
  const int rolling = std::stoi(counter->text);
  EXPECT_GT(rolling, 100);
  EXPECT_LT(rolling, 800);
  Pass(2);
  EXPECT_EQ(counter->text, "800");
  player.KeyNum -= 1;  // the next change is told as usual
  EXPECT_EQ(counter->text, "799");
}
