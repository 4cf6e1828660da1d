/*
 * Leads the player from step to step by laying a button of its own over the real one. The view
 * answers each click by opening the Hell screen or raising an event, then has HellGuideUI advance.
 * IsHellGuideing stays set from Init to Close, and the Hell screen reads it meanwhile.
 */
#include "meta/hell/hell_guide_view.h"

#include "core/singleton.h"
#include "levelkit/game/game_mgr.h"
#include "meta/hell/hell_view.h"
#include "screens/ui_manager.h"

namespace {
constexpr float changeTime = 0.4f;

/// What the player presses in each step. The first of a name on the Hell screen is that of the first floor.
constexpr struct {
  const char* panel;
  ViewName screen;
  const char* button;
} steps[] = {{"Guide1", ViewName::Win, "btn_Hell"},
             {"Guide2", ViewName::Hell, "btn_Unlock"},
             {"Guide3", ViewName::Hell, "btn_Reward"},
             {"Guide4", ViewName::Hell, "btn_Back"}};
}  // namespace

void HellGuideView::Init() {
  Create("UI/HellGuideUI");
  m_HellGuideUI = m_UI->Add<HellGuideUI>();
  OnClick("btn_Hell", &HellGuideView::OnClickHell);
  OnClick("btn_Unlock", &HellGuideView::OnClickUnLock);
  OnClick("btn_Reward", &HellGuideView::ClickReward);
  OnClick("btn_Back", &HellGuideView::ClickSkip);
  Hub().m_GameMgr->IsHellGuideing = true;
}

void HellGuideView::OnClickHell() {
  Hub().m_UIMgr->Show(ViewName::Hell, std::make_shared<HellView>());
  m_HellGuideUI->Advance();
}

void HellGuideView::OnClickUnLock() {
  Raise(EventName::HellGuideUnLock);
  m_HellGuideUI->Advance();
}

void HellGuideView::ClickReward() {
  Raise(EventName::HellGuideReward);
  m_HellGuideUI->Advance();
  // Guide4 appears after 0.4 seconds but its button only after 2, so the back button follows its
  // panel by about 1.6 seconds.
  m_HellGuideUI->ShowBackSoon();
}

// -- The steps

void HellGuideUI::ShowGuide() {
  // step has to stay below the four rows; the last button ends in InitEnd, which does not advance.
  const auto [panel, screen, name] = steps[step];
  const Ref<ViewBase> below = Hub().m_UIMgr->GetView(screen);
  button = Part(node, name);
  realButton = below ? Part(*below->m_UI, name) : none;
  Part(node, panel)->SetActive(true);
  animator->Play("HellGuideUI_anim");
}

void HellGuideUI::Animate() {
  // Without a screen below, the button stays where the layout put it.
  if (realButton) button->SetPosition(realButton->Position());
}

void HellGuideUI::Advance() {
  animator->Play("HellGuideUI_anim_2");
  Part(node, steps[step].panel)->SetActive(false);
  ++step;
  After(changeTime, &HellGuideUI::ShowGuide);
}

void HellGuideUI::ShowBack() { Part(node, "btn_Back")->SetActive(true); }

void HellGuideUI::InitEnd() {
  // A second click within the delay must not schedule another closing.
  if (IsPending(&HellGuideUI::Close)) return;
  animator->Play("HellGuideUI_anim_2");
  After(changeTime, &HellGuideUI::Close);
}

void HellGuideUI::Close() {
  Hub().m_GameMgr->IsHellGuideing = false;
  Hub().m_UIMgr->CloseView(ViewName::Hell);
  Hub().m_UIMgr->CloseView(ViewName::HellGuideUI);
}
