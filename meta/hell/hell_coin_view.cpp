/*
 * Offers coins for an advert. The advert button calls PayOut, which starts the coin flight, adds
 * and reports the coins, and closes the view.
 */
#include "meta/hell/hell_coin_view.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/text.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/fly_effect.h"

int HellCoinView::Reward() {
  // The label, the payment and the report all read this row, so they cannot differ.
  constexpr int rewardRow = 10006;
  return TableMgr::Instance().GetDefault(rewardRow)->intValue;
}

void HellCoinView::Init() {
  Create("UI/HellCoinUI");
  m_HellCoinUI = m_UI->Add<ViewUI>();
  OnClick("btn_Close", &HellCoinView::OnClickClose);
  Part<Text>("lbl_Coin")->text = Join("+", Reward());
  const Ref<AdvertButton> advert = Part("btn_GetCoin")->Add<AdvertButton>();
  advert->Init({Adsit::HellCoin, "道具_炼狱获取金币", "道具"}, {this, &HellCoinView::PayOut});
  if (!Hub().IsLoading) advert->ReportShow();
}

void HellCoinView::PayOut() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  // Raised before the coins are added, so the flight starts from the old balance: with 100 coins
  // and a reward of 50 it is given 100.
  Raise(EventName::UpdateCoin, FlyData(ToInt(player.m_Coin), Part("btn_GetCoin"), Part("Coin")));
  player.m_Coin += static_cast<float>(Reward());
  VornelEvent::Instance().GetCoin(CoinType::Coin, "炼狱广告获取", Reward());
  OnClickClose();
}

void HellCoinView::OnClickClose() { m_HellCoinUI->Leave(ViewName::HellCoin, "HellCoinUI_anim_3", 0.5f); }
