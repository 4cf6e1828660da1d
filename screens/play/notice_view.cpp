#include "screens/play/notice_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/text.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/fly_effect.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

namespace {
int HintCost() { return TableMgr::Instance().HintCost(); }
}  // namespace

void NoticeView::Init() {
  Create("UI/NoticeUI");
  m_NoticeUI = m_UI->Add<ViewUI>();
  OnClick("btn_Close", &NoticeView::OnClickClose);
  OnClick("btn_Tips", &NoticeView::OnClickTips);
  btn_Tips = Part("btn_Tips");
  const Ref<AdvertButton> advert = Part("btn_Ads")->Add<AdvertButton>();
  advert->Init({Adsit::MoreBrain, "道具_提示获取脑力点", "道具"}, {this, &NoticeView::OnAdvertEnd});
  Part<Text>("Txt_Gain")->text = Join("+", HintCost());
  if (Hub().m_GameDataMgr->KeyNum < HintCost()) {
    advert->node.SetActive(true);
    advert->ReportShow();
  } else {
    btn_Tips->SetActive(true);
  }
  if (const Ref<GameView> game = Hub().m_UIMgr->GetView<GameView>(ViewName::GamePlay))
    brainPos = game->brainPos;
}

void NoticeView::OnAdvertEnd() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  Hub().m_EventMgr->DisEvent(EventName::UpdateKey, FlyData(player.KeyNum, btn_Tips, brainPos));
  player.KeyNum += HintCost();
  VornelEvent::Instance().GetCoin(CoinType::Key, "引导广告获取", HintCost());
  OnClickClose();
  Hub().m_GameMgr->IsSeeAdInAction = true;
}

void NoticeView::OnClickTips() {
  OnClickClose();
  if (!Hub().m_GameMgr->m_HelpMgr->Help()) return;
  Hub().m_GSdk->MyEvent(std::to_string(Hub().m_GameDataMgr->m_CurActionLevel), LogEventType::LevelKey);
  Hub().m_GameDataMgr->KeyNum -= HintCost();
}

void NoticeView::OnClickClose() { m_NoticeUI->Leave(ViewName::Notice, "NoticeUI_anim_4", 0.5f); }
