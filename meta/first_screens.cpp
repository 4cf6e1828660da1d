// The first state of the screens around the levels: each opens, keeps its promises to the rest of the game,
// and leads on.

#include "core/gsdk.h"
#include "core/singleton.h"
#include "meta/box_reward_view.h"
#include "meta/rotarytable_view.h"
#include "meta/skin_select_view.h"
#include "screens/ui_manager.h"
#include "screens/win_view.h"

namespace {
UIManager& Screens() { return *Hub().m_UIMgr; }
void HideBanner() { Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false); }
/// Screens above Hell leave the banner as it is there.
void HideBannerUnlessInHell() {
  if (Screens().m_Preview != ViewName::Hell) HideBanner();
}
}  // namespace

// -- Skins

void SkinSelectView::Init() {
  Create("UI/SkinSelectUI");
  OnClick("btn_Back", &SkinSelectView::OnClickBack);
}

void SkinSelectView::OnClickBack() {
  Screens().CloseView(ViewName::SkinSelect);
  HideBannerUnlessInHell();
}

void SkinRewardView::Init() {
  Create("UI/SkinRewardUI");
  OnClick("Btn_Skip", &SkinRewardView::OnClickSkip);
}

void SkinRewardView::OnClickSkip() {
  Screens().CloseView(ViewName::SkinReward);
  if (const Ref<ViewBase> win = Screens().GetView(ViewName::Win)) win->BackToMe();
  HideBanner();
}

// -- Wheel and chests

void RotarytableView::Init() {
  Create("UI/RotarytableUI");
  OnClick("btn_Back", &RotarytableView::OnClickBack);
}

void RotarytableView::OnClickBack() { Screens().CloseView(ViewName::Rotarytable); }

void BoxRewardView::Init() {
  Create("UI/BoxRewardUI");
  OnClick("btn_Back", &BoxRewardView::OnClickBack);
}

void BoxRewardView::OnClickBack() {
  HideBanner();
  Screens().CloseView(ViewName::BoxReward);
  Screens().Show(ViewName::Win, std::make_shared<WinView>());
}
