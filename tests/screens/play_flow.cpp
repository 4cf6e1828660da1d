/*
 * Plays through the end of a level: the closing scene, the win or failed screen, the reward cards,
 * and the way on to the next level or the list. Begin builds the level at a given position and
 * opens the game screen; a test then forces the result or opens the win screen itself, lets time
 * pass and taps. Adverts end at once unless a recorder is connected, in which case their end has
 * to be reported by hand. The later tests turn to hints, souls and the tutorial, which a restart
 * or the end of a level has to clear up properly.
 */
#include "engine/system/store.h"
#include "levelkit/people/soul.h"
#include "meta/hell/hell_view.h"
#include "screens/play/failed_view.h"
#include "screens/play/game_view.h"
#include "screens/play/guide_view.h"
#include "screens/play/win_view.h"
#include "tests/core/recorded_sdk.h"
#include "tests/screens/playing_stage.h"

namespace {
class PlayFlow : public PlayingStage {
 protected:
  // Both positions are set before InitAction, which builds the level for them. They serve
  // different ends: the win screen picks its cards by m_CurActionLevel and marks m_ActionLevel as
  // completed, as WithoutCardsTheWayOnIsOpen shows.
  void Begin(int position = 1) {
    Start();
    player.m_CurActionLevel = position;
    player.m_ActionLevel = position;
    levels().InitAction();
    Play();
    Open<GameView>(ViewName::GamePlay);
  }
  /// The win screen of a player to whom Hell is open.
  void OpenWin() {
    Store::SetInt("HellGuide", 1);
    levels().MaxLevel = 5;
    hub.m_UIMgr->CloseView(ViewName::GamePlay);
    Open<WinView>(ViewName::Win);
  }
  // Leaves the win screen and returns to it, with time for both changes of screen. Whatever the
  // cards were doing is interrupted on the way.
  void VisitHell() {
    Tap(ViewName::Win, "btn_Hell");
    Pass(1);
    Tap(ViewName::Hell, "btn_Back");
    Pass(0.5f);
  }
  Ref<Node> OnCard(int card, const char* name) {
    return On(ViewName::Win, Join("Mission_ui_card", card).c_str())->Find(name);
  }
  /// Which cards show a thing of theirs: "13" are the first and the last.
  std::string CardsWith(const char* name) {
    std::string cards;
    for (int card = 1; card <= 3; ++card)
      if (OnCard(card, name)->IsShown()) cards += std::to_string(card);
    return cards;
  }
  // A card may pay in coins or in keys, so the two are added up and a gain shows whichever it was.
  float Wealth() const { return player.m_Coin + static_cast<float>(player.KeyNum); }
  float Amount(int card) { return std::stof(OnCard(card, "Num")->Get<Text>()->text); }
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
  // Long enough for the whole closing scene, after which the win screen opens by itself.
  Pass(8);
  ASSERT_TRUE(IsOpen(ViewName::Win));
  EXPECT_EQ(TextOn(ViewName::Win, "lbl_Result"), "All souls collected!");
  EXPECT_FALSE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(levels().IsActionComplate(1));
  EXPECT_EQ(levels().MaxLevel, 2);

  const float coins = player.m_Coin, keys = player.KeyNum;
  // The way on stays hidden until a card has been taken.
  EXPECT_FALSE(On(ViewName::Win, "Btn_Skip")->IsActive());
  Tap(ViewName::Win, "Mission_ui_card2");  // or "Take" below it
  Pass(0.5f);
  EXPECT_EQ(CardsWith("Icon"), "2") << "the others have not turned yet";
  Pass(1.5f);
  Tap(On(ViewName::Win, "Mission_ui_card2")->Find("Btn_DoubleReward"));  // the advert ends at once here
  Pass(1.5f);
  const float paid = player.m_Coin - coins + player.KeyNum - keys;
  EXPECT_GT(paid, 0);
  // The doubled reward is twice a whole number, so an odd sum would mean that it was paid once.
  EXPECT_EQ(static_cast<int>(paid) % 2, 0);
  // After the first card another can be had for an advert, and it has to add to what was already
  // paid.
  Tap(ViewName::Win, "Btn_Get1");
  EXPECT_GT(player.m_Coin - coins + player.KeyNum - keys, paid);
  EXPECT_FALSE(On(ViewName::Win, "Btn_Get1")->IsActive());
  EXPECT_EQ(CardsWith("Taken"), "12");

  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_EQ(player.m_ActionLevel, 2);
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(game.IsGaming());
}

TEST_F(PlayFlow, AReplayOrANewChallengeLeadsToTheLevelList) {
  // Completed before the level starts, so this win is a replay and brings no cards. A visit to
  // Hell must not make them appear either.
  player.SetActionComplate(1);
  Begin();
  OpenWin();
  Pass(3);
  EXPECT_EQ(CardsWith("Back"), "");
  VisitHell();
  EXPECT_EQ(CardsWith("Back"), "");
  EXPECT_FALSE(On(ViewName::Win, "BestReward")->IsActive());
  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
  hub.m_UIMgr->CloseView(ViewName::SelectAction);

  player.m_CurActionLevel = player.m_ActionLevel = 2;
  Open<WinView>(ViewName::Win);
  // The cards of a first win would keep this button hidden, so it is switched on by hand to reach
  // the choice of the next screen.
  On(ViewName::Win, "Btn_Skip")->SetActive(true);
  Tap(ViewName::Win, "Btn_Skip");
  Pass(0.5f);
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
  // Level 2 opens a challenge, so the player is taken to the list and is not moved on to level 3.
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
  // Near enough to the end for one win to fill the bar, which stops at exactly 1. The cards wait
  // until the skin screen is closed, and the bar then starts again from 0.
  player.m_SkinProgress = 0.9f;
  Begin();
  Open<WinView>(ViewName::Win);
  Pass(4);
  EXPECT_TRUE(IsOpen(ViewName::SkinReward));
  EXPECT_EQ(player.m_SkinProgress, 1);
  EXPECT_EQ(CardsWith("Back"), "");
  Tap(ViewName::SkinReward, "Btn_Skip");
  EXPECT_EQ(player.m_SkinProgress, 0);
  EXPECT_EQ(CardsWith("Back"), "123");
}

TEST_F(PlayFlow, ARowWithAnEmptyListDoesNotLoseTheWin) {
  std::filesystem::remove(folder / "Table/JoyReward");
  // Each card draws from a list of its own, and the second has nothing to draw. The win must still
  // be saved and the way on opened, with the row named in the log.
  GiveSheet("JoyReward", R"({"ID": 1, "Reward1": [10050], "Reward2": [], "Reward3": [10050]})");
  Begin();
  OpenWin();
  EXPECT_THAT(LogBook::TakeErrors(), testing::ElementsAre(testing::HasSubstr("JoyReward 1")));
  EXPECT_THAT(TableMgr::Instance().Check(), testing::Contains(testing::HasSubstr("without a reward")));
  EXPECT_TRUE(levels().IsActionComplate(1));
  EXPECT_TRUE(On(ViewName::Win, "Btn_Skip")->IsActive());
}

TEST_F(PlayFlow, AVisitToHellRightAfterTheCardKeepsTheWayOn) {
  Begin();
  OpenWin();
  Tap(ViewName::Win, "Btn_Get11");
  Pass(2);
  Tap(OnCard(1, "Btn_RealGetReward"));
  Pass(0.4f);
  // The button would come a little later. Leaving at this moment cuts that wait short, so the
  // return has to finish it: button on, and all three cards turned.
  ASSERT_FALSE(On(ViewName::Win, "Btn_Skip")->IsActive());
  VisitHell();
  EXPECT_TRUE(On(ViewName::Win, "Btn_Skip")->IsActive());
  EXPECT_EQ(CardsWith("Icon"), "123");
}

TEST_F(PlayFlow, InThePlainVariantCardsTurnOneByOne) {
  Begin();
  // Has to come before the win screen opens, so that its cards follow this variant.
  levels().InitAbTest(false);
  OpenWin();
  const float before = Wealth();
  Tap(ViewName::Win, "Btn_Get31");
  Pass(1.2f);
  EXPECT_EQ(CardsWith("Icon"), "3");
  // In this variant the card pays as soon as it turns, with no choice between single and double,
  // and the button to go on is there right away.
  EXPECT_EQ(Wealth() - before, Amount(3));
  EXPECT_TRUE(On(ViewName::Win, "Btn_Skip")->IsActive());
  Tap(ViewName::Win, "Btn_Get1");
  Pass(1.2f);
  EXPECT_EQ(CardsWith("Icon"), "123");
  EXPECT_EQ(CardsWith("Taken"), "13");
  Tap(ViewName::Win, "Btn_Get2");
  EXPECT_EQ(Wealth() - before, Amount(1) + Amount(2) + Amount(3));
}

TEST_F(PlayFlow, TheCardsReportInTheirOrder) {
  const auto sdk = std::make_shared<RecordedSdk>();
  sdk->answers["getInstance"] = sdk;
  sdk->answers["adAvailable"] = true;
  Bridge::Connect([&](const std::string&) { return sdk; }, std::make_shared<RecordedSdk>());
  hub.m_GSdk->Init();
  // Boils the recorded calls down to three words in the order they were sent, and skips the rest.
  // Reading also empties the record, so the second use below starts from nothing.
  const auto told = [&] {
    std::string words;
    for (const std::string& call : sdk->Calls()) {
      if (call.starts_with("displayAd")) words += "advert ";
      if (call.find("结算翻牌获取") != call.npos) words += "paid ";
      if (call.find("功能_结算翻牌") != call.npos) words += "offer ";
    }
    return words;
  };
  Begin();
  OpenWin();
  Tap(ViewName::Win, "Btn_Get11");
  Pass(2);
  Tap(OnCard(1, "Btn_DoubleReward"));
  // The recorder does not end adverts, so the reward is paid after this report.
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Doublereward"})");
  Pass(1);
  EXPECT_EQ(told(), "advert paid offer paid ");
  Tap(ViewName::Win, "Btn_Get2");
  // The advert for the second card has not ended, so there is no "paid" here.
  EXPECT_EQ(told(), "advert offer ");
  sdk->answers.clear();
}

TEST_F(PlayFlow, ASkipThatCannotBePaidIsPaleButAnAdvertSkips) {
  Begin();
  player.KeyNum = 0;
  level().Failed();
  Pass(1.5f);
  EXPECT_LT(AlphaOf(On(ViewName::Failed, "btn_Skip")), 1);
  // The end of an advert shown for something else must leave the failed screen open.
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Wheel"})");
  EXPECT_TRUE(IsOpen(ViewName::Failed));
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Skip"})");
  EXPECT_FALSE(IsOpen(ViewName::Failed));
  EXPECT_TRUE(IsOpen(ViewName::Win));
}

TEST_F(PlayFlow, ALossShowsWhoGotAwayAndCanBeSkipped) {
  Begin();
  for (int i = 0; i < 6; ++i) Build("Game/People", levels().m_Action);
  Pass(0.6f);
  level().Failed();
  Pass(1.5f);
  ASSERT_TRUE(IsOpen(ViewName::Failed));
  // Six people were in the level, but the screen has room for four.
  EXPECT_EQ(On(ViewName::Failed, "PeopleOut")->ChildCount(), 4);
  EXPECT_EQ(player.m_FailedTimes, 1);
  Tap(ViewName::Failed, "btn_Retry");
  Pass(1);
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  EXPECT_TRUE(game.IsGaming());
  EXPECT_THAT(level().listPeople, testing::IsEmpty());  // the runners of the screen are none of the level's

  level().Failed();
  Pass(1.5f);
  // Exactly the price, so the skip must succeed and leave no keys.
  player.KeyNum = TableMgr::Instance().SkipCost();
  Tap(ViewName::Failed, "btn_Skip");
  EXPECT_EQ(player.KeyNum, 0);
  EXPECT_TRUE(IsOpen(ViewName::Win));
}

TEST_F(PlayFlow, ADroppedDeathAnimationIsOfferedOnce) {
  // Level 2 is the one that drops a death animation.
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
  // The player owns the animation by now, so the same win has nothing more to offer.
  EXPECT_FALSE(IsOpen(ViewName::ActionGot));
}

TEST_F(PlayFlow, AHintThatGoesWithARestartHasBeenPaidFor) {
  Give("Action/Quiet", R"({"QuietLevel": {}, "children": [{"name": "door"}]})");
  GiveSheet("Help", R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "door"})");
  Begin();
  player.KeyNum = TableMgr::Instance().HintCost();
  // The first round uses up the keys. The other two have none left, so the hint can appear in them
  // just because it is already paid for.
  for (int times = 0; times < 3; ++times) {
    Tap(ViewName::GamePlay, "Btn_Notice");
    EXPECT_TRUE(hints().isHelping);
    EXPECT_EQ(player.KeyNum, 0);
    Tap(ViewName::GamePlay, "btn_Restart");
    EXPECT_FALSE(hints().isHelping);
  }
  Tap(ViewName::GamePlay, "Btn_Notice");
  // Carrying out the step uses the hint up. The next one costs keys again, and with none left the
  // Notice screen opens.
  hints().DoStep(1);
  Tap(ViewName::GamePlay, "btn_Restart");
  Tap(ViewName::GamePlay, "Btn_Notice");
  EXPECT_TRUE(IsOpen(ViewName::Notice)) << "one that was followed is paid for anew";
}

TEST_F(PlayFlow, ANewStartLeavesNoSoulBehind) {
  Give("Action/Soul", R"({"Soul": {"spine": "spine", "soul_FX": "spine"}, "children": [{"id": "spine"}]})");
  Begin();
  // Souls hang below the game screen and not below the level. The screen outlives a restart, so
  // they would stay behind if they were not removed on purpose.
  const auto soul = [&] { return hub.m_UIMgr->GetView(ViewName::GamePlay)->m_UI->GetBelow<Soul>(); };
  // Three at once, so that some may still be waiting when the restart comes.
  for (int i = 0; i < 3; ++i) hub.m_EventMgr->DisEvent(EventName::Soul, levels().m_Action);
  ASSERT_TRUE(soul());
  Tap(ViewName::GamePlay, "btn_Restart");
  Pass(0.5f);
  EXPECT_FALSE(soul()) << "nor any that waited for its turn";
}

TEST_F(PlayFlow, TheTutorialGoesOnStepByStep) {
  GiveSheet("Help", R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "Quiet"})");
  // With the key gone the lesson counts as not yet seen, and it opens together with the game
  // screen.
  Store::Delete("GuideAction1");
  Begin();
  ASSERT_TRUE(IsOpen(ViewName::Guide));
  EXPECT_TRUE(game.IsGuide);
  Tap(ViewName::GamePlay, "btn_Back");
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  Tap(ViewName::Guide, "Btn_NextGuide");
  Pass(1);
  EXPECT_TRUE(On(ViewName::Guide, "TargetPage")->IsShown());
  // The second tap of the pair must not carry over into the next step and end it unseen.
  DoubleTap(ViewName::Guide, "btn_GotIt");
  const Ref<Node> bubble = On(ViewName::Guide, "Guide2")->Find("dialogue");
  EXPECT_EQ(AlphaOf(bubble), 0) << "it waits for the page to leave";
  Pass(1);
  ASSERT_TRUE(IsOpen(ViewName::Guide));
  EXPECT_EQ(AlphaOf(bubble), 1);
  EXPECT_FALSE(On(ViewName::Guide, "TargetPage")->IsShown());
  Raise(EventName::GuideFinished);
  EXPECT_TRUE(game.IsGuide) << "the touch that ends the lesson is no other move";
  Pass(0.05f);
  EXPECT_FALSE(game.IsGuide);
  Pass(0.5f);
  EXPECT_FALSE(IsOpen(ViewName::Guide));
}

TEST_F(PlayFlow, TheTutorialEndsWithItsLevel) {
  Store::Delete("GuideAction3");
  Begin(3);
  Tap(ViewName::Guide, "btn_GotIt");
  Pass(2);
  EXPECT_TRUE(On(ViewName::Guide, "bulb")->IsShown());
  // The level is won in the middle of the lesson. The guide has to close and give up IsGuide,
  // although its own end was never reached.
  level().SetKillNum(1);  // the finger was never tapped
  Pass(1);
  EXPECT_FALSE(IsOpen(ViewName::Guide));
  EXPECT_FALSE(game.IsGuide);
}
