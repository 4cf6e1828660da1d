/*
 * Offers the death animation that the current level drops. Init unlocks it and lets a small Reaper
 * play it in a loop; OnAdvertEnd records it as got and makes it the current one. Both ways out end
 * in OnLoseItBtnClick, which closes the screen and moves on to the box reward or the win screen.
 */
#include "screens/play/action_got_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/reaper.h"
#include "screens/ui_manager.h"

void ActionGotUI::Show(Ref<Skeleton> reaper, Row<Td_Actions::Param> action) {
  Start(RepeatAction(reaper, action, 1));
}

void ActionGotView::Init() {
  Create("UI/ActionGotUI");
  _actionGotUi = m_UI->Add<ActionGotUI>();
  GameDataMgr& player = *Hub().m_GameDataMgr;
  // InitDeath and OnAdvertEnd both work with this id, so it has to be set before either runs.
  _actionId = TableMgr::Instance().GetActionSort(player.m_ActionLevel)->DropAction;
  player.SetActionUnlock(_actionId);
  _adGetBtn = Part("Btn_AdGet");
  OnClick("Btn_AdGet", &ActionGotView::OnAdGetBtnClick);
  _adGetBtn->Add<AdvertButton>()->Init({Adsit::UnlockAction, "", "", AdvertButton::Off::WhenShown},
                                       {this, &ActionGotView::OnAdvertEnd});
  OnClick("Btn_LoseIt", &ActionGotView::OnLoseItBtnClick);
  InitDeath();
}

void ActionGotView::InitDeath() {
  const Ref<Skeleton> reaper = ShowSmallReaper(Part("DeathParent"));
  const auto action = TableMgr::Instance().GetActionsById(_actionId);
  // Without a Reaper or a row for the id there is no preview, but the buttons still work.
  if (reaper && action) _actionGotUi->Show(reaper, action);
}

/// The show stops when the advert begins, and does not go on after one that was closed.
void ActionGotView::OnAdGetBtnClick() {
  if (Hub().m_GSdk->AdAvailable(Adsit::UnlockAction)) _actionGotUi->StopShow();
}

void ActionGotView::OnAdvertEnd() {
  _adGetBtn->SetActive(false);
  Hub().m_GameDataMgr->SetActionGot(_actionId);
  Hub().m_GameDataMgr->CurActionId = _actionId;
  OnLoseItBtnClick();
}

void ActionGotView::OnLoseItBtnClick() {
  Hub().m_UIMgr->CloseView(ViewName::ActionGot);
  Hub().m_UIMgr->ShowBoxRewardOrWinUi();
}
