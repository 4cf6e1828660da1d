/*
 * Checks which shop rows the store lists and that an advert pays for the offer it was started
 * from. The tests change the table rows or the advert service, open the store, and read the
 * offers, the player's balance and the flying items.
 */
#include "meta/store/store_view.h"
#include "screens/parts/fly_effect.h"
#include "tests/core/recorded_sdk.h"
#include "tests/meta/hell_stage.h"

namespace {
class StoreScreenTest : public HellStage {
 protected:
  Ref<Node> Offer(int index, const char* name) {
    return On(ViewName::Store, "Grid")->Child(index)->Find(name);
  }
  size_t Flying() { return game.m_FlyEffectMgr->node.GetAllBelow<FlyItem>(false).size(); }
};
}  // namespace

TEST_F(StoreScreenTest, ListsOnlyWhatAnAdvertBuys) {
  TableMgr& tables = TableMgr::Instance();
  // The list is held by reference, so these changes reach the tables themselves; the store shows
  // them when it is opened the next time.
  auto& rows = tables.GetShopList();
  rows[0]->OffPersent = 0.001f;
  rows[1]->OffPersent = 0.2f;
  Open<StoreView>(ViewName::Store);
  EXPECT_EQ(TextOf(Offer(0, "lbl_Num")) + TextOf(Offer(1, "lbl_Num")), "+4+150");
  EXPECT_FALSE(Offer(0, "Extra")->IsShown());
  EXPECT_EQ(TextOf(Offer(1, "lbl_Extra")), "20%");
  Press(On(ViewName::Store, "btn_Back"));

  rows[0]->ISshop = 1;
  rows[1]->IsFree = 1;
  Open<StoreView>(ViewName::Store);
  EXPECT_EQ(On(ViewName::Store, "Grid")->ChildCount(), 0);
}

TEST_F(StoreScreenTest, AnAdvertPaysItsOwnOfferOnceAndClosesTheStore) {
  Open<StoreView>(ViewName::Store);
  ConnectPhoneWithoutAdverts();
  Press(Offer(0, "btn_Free"));
  // This result belongs to an advert of another site, so it must neither pay nor close the store.
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite":"Skip"})");
  ASSERT_TRUE(IsOpen(ViewName::Store));
  Bridge::Connect();
  Press(Offer(1, "btn_Free"));
  EXPECT_FALSE(IsOpen(ViewName::Store));
  EXPECT_EQ(player.m_Coin, 150);
  EXPECT_EQ(player.KeyNum, 9);
  EXPECT_GE(Flying(), 5);
  // Lets the first items land, so that the count below sees the second purchase alone. Two lots of
  // five or more would exceed 7.
  Pass(3);

  OpenHell();  // whose counters hear of the gain, too
  Press(On(ViewName::Hell, "btn_AddCoin"));
  Press(Offer(0, "btn_Free"));
  EXPECT_EQ(player.KeyNum, 13);
  EXPECT_THAT(Flying(), testing::AllOf(testing::Ge(5), testing::Le(7)));
}
