/*
 * Fills the store from the shop sheet and pays for watched adverts. Init puts one offer in the
 * grid for each row that passes its filter, and AddOffer gives that offer its own advert button
 * and pay-out. The pay-out hands over the reward and closes the screen through OnClickClose, the
 * same way out that the back button takes. Init switches the banner on, and OnClickClose decides
 * whether it goes off again.
 */
#include "meta/store/store_view.h"

#include "core/gsdk.h"
#include "core/singleton.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/placing.h"
#include "screens/ui_manager.h"

void StoreView::Init() {
  Create("UI/StoreUI");
  OnClick("btn_Back", &StoreView::OnClickClose);
  // A row without a DropItemId must stay out, because AddOffer takes the first one without
  // looking.
  for (const auto& row : TableMgr::Instance().GetShopList())
    if (row->ISshop != 1 && row->IsFree == 0 && !row->DropItemId.empty()) AddOffer(*row);
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
}

void StoreView::AddOffer(const Td_Shop::Param& tdShop) {
  const auto reward = TableMgr::Instance().GetDropItem(tdShop.DropItemId.front());
  const Ref<Node> offer = Build("UI/StoreItem", Part("Grid"));
  ShowDropItem(*reward, ::Part<Image>(*offer, "spr_Icon"), ::Part<Text>(*offer, "lbl_Num"), "+");
  ::Part(*offer, "Extra")->SetActive(tdShop.OffPersent > 0.001f);
  ::Part<Text>(*offer, "lbl_Extra")->text = Join(tdShop.OffPersent * 100, "%");

  const auto payOut = [this, reward, offer] {
    PayDropItem(*reward, "商城广告获取", offer);
    // Closing comes last: the payment above is still given the offer's node, which belongs to this
    // screen.
    OnClickClose();
  };
  const Ref<AdvertButton> advert = ::Part(*offer, "btn_Free")->Add<AdvertButton>();
  advert->Init({Adsit::BuyBrain, "道具_商城脑力点", "道具", AdvertButton::Off::WhenShown}, {this, payOut});
  advert->ReportShow();
}

void StoreView::InitPos() {
  const Ref<Node> list = Part("Scroll View");
  list->SetOffsets({list->OffsetMin().x, Lerp(150.0f, 180.0f, TallScreenBlend())}, list->OffsetMax());
}

void StoreView::OnClickClose() {
  UIManager& screens = *Hub().m_UIMgr;
  screens.CloseView(ViewName::Store);
  // Over Hell the banner that Init switched on stays.
  if (screens.m_Preview != ViewName::Hell) Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}
