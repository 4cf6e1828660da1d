/*
 * Builds the screen after a lost level and leads out of it. Retry resets the game and enters the
 * level again. A skip, paid with keys or earned by an advert, calls BeginEnd on the player data
 * and then goes through Skip to the success screen. The advert's answers arrive as events.
 */
#include "screens/play/failed_view.h"

#include "core/adverts.h"
#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/text.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/level_name.h"
#include "screens/parts/people_row.h"
#include "screens/parts/reaper.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

namespace {
int SkipCost() { return TableMgr::Instance().SkipCost(); }
}  // namespace

void FailedView::Init() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  Create("UI/FailedUI");
  OnClick("btn_Retry", &FailedView::OnClickRetry);
  OnClick("btn_Skip", &FailedView::OnClickSkip);
  btn_Skip = Part<Button>("btn_Skip");
  // Holding exactly the price is enough: at a cost of 2, the button works with 2 keys and not with
  // 1.
  btn_Skip->isInteractable = player.KeyNum >= SkipCost();
  Part<Text>("Txt_Skip")->text = Join("×", SkipCost());
  Hub().m_GSdk->MyEvent(std::to_string(player.m_CurActionLevel), LogEventType::LevelFaild);
  if (Hub().m_GameMgr->m_ActionMgr->IsActionComplate(player.m_ActionLevel)) btn_Skip->node.SetActive(false);
  ShowLevelName(Part<Text>("lbl_ActionLevel"), player.m_CurActionLevel);
  InitPeopleOut();
  player.m_FailedTimes += 1;
}

void FailedView::OnRegister() {
  Hub().m_EventMgr->AddEvent(EventName::AdMoiveEnd, {this, &FailedView::AdMoiveEnd});
  Hub().m_EventMgr->AddEvent(EventName::AdClose, {this, &FailedView::AdClose});
}

void FailedView::OnUnRegister() {
  // Needs the same pairs of event and method as OnRegister, or a listener would outlast the
  // screen.
  Hub().m_EventMgr->RemoveEvent(EventName::AdMoiveEnd, {this, &FailedView::AdMoiveEnd});
  Hub().m_EventMgr->RemoveEvent(EventName::AdClose, {this, &FailedView::AdClose});
}

void FailedView::InitPeopleOut() {
  ShowPeople(Part("PeopleOut"), Hub().m_GameMgr->m_ActionMgr->m_ActionBase->listPeopleOut,
             AnimationType::Run1);
}

void FailedView::InitSkin() { ShowSmallReaper(Part("DeathPos")); }

void FailedView::OnClickRetry() {
  // Comes before Enter, which sets the state to Ready and shows a new level screen.
  Hub().m_GameMgr->Reset();
  GameView::Enter();
}

void FailedView::OnClickSkip() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  // The button's state dates from Init, and AdClose enables it without looking at the keys, so the
  // price is checked again here.
  if (player.KeyNum < SkipCost()) return;
  player.BeginEnd();  // first, so that nobody pays for nothing
  player.KeyNum -= SkipCost();
  VornelEvent::Instance().CostCoin(CoinType::Key, "失败跳过", SkipCost());
  Skip();
}

void FailedView::AdMoiveEnd(const Payload& result) {
  // Adverts of other sites raise this event, too. No keys are taken on this way.
  if (!IsAdFor(result, Adsit::Skip)) return;
  Hub().m_GameDataMgr->BeginEnd();
  Skip();
}

void FailedView::AdClose(const Payload& result) {
  if (IsAdFor(result, Adsit::Skip)) btn_Skip->isInteractable = true;
}

void FailedView::Skip() {
  Hub().m_UIMgr->CloseView(ViewName::Failed);
  Hub().m_UIMgr->ShowSucess();
}
