/*
 * Opens the level list and reads its tiles back as text: a caption, and the signs that are active.
 * The store and the levels are set up before the list opens, and a later change to them is looked
 * at by closing the list and opening it anew. The grid holds the normal levels first, then two
 * challenges, then one tile for what is still to come, so tile indexes follow from the length of
 * listActionNormal. Pass moves time on, which lets slides, reveals and picture loading be caught
 * halfway.
 */
#include "engine/widgets/scroll_view.h"
#include "screens/menus/main_view.h"
#include "screens/menus/select_action_view.h"
#include "tests/core/recorded_sdk.h"
#include "tests/screens/playing_stage.h"

namespace {
class LevelListTest : public PlayingStage {
 protected:
  void SetUp() override {
    Start();
    // The first two levels count as opened and completed. The third stays locked, and Challenge 1,
    // which waits for level 2, is within reach.
    for (const char* key : {"ActionLock_1", "ActionLock_2", "ActionComplate1", "ActionComplate2"})
      Store::SetInt(key, 1);
  }
  Ref<Node> Tile(int index) { return On(ViewName::SelectAction, "Grid")->Child(index); }
  std::string Caption(int index) { return Tile(index)->Find("lbl_ActionLevel")->Get<Text>()->text; }
  /// Which of its signs a tile shows.
  std::string Signs(int index) {
    std::string shown;
    // The order of this list sets the order in the result, and each name brings a trailing space:
    // an open, completed level reads "unLock Complte ".
    for (const char* sign :
         {"unLock", "Lock", "Challenge", "LockChallenge", "btn_Free", "Next", "Complte", "ComingSoon"})
      if (Tile(index)->Find(sign)->IsActive()) shown += std::string(sign) + " ";
    return shown;
  }
};
}  // namespace

TEST_F(LevelListTest, EveryTileTellsWhereThePlayerStands) {
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  ASSERT_EQ(On(ViewName::SelectAction, "Grid")->ChildCount(), 6);
  EXPECT_EQ(Caption(1), "Level 2");
  EXPECT_EQ(Signs(1), "unLock Complte ");
  EXPECT_EQ(Caption(3), "Challenge 2");
  EXPECT_EQ(Signs(3), "unLock Challenge btn_Free ");
  EXPECT_EQ(Signs(4), "Lock ");
  EXPECT_EQ(Signs(5), "ComingSoon ");

  Store::SetInt("ActionComplate2", 0);
  hub.m_UIMgr->CloseView(ViewName::SelectAction);
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  EXPECT_EQ(Signs(2), "Challenge LockChallenge ");
  EXPECT_EQ(Tile(2)->Find("lbl_Notice")->Get<Text>()->text, "after\nlevel 2");
}

TEST_F(LevelListTest, AnAdvertOpensAChallengeForGood) {
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  Tap(Tile(3)->Find("lbl_ActionLevel"));
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
  Tap(Tile(3)->Find("btn_Free"));
  EXPECT_EQ(Signs(3), "unLock Challenge Next ");
  EXPECT_EQ(Signs(2), "unLock Challenge btn_Free ");
  // Opened anew, the list has to show what was saved, not the tile that was redrawn a moment ago.
  hub.m_UIMgr->CloseView(ViewName::SelectAction);
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  Tap(Tile(3));
  EXPECT_FALSE(IsOpen(ViewName::SelectAction));
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  // Challenges sit at 1000 plus their number, so Challenge 2 is 1002, while its row has an
  // ActionLevel of its own, 6.
  EXPECT_EQ(player.m_ActionLevel, 1002);
  EXPECT_EQ(levels().m_TdAction->ActionLevel, 6);
}

/// On a phone the advert comes later, and the player may have tapped something else by then.
TEST_F(LevelListTest, AnAdvertOpensTheChallengeThatAskedForIt) {
  const auto sdk = std::make_shared<RecordedSdk>();
  sdk->answers["getInstance"] = sdk;
  sdk->answers["adAvailable"] = true;
  Bridge::Connect([&](const std::string&) { return sdk; }, std::make_shared<RecordedSdk>());
  hub.m_GSdk->Init();
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  // Calls hands over the record and empties it, so what was sent up to here is not counted below.
  sdk->Calls();
  Tap(Tile(2)->Find("btn_Free"));
  // Tapped while the first advert is still out, so it must neither ask for another nor take over
  // the reward.
  Tap(Tile(3)->Find("btn_Free"));
  EXPECT_EQ(std::ranges::count(sdk->Calls(), "displayAd(\"UnlockLevel\")"), 1);
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Wheel"})");
  EXPECT_EQ(Signs(2), "unLock Challenge btn_Free ");
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"UnlockLevel"})");
  EXPECT_EQ(Signs(2), "unLock Challenge Next ");
  EXPECT_EQ(Signs(3), "unLock Challenge btn_Free ");
  // The recorder holds itself under getInstance. Emptying the answers breaks that ring of shared
  // pointers, so it can be freed.
  sdk->answers.clear();
}

TEST_F(LevelListTest, NewChallengesAreRevealedInTurn) {
  player.m_ActionLevel = 2;
  hub.m_UIMgr->Show(ViewName::SelectAction, std::make_shared<SelectActionView>(ViewName::Win, true));
  EXPECT_TRUE(On(ViewName::SelectAction, "UnLockChallengeNotice")->IsActive());
  EXPECT_EQ(Signs(2), "Challenge LockChallenge btn_Free ");
  Pass(0.6f);
  // Halfway through the reveal the cover and the open sign are both active on tile 2, while tile 3
  // has not had its turn.
  EXPECT_EQ(Signs(2), "unLock Challenge LockChallenge btn_Free ");
  EXPECT_EQ(Signs(3), "Challenge LockChallenge btn_Free ");
  Pass(3.5f);
  EXPECT_EQ(Signs(3), "unLock Challenge btn_Free ");
  Tap(ViewName::SelectAction, "btn_Back");
  EXPECT_TRUE(IsOpen(ViewName::Main));
}

TEST_F(LevelListTest, ScrollsToTheCurrentLevel) {
  const auto position = [&] {
    return On(ViewName::SelectAction, "Scroll View")->Get<ScrollView>()->Position().y;
  };
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Win, false, true);
  EXPECT_EQ(position(), 1);  // all of a short list shows
  hub.m_UIMgr->CloseView(ViewName::SelectAction);

  const auto first = levels().listActionNormal[0];
  // With 60 copies in front, the row that was third moves from index 2 to 62. The list has to end
  // near the bottom, where the position is 0, and not at the third tile.
  for (int i = 0; i < 60; ++i) levels().listActionNormal.insert(levels().listActionNormal.begin(), first);
  player.m_ActionLevel = 3;
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Win, false, true);
  EXPECT_LT(position(), 0.1f);
  EXPECT_FALSE(On(ViewName::SelectAction, "img_Arrow")->IsActive());
}

TEST_F(LevelListTest, TheArrowStartsNoLevel) {
  levels().listActionNormal.assign(30, levels().listActionNormal[0]);
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  // A tap that fell through the arrow to a tile beneath would start that level and close the list.
  Tap(ViewName::SelectAction, "img_Arrow");
  EXPECT_TRUE(IsOpen(ViewName::SelectAction));
}

TEST_F(LevelListTest, LoadsOnlyThePicturesThatShow) {
  const auto loaded = [&] {
    std::vector<int> tiles;
    for (int i = 0; i < On(ViewName::SelectAction, "Grid")->ChildCount(); ++i) {
      const SpriteRef shown = Tile(i)->Find("spr_Action")->Get<Image>()->GetSprite();
      if (shown != LoadSprite("UI/Pieces/level-picture")) tiles.push_back(i);
    }
    return tiles;
  };
  auto& list = levels().listActionNormal;
  // Both are copied out first, because assign replaces the entries they come from.
  const auto open = list[0], locked = list[2];
  list.assign(90, open);
  list[1] = locked;
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  const std::vector<int> atFirst = loaded();
  // The first twelve tiles are near enough to load. Tile 1 is missing because a locked level keeps
  // the placeholder.
  EXPECT_THAT(atFirst, testing::ElementsAre(0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11));

  On(ViewName::SelectAction, "Scroll View")->Get<ScrollView>()->SetPosition({0, 0});
  Pass(0.02f);
  EXPECT_THAT(loaded(), testing::Contains(89));
  // The jump to the bottom passed over tile 45 without showing it, so it must still have the
  // placeholder.
  EXPECT_THAT(loaded(), testing::Not(testing::Contains(45)));
}

TEST_F(LevelListTest, NoTouchCountsWhileItSlides) {
  game.SetGameState(GameState::Begin);
  Open<MainView>(ViewName::Main);
  Tap(ViewName::Main, "btn_SelectAction");
  Tap(ViewName::Main, "btn_Begin");
  EXPECT_FALSE(IsOpen(ViewName::GamePlay));
  Pass(0.5f);
  Tap(Tile(0));
  Tap(ViewName::GamePlay, "btn_Back");
  EXPECT_TRUE(IsOpen(ViewName::GamePlay));
  Pass(0.3f);
  Tap(ViewName::GamePlay, "btn_Back");
  EXPECT_TRUE(IsOpen(ViewName::Main));
}

TEST_F(LevelListTest, TheLastRowShowsWholeOnTallPhones) {
  Canvas::SetWindow({1080, 2400});
  levels().listActionNormal.resize(30, levels().listActionNormal[0]);
  Open<SelectActionView>(ViewName::SelectAction, ViewName::Main);
  On(ViewName::SelectAction, "Scroll View")->Get<ScrollView>()->SetPosition({0, 0});
  Pass(0.5f);
  // 30 normal levels, two challenges and the closing tile make 33, so 32 is the last index. Its
  // corner has to lie above the lower edge of the screen, y 0.
  EXPECT_GT(Canvas::WorldToScreen(Tile(32)->Corners()[0]).y, 0);
}
