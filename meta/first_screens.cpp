// The first state of the screens around the levels: each opens, keeps its promises to the rest of the game,
// and leads on.

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "meta/box_reward_view.h"
#include "meta/puzzle_view.h"
#include "meta/rotarytable_view.h"
#include "meta/sign_in_reward_view.h"
#include "meta/skin_select_view.h"
#include "screens/main_view.h"
#include "screens/ui_manager.h"
#include "screens/win_view.h"

namespace {
UIManager& Screens() { return *Hub().m_UIMgr; }
void HideBanner() { Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false); }
/// Screens above Hell leave the banner as it is there.
void HideBannerUnlessInHell() {
  if (Screens().m_Preview != ViewName::Hell) HideBanner();
}
void TellMain() {
  if (const Ref<ViewBase> main = Screens().GetView(ViewName::Main)) main->BackToMe();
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

// -- Wheel, puzzles, calendar, chests

void RotarytableView::Init() {
  Create("UI/RotarytableUI");
  OnClick("btn_Back", &RotarytableView::OnClickBack);
}

void RotarytableView::OnClickBack() { Screens().CloseView(ViewName::Rotarytable); }

void PuzzleView::Init() {
  Create("UI/Puzzle/PuzzleUI");
  OnClick("btn_Back", &PuzzleView::OnClickBack);
}

void PuzzleView::OnClickBack() {
  Screens().CloseView(ViewName::Puzzle);
  TellMain();
}

void SignInRewardView::Init() {
  Create("UI/SignInRewardUI");
  OnClick("btn_Close", &SignInRewardView::OnClickClose);
  GameDataMgr& player = *Hub().m_GameDataMgr;
  if (!player.SignInFirstPop()) return;
  player.SetTriggerDay();
  player.SetSignInFirstPop();
}

void SignInRewardView::OnClickClose() {
  Screens().CloseView(ViewName::SignInReward);
  TellMain();
}

void BoxRewardView::Init() {
  Create("UI/BoxRewardUI");
  OnClick("btn_Back", &BoxRewardView::OnClickBack);
}

void BoxRewardView::OnClickBack() {
  HideBanner();
  Screens().CloseView(ViewName::BoxReward);
  Screens().Show(ViewName::Win, std::make_shared<WinView>());
}
