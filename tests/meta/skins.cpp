/*
 * Checks how outfits and death animations are shown, won and put on, and how the win screen offers
 * new outfits. SkinScreenTest works on the selection screen: it finds tiles by tab, page and
 * place, and reads the pages and the preview back from the node tree. SkinOfferTest opens the win
 * screen or the offer itself and tells the outfit by the rig of its skeleton. Unlocks are set on
 * the player before a screen opens, because the screen is built from them.
 */
#include "meta/skins/skin_reward_view.h"
#include "screens/parts/reaper.h"
#include "screens/play/win_view.h"
#include "tests/core/recorded_sdk.h"
#include "tests/meta/collecting_stage.h"

namespace {
class SkinScreenTest : public CollectingStage {
 protected:
  void SetUp() override { Start(); }

  Ref<Node> Part(const char* name) { return On(ViewName::SkinSelect, name); }
  // Pages count from 1 and places from 0. Skin tiles do not stand in order of id: skin 5 is at
  // place 1 of the first page. The first four death animations do, at id - 1.
  Ref<Node> Tile(const char* tab, int page, int place) {
    return Part(tab)->Find("Content")->Child(page - 1)->Child(place);
  }
  /// A letter for each page: "-o-" while the second of three is in view and has the dot.
  std::string Pages(const char* tab) {
    // Lets a page that is still sliding come to rest, since a position read on the way would match
    // no page.
    Pass(1.5f);
    std::string pages;
    for (const Ref<Node>& page : Part(tab)->Find("Content")->Children()) {
      const bool isInView = std::abs(page->Position().x) < 0.5f;
      const bool hasDot = Part(tab)->Find("PagePoints")->Child(page->Index())->Child(0)->IsShown();
      // A question mark means that the dot and the page in view disagree, so a mismatch fails the
      // comparison instead of passing for either state.
      pages += isInView != hasDot ? '?' : hasDot ? 'o' : '-';
    }
    return pages;
  }
  Ref<Skeleton> Preview() { return Part("iconRoot")->GetBelow<Skeleton>(); }
};

class SkinOfferTest : public CollectingStage {
 protected:
  void SetUp() override { Start(); }
  std::string Offered() { return On(ViewName::SkinReward, "Death")->GetBelow<Skeleton>()->RigPath(); }
};
}  // namespace

TEST_F(SkinScreenTest, OnlyOwnedSkinsArePutOn) {
  player.UnlockSkin(5);
  Enter("btn_Skin");
  EXPECT_EQ(TextOf(Part("Skin"), "Txt_PageContent"), "Hidden in chests");
  EXPECT_TRUE(Shows(Tile("Skin", 1, 2), "img_Locked"));
  Press(Tile("Skin", 1, 2));
  EXPECT_EQ(player.m_CurSkinID, 1);

  Press(Tile("Skin", 1, 1));
  EXPECT_EQ(player.m_CurSkinID, 5);
  EXPECT_EQ(Preview()->RigPath(), "Spine/reaper/King");
  EXPECT_TRUE(Shows(Tile("Skin", 1, 1), "Img_Selected"));
  EXPECT_FALSE(Shows(Tile("Skin", 1, 0), "Img_Selected"));

  // This button puts another outfit in place of skin 5: the mark leaves the tile, and the main
  // screen ends up with the Angel rig instead of King.
  Press(Part("Btn_StoreSkin"));
  EXPECT_FALSE(Shows(Tile("Skin", 1, 1), "Img_Selected"));
  Press(Part("btn_Back"));
  EXPECT_FALSE(IsOpen(ViewName::SkinSelect));
  EXPECT_EQ(hub.m_UIMgr->GetView(ViewName::Main)->m_UI->GetBelow<Skeleton>()->RigPath(),
            "Spine/reaper/Angel");
}

TEST_F(SkinScreenTest, OpensAtWhatIsWornAndTurnsPages) {
  player.UnlockSkin(8);
  player.m_CurSkinID = 8;
  player.CurActionId = 5;
  Enter("btn_Skin");
  EXPECT_EQ(Pages("Skin"), "--o");
  // 750 to the right is enough to turn back one page; the later drag of 300 is not, and the page
  // returns to its place.
  finger.Drag({150, 390}, {900, 390}, 0.3f);
  EXPECT_EQ(Pages("Skin"), "-o-");
  EXPECT_EQ(TextOf(Part("Skin"), "Txt_PageContent"), "Won at the end of a level");
  finger.Drag({150, 390}, {450, 390}, 0.3f);
  EXPECT_EQ(Pages("Skin"), "-o-");
  // The first press goes from the second page to the first, and the next one must stay there
  // instead of running off the end.
  for (int i = 0; i < 2; ++i) Press(Part("Skin")->Find("btn_Left"));
  EXPECT_EQ(Pages("Skin"), "o--");

  Press(Part("ActionTab"));
  // The tab opens at the animation that is worn: 5 is on the second page, as the first one holds 1
  // to 4.
  EXPECT_EQ(Pages("Action"), "-o-");
  Press(Part("Action")->Find("btn_Right"));
  EXPECT_EQ(Pages("Action"), "--o");
}

TEST_F(SkinScreenTest, ADeathAnimationIsSeenThenWonThenPutOn) {
  player.SetActionComplate(2);  // which drops the second
  player.SetActionUnlock(3);
  Enter("btn_Skin");
  Press(Part("ActionTab"));
  const auto tap = [&](int id, const char* button) { Press(Tile("Action", 1, id - 1)->Find(button)); };
  tap(4, "Btn_Self");
  EXPECT_FALSE(Shows(Tile("Action", 1, 3), "Btn_AdGet"));
  EXPECT_TRUE(Shows(Tile("Action", 1, 0), "Selected"));

  tap(2, "Btn_Self");
  EXPECT_EQ(player.CurActionId, 1);
  // The preview plays the clip and rests in turn. Looks 1.85 seconds apart fall on the clip, the
  // rest, the clip again and the rest again, which shows that it repeats.
  for (const char* clip : {"hammer", "idle", "hammer", "idle"}) {
    EXPECT_EQ(Preview()->Current()->clip, clip);
    Pass(1.85f);
  }

  // Animation 2 is in the preview, so winning 3 from its tile adds it without putting it on; that
  // takes a tap on the tile itself.
  tap(3, "Btn_AdGet");
  EXPECT_TRUE(player.CheckActionGot(3));
  EXPECT_FALSE(player.CheckActionGot(2));
  EXPECT_FALSE(Shows(Tile("Action", 1, 2), "Btn_AdGet"));
  EXPECT_EQ(player.CurActionId, 1);
  tap(3, "Btn_Self");
  EXPECT_EQ(player.CurActionId, 3);
  tap(2, "Btn_Self");
  tap(2, "Btn_AdGet");
  EXPECT_EQ(player.CurActionId, 2) << "the one in the preview is put on at once";

  Press(Part("SkinTab"));
  Pass(3.5f);  // when the next round would play
  EXPECT_EQ(Preview()->Current()->clip, "idle");
}

// Compares each pair of skin and death animation in the tables: the clip of the rig may differ
// from AnimTime by a hundredth of a second at most. The message names the pair that is off.
TEST_F(SkinScreenTest, EverySkinDoesEveryDeathAnimationInItsTime) {
  TableMgr& tables = TableMgr::Instance();
  for (const auto& skin : tables.GetSkinList()) {
    const Ref<Skeleton> reaper = BuildReaper(hub.m_UIMgr->m_Normal, skin->ID);
    for (const auto& action : tables.GetDeathActionList())
      EXPECT_NEAR(reaper->Length(action->AnimName), action->AnimTime, 0.01f)
          << skin->des << " " << action->AnimName;
  }
}

TEST_F(SkinOfferTest, AFullBarOffersASkinAndTheWinScreenGoesOn) {
  // One win is enough to fill the bar from here, and the four seconds let it grow until the offer
  // opens over the win screen.
  player.m_SkinProgress = 0.9f;
  Open<WinView>(ViewName::Win);
  Pass(4);
  ConnectPhoneWithoutAdverts();
  Press(ViewName::SkinReward, "btn_Get");
  ASSERT_TRUE(IsOpen(ViewName::SkinReward));
  EXPECT_FALSE(On(ViewName::Win, "Draw")->IsShown());

  Bridge::Connect();
  Press(ViewName::SkinReward, "btn_Get");
  EXPECT_FALSE(IsOpen(ViewName::SkinReward));
  EXPECT_TRUE(player.SkinIsUnlocked(2));
  EXPECT_EQ(player.m_CurSkinID, 2);
  EXPECT_TRUE(game.IsSeeAdInAction);
  EXPECT_TRUE(On(ViewName::Win, "Draw")->IsShown());
}

TEST_F(SkinOfferTest, OffersMoveOnAndPassOverWhatIsOwned) {
  player.UnlockSkin(3);
  // Skipping moves the offers on without unlocking, and one outfit can come twice running. The
  // strings are std::string because a literal cannot be joined to a plain char pointer with +.
  for (const std::string skin : {"Cook", "Clown", "Clown", "Bunny", "Cook", "Cook"}) {
    Open<SkinRewardView>(ViewName::SkinReward);
    EXPECT_EQ(Offered(), "Spine/reaper/" + skin);
    Press(ViewName::SkinReward, "Btn_Skip");
  }
  EXPECT_FALSE(player.SkinIsUnlocked(2));

  // With 2, 3, 4 and 7 owned, none of the three outfits seen above comes up again.
  for (const int id : {2, 4, 7}) player.UnlockSkin(id);
  Open<SkinRewardView>(ViewName::SkinReward);
  EXPECT_EQ(Offered(), "Spine/reaper/Reaper");
  Press(ViewName::SkinReward, "Btn_Skip");
  Open<WinView>(ViewName::Win);
  EXPECT_FALSE(On(ViewName::Win, "luckSlider")->IsShown()) << "the bar has nothing left to give";
}
