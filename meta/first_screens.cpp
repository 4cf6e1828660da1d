// The first state of the screens around the levels: each opens, keeps its promises to the rest of the game,
// and leads on.

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "meta/box_reward_view.h"
#include "meta/hell_view.h"
#include "meta/puzzle_view.h"
#include "meta/rotarytable_view.h"
#include "meta/sign_in_reward_view.h"
#include "meta/skin_select_view.h"
#include "meta/store_view.h"
#include "screens/main_view.h"
#include "screens/top_bar_ui.h"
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

// -- Hell

int64_t HellFloorData::LeftTime() const { return readyAt - TimeUtil::GetNowTimeSecontFrom1970(); }

void HellView::Init() {
  Create("UI/HellUI");
  OnClick("btn_Back", &HellView::OnClickBack);
}

void HellView::BackToMe() { Part<TopBarUI>("TopBarUI")->InitData(); }

void HellView::OnClickBack() {
  HideBanner();
  if (const Ref<WinView> win = Screens().GetView<WinView>(ViewName::Win)) win->HellBack();
  Screens().CloseView(ViewName::Hell);
}

void HellGuideView::Init() {
  Create("UI/HellGuideUI");
  OnClick("btn_GotIt", &HellGuideView::OnClickGotIt);
}

void HellGuideView::OnClickGotIt() { Screens().CloseView(ViewName::HellGuideUI); }

// -- Store and skins

void StoreView::Init() {
  Create("UI/StoreUI");
  OnClick("btn_Back", &StoreView::OnClickBack);
}

void StoreView::OnClickBack() {
  Screens().CloseView(ViewName::Store);
  HideBannerUnlessInHell();
}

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
