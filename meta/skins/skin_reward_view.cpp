/*
 * Offers one skin for an advert and returns to the win screen. InitSkin picks the skin when the
 * screen opens. Skipping and a finished advert share OnClickLoseIt, which uses up the offer; the
 * advert then also grants the skin.
 */
#include "meta/skins/skin_reward_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/reaper.h"
#include "screens/ui_manager.h"

void SkinRewardView::Init() {
  Create("UI/SkinRewardUI");
  OnClick("Btn_Skip", &SkinRewardView::OnClickLoseIt);
  const Ref<AdvertButton> advert = Part("btn_Get")->Add<AdvertButton>();
  advert->Init({Adsit::GetSkin, "物品_皮肤结算进度获取", "物品"}, {this, &SkinRewardView::AdMoiveEnd});
  InitSkin();
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
  advert->ReportShow();
}

void SkinRewardView::InitSkin() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  const std::vector<int>& candidates = TableMgr::Instance().GetSkinReward(player.NextSkinOffer())->SkinId;
  // Takes the first skin in the sheet's order that is still locked: from 3, 5 and 8 with 3 owned,
  // it is 5. If none is locked, `_getSkin` keeps its starting value 1.
  const auto lacking = std::ranges::find_if(candidates, [&](int id) { return !player.SkinIsUnlocked(id); });
  if (lacking != candidates.end()) _getSkin = *lacking;
  ShowSmallReaper(Part("Death"), _getSkin)->node.SetLocalPosition({-23, -99});
}

void SkinRewardView::AdMoiveEnd() {
  OnClickLoseIt();
  Hub().m_GameMgr->IsSeeAdInAction = true;
  GrantSkin(_getSkin);
}

void SkinRewardView::OnClickLoseIt() {
  // The offer is used up only on the way out, not in Init, so a game closed while this screen is
  // open makes the offer again.
  Hub().m_GameDataMgr->GetSkinCount();
  Hub().m_GameDataMgr->m_SkinProgress = 0;
  UIManager& screens = *Hub().m_UIMgr;
  screens.CloseView(ViewName::SkinReward);
  if (const Ref<ViewBase> win = screens.GetView(ViewName::Win)) win->BackToMe();
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}
