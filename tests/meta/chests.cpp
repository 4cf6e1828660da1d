/*
 * Plays through the chest room that opens after a success, and checks bones, adverts and rewards
 * by what the screen offers and what the player ends up with. Visit prepares the sheet and the
 * bones before the screen opens; the last test calls the drawing of rewards directly.
 */
#include "meta/chests/chest_draw.h"
#include "tests/meta/collecting_stage.h"

namespace {
class ChestRoomTest : public CollectingStage {
 protected:
  void SetUp() override { Start(); }

  /// With these drops in the first set of the first visit.
  void Visit(const std::vector<int>& drops, int bones = 3) {
    TableMgr::Instance().GetRewardChest(1)->ChestList1 = drops;
    player.m_SkeletonNum = bones;
    hub.m_UIMgr->ShowSucess();
    Pass(0.5f);
  }
  Ref<Node> Part(const char* name) { return On(ViewName::BoxReward, name); }
  Ref<Node> Chest(int place) { return Part("Grid")->Child(place); }
  std::string Offers() {
    std::string shown;
    for (const char* name : {"Skeleton", "btn_Ads", "btn_Thanks", "btn_TapToContinue"})
      if (Part(name)->IsShown()) shown += name;
    return shown;
  }
};
}  // namespace

// Drops are dealt in the order of opening, not by place: chest 8, opened first, gets the first
// drop (300 coins), and chest 0 the second (500). Six drops of 300 and one of 500 make 2300.
TEST_F(ChestRoomTest, NineChestsTakeThreeBonesAndTwoAdverts) {
  const int keys = player.KeyNum;
  Visit({3, 4, 7, 3, 3, 3, 3, 3, 8}, 4);
  const std::string best = Part("skinPos")->GetBelow<Skeleton>()->RigPath();
  // The repeated press on the open chest 8 must cost no bone.
  for (const int place : {8, 8, 0}) Press(Chest(place));
  EXPECT_EQ(TextOf(Chest(8), "lbl_ItemNum") + TextOf(Chest(0), "lbl_ItemNum"), "x300x500");
  EXPECT_FALSE(Shows(Chest(8), "Img_RedBg"));
  EXPECT_TRUE(Shows(Chest(0), "Img_RedBg"));
  EXPECT_EQ(Offers(), "Skeleton");

  for (const int place : {1, 2}) Press(Chest(place));  // the second finds no bone
  EXPECT_FALSE(Shows(Chest(2), "Item"));
  EXPECT_EQ(player.KeyNum, keys + 8);
  for (const int first : {2, 5}) {
    EXPECT_EQ(Offers(), "btn_Adsbtn_Thanks");
    Press(Part("btn_Ads"));
    // Of four bones a round uses three; the advert adds three to the one left, and 1 + 3 = 4.
    EXPECT_EQ(player.m_SkeletonNum, 4);
    for (int place = first; place < first + 3; ++place) Press(Chest(place));
  }
  EXPECT_EQ(Offers(), "btn_TapToContinue");
  EXPECT_EQ(player.m_Coin, 2300);
  EXPECT_EQ(player.m_SkeletonNum, 1);
  EXPECT_EQ("Spine/reaper/" + TableMgr::Instance().GetSkin(player.m_CurSkinID)->SkinName, best);
  Press(Part("btn_TapToContinue"));
  EXPECT_TRUE(IsOpen(ViewName::Win) && !IsOpen(ViewName::BoxReward));
}

// Buttons are pressed while a bone is still in flight. Six chests of 300 coins make 1800, and the
// bones come out as 3 - 3 + 3 - 3 = 0.
TEST_F(ChestRoomTest, HasteNeitherSavesNorLosesABone) {
  Visit(std::vector(9, 3));
  const auto openThreeAndPress = [&](int first, const char* button) {
    Tap(Chest(first));
    Pass(0.2f);
    for (const int place : {first + 1, first + 2}) Tap(Chest(place));
    Pass(0.12f);
    // Makes sure that the press really comes during the flight; failing here leaves only the
    // lambda, not the test.
    ASSERT_TRUE(Part("FlyingBone"));
    Press(Part(button));
  };
  openThreeAndPress(0, "btn_Ads");
  for (const char* bone : {"skeleton1", "skeleton2", "skeleton3"}) EXPECT_TRUE(Part(bone)->IsShown());
  openThreeAndPress(3, "btn_Thanks");
  EXPECT_TRUE(IsOpen(ViewName::Win));
  EXPECT_EQ(player.m_SkeletonNum, 0);
  EXPECT_EQ(player.m_Coin, 1800);
}

TEST_F(ChestRoomTest, VisitsTakeTurnsAndHoldNoSkinThatIsOwned) {
  TableMgr& tables = TableMgr::Instance();
  tables.GetRewardChest(2)->prob = {0, 5};
  // Each call draws a whole set and counts as a visit, so asking moves the turn on.
  const auto reward = [](int chest) { return DrawChestRewards().at(chest)->ID; };
  for (const int skin : {5, 9}) player.UnlockSkin(skin);
  EXPECT_EQ(reward(2), 30006);
  EXPECT_EQ(reward(8), 10500);
  DrawChestRewards();
  EXPECT_EQ(Store::GetInt("BoxRewardTimes"), 1);
  player.UnlockSkin(6);
  // The fourth draw, compared with the first: with skin 6 owned as well, the same chest falls back
  // to the first drop of list 1000.
  EXPECT_EQ(reward(2), tables.GetRewardDrop(1000)->DropList[0]);
}
