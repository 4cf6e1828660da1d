#include "screens/play/skip_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/text.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "meta/hell/hell_view.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/fly_effect.h"
#include "screens/parts/hell_badge.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"
#include "screens/view_ui.h"

/// The companion of the skip screen: it opens it, and lets it breathe after a while.
class SkipUI : public ViewUI {
 public:
  void Created() override;
  void Close() { Leave(ViewName::Skip, "SkipUI_anim_3", 0.5f); }

 private:
  void PlayIdle() { animator->Play("SkipUI_anim_2"); }
};

namespace {
int SkipCost() { return TableMgr::Instance().SkipCost(); }
int AdvertGain() { return TableMgr::Instance().HintCost(); }
}  // namespace

// -- The companion

void SkipUI::Created() {
  animator->Play("SkipUI_anim");
  After(3, &SkipUI::PlayIdle);
}

// -- The screen

void SkipView::Init() {
  Create("UI/SkipUI");
  m_SkipUI = m_UI->Add<SkipUI>();
  m_UI->Add<HellBadge>();
  OnClick("btn_Close", &SkipView::OnClickClose);
  OnClick("btn_Skip", &SkipView::OnClickSkip);
  OnClick("btn_Hell", &SkipView::OnClickHell);
  btn_Skip = Part<Button>("btn_Skip");
  RefreshSkip();
  Part("btn_Hell")->SetActive(Hub().m_GameMgr->m_ActionMgr->IsHellOpen());
  Part<Text>("Txt_Skip")->text = Join("×", SkipCost());
  Part<Text>("Txt_Gain")->text = Join("+", AdvertGain());
  if (const Ref<GameView> game = Hub().m_UIMgr->GetView<GameView>(ViewName::GamePlay))
    brainPos = game->brainPos;

  btn_GetNotice = Part<Button>("Btn_GetNotice");
  const Ref<AdvertButton> advert = btn_GetNotice->node.Add<AdvertButton>();
  advert->Init({Adsit::MoreBrain, "道具_跳过获取脑力点", "道具", AdvertButton::Off::WhenClicked},
               {this, &SkipView::OnAdvertEnd});
  advert->ReportShow();
}

void SkipView::RefreshSkip() { btn_Skip->isInteractable = Hub().m_GameDataMgr->KeyNum >= SkipCost(); }

void SkipView::OnAdvertEnd() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  Hub().m_EventMgr->DisEvent(EventName::UpdateKey, FlyData(player.KeyNum, btn_GetNotice->node, brainPos));
  player.KeyNum += AdvertGain();
  VornelEvent::Instance().GetCoin(CoinType::Key, "跳过广告获取", AdvertGain());
  RefreshSkip();
}

void SkipView::OnClickClose() { m_SkipUI->Close(); }

void SkipView::OnClickSkip() {
  const Ref<ActionBase> level = Hub().m_GameMgr->m_ActionMgr->m_ActionBase;
  if (level->isSucess) return;
  level->isSucess = true;
  OnClickClose();
  Hub().m_GameDataMgr->BeginEnd();  // first, so that nobody pays for nothing
  Hub().m_GameDataMgr->KeyNum -= SkipCost();
  VornelEvent::Instance().CostCoin(CoinType::Key, "关卡跳过", SkipCost());
  Hub().m_UIMgr->CloseView(ViewName::GamePlay);
  Hub().m_UIMgr->ShowSucess();
  Hub().m_GameMgr->SetGameState(GameState::Win);
  Hub().m_EventMgr->DisEvent(EventName::Restart);
  Hub().m_GSdk->MyEvent(std::to_string(Hub().m_GameDataMgr->m_CurActionLevel), LogEventType::LevelSkip);
}

void SkipView::OnClickHell() {
  Hub().m_UIMgr->Show(ViewName::Hell, std::make_shared<HellView>());
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
}
