#include "screens/play/win_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/text.h"
#include "engine/system/store.h"
#include "engine/widgets/slider.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "meta/hell/hell_guide_view.h"
#include "meta/hell/hell_view.h"
#include "meta/skins/skin_reward_view.h"
#include "screens/menus/select_action_view.h"
#include "screens/parts/hell_badge.h"
#include "screens/parts/level_name.h"
#include "screens/parts/reaper.h"
#include "screens/parts/texts.h"
#include "screens/play/game_view.h"
#include "screens/play/win_cards.h"
#include "screens/ui_manager.h"

namespace {
constexpr int skippedText = 11060;

ActionMgr& Levels() { return *Hub().m_GameMgr->m_ActionMgr; }

/// Whether the bar has nothing left to give.
bool CheckLuckSinAllUnlock() {
  constexpr int luckSkins = 2;
  return std::ranges::all_of(TableMgr::Instance().GetSkinList(), [](const auto& skin) {
    return skin->type != luckSkins || Hub().m_GameDataMgr->SkinIsUnlocked(skin->ID);
  });
}
}  // namespace

// -- The bar

void WinUI::Created() {
  skinProgressSld = Part<Slider>(node, "luckSlider");
  skinProgressTxt = Part<Text>(node, "lbl_LuckProgress");
  skinProgressFullGo = Part(node, "skinProgressFullGo");
}

void WinUI::ShowProgress(float progress) {
  skinProgressSld->SetValue(progress);
  skinProgressTxt->text = Join(std::lround(std::ceil(progress * 100)), "%");
  skinProgressFullGo->SetActive(progress >= 1);
}

bool WinUI::InitSkin(bool grows) {
  Stored<float, Reading::Fresh>& progress = Hub().m_GameDataMgr->m_SkinProgress;
  const float before = progress;
  if (grows) progress = std::min(before + TableMgr::Instance().GetDefault(10001)->floatValue, 1.0f);
  Start(SlideAnim(before, progress));
  return progress >= 1;
}

Routine WinUI::SlideAnim(float shown, float target) {
  ShowProgress(shown);
  while (shown < target) {
    shown = Lerp(shown, target, 2 * Time::Delta());
    if (shown > target - 0.01f) shown = target;
    ShowProgress(shown);
    co_await NextFrame();
  }
  if (target < 1) co_return;
  skinProgressFullGo->Get<Skeleton>()->Play("animation");
  co_await Seconds(0.9f);
  Part(node, "mission_hell_jindufx")->SetActive(false);
  Hub().m_UIMgr->Show(ViewName::SkinReward, std::make_shared<SkinRewardView>());
  ShowProgress(0);
}

Routine WinUI::PlayDrawOpen3() {
  co_await Seconds(1.8f);
  Part<ClipPlayer>(node, "Draw")->Play("WinUI_DrowOpen_3");
}

Routine WinUI::SkipBtnFadeIn() {
  const Ref<Text> text = Part(node, "Btn_Skip")->GetBelow<Text>();
  float& alpha = text->color.a;
  while ((alpha = Lerp(alpha, 1.0f, 4 * Time::Delta())) < 0.99f) {
    if (alpha >= 0.5f) text->catchesTouches = true;
    co_await NextFrame();
  }
  alpha = 1;
  text->catchesTouches = true;
}

// -- The screen

void WinView::Init() {
  const GameDataMgr& player = *Hub().m_GameDataMgr;
  const int position = player.m_ActionLevel;
  const bool isChallenge = ActionMgr::IsChallenge(position);
  Create("UI/WinUI");
  m_WinUI = m_UI->Add<WinUI>();
  m_UI->Add<HellBadge>();
  btn_Skip = Part("Btn_Skip");
  btn_Skip->SetActive(false);
  OnClick("Btn_Skip", &WinView::OnClickContinue);
  btn_Hell = Part("btn_Hell");
  OnClick("btn_Hell", &WinView::OnClickHell);
  drawGo = Part("Draw");
  _bestRewardGo = Part("BestReward");
  cards = m_UI->Add<WinCards>();  // not on the cards, which are hidden under Hell
  cards->onGranted = {this, &WinView::ShowContinue};
  ShowLevelName(Part<Text>("lbl_ActionLevel"), player.m_CurActionLevel);
  const bool isSkipped = !player.isActionSucess(position);
  if (isSkipped) ShowText(Part<Text>("lbl_Result"), skippedText);

  const bool isRecorded = Levels().IsActionComplate(position);  // by this very win, if its end comes again
  isComplete = isRecorded && player.openEnd != position;
  const bool hasBar = !isComplete && !isChallenge && !CheckLuckSinAllUnlock();
  const bool getSkin = hasBar && m_WinUI->InitSkin(!isRecorded);
  Part("luckSlider")->SetActive(hasBar);
  if (!isComplete && !cards->InitReward(player.m_CurActionLevel)) ShowContinue();
  ShowCards(!getSkin);
  if (getSkin) {
    btn_Hell->SetActive(false);
  } else {
    InitHell();
    m_WinUI->DrawOpen();
  }
  showsDeath = isComplete || isSkipped;
  if (showsDeath) InitDeath();
  if (isComplete) ShowContinue();
  Record(position);
}

void WinView::Record(int position) {
  if (!Levels().IsActionComplate(position)) Hub().m_GameDataMgr->SetActionBounsComplate(position);
  Levels().OpenNextAction();
  Hub().m_GameDataMgr->SetActionComplate(position);
}

void WinView::OnRegister() {
  Hub().m_EventMgr->AddEvent(EventName::UpdateDeathIcon, {this, &WinView::UpdateDeath});
}

void WinView::OnUnRegister() {
  Hub().m_EventMgr->RemoveEvent(EventName::UpdateDeathIcon, {this, &WinView::UpdateDeath});
  m_WinUI->StopAll();
  cards->StopAll();
}

void WinView::ShowCards(bool areShown) {
  drawGo->SetActive(areShown && cards->AreDealt());
  _bestRewardGo->SetActive(areShown && cards->AreDealt());
}

void WinView::ShowContinue() { btn_Skip->SetActive(true); }

void WinView::BackToMe() {
  ShowCards(true);
  drawGo->Get<ClipPlayer>()->Play("WinUI_DrowOpen_2");
  m_WinUI->DrawOpen();
  InitHell();
}

void WinView::InitDeath() { ShowSmallReaper(Part("DeathPos")); }

void WinView::UpdateDeath() {
  if (showsDeath) InitDeath();
}

// -- Hell

void WinView::InitHell() {
  btn_Hell->SetActive(Levels().IsHellOpen());
  if (!Levels().IsHellOpen() || Store::GetInt("HellGuide") != 0) return;
  if (Hub().m_GameDataMgr->HellFloorIsUnlocked(1)) return;
  Store::SetInt("HellGuide", 1);
  Hub().m_UIMgr->Show(ViewName::HellGuideUI, std::make_shared<HellGuideView>());
}

void WinView::OnClickHell() {
  ShowCards(false);
  Hub().m_UIMgr->Show(ViewName::Hell, std::make_shared<HellView>());
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
}

void WinView::HellBack() {
  ShowCards(true);
  drawGo->Get<ClipPlayer>()->Play("WinUI_DrowOpen_3");
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}

// -- On

void WinView::OnClickContinue() {
  m_WinUI->StopAll();
  cards->StopAll();
  GameDataMgr& player = *Hub().m_GameDataMgr;
  player.openEnd = 0;
  const int position = player.m_ActionLevel;
  const bool isChallenge = ActionMgr::IsChallenge(position);
  const bool isLast = position >= static_cast<int>(Levels().listActionNormal.size());
  const bool opensChallenges = !isComplete && !isLast && Levels().m_DicSpecial.contains(position);
  const bool goesOn = !isChallenge && !isLast && !isComplete && !opensChallenges;
  Levels().Select(goesOn ? position + 1 : position);
  Raise(EventName::Restart);
  if (goesOn) return GameView::Enter();
  Hub().m_UIMgr->CloseView(ViewName::Win);
  Hub().m_UIMgr->Show(ViewName::SelectAction,
                      std::make_shared<SelectActionView>(ViewName::Win, opensChallenges && !isChallenge,
                                                         isChallenge && !isComplete));
}
