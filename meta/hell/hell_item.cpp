/*
 * Runs one floor of the tower, with HellFloorData as the source of what is open, owned and ready.
 * In every frame it shows either the price or the production, depending on whether the floor is
 * open. Unlocking and claiming change the data first or on the way, and the figures follow.
 * Purchases made elsewhere arrive through RefreshLevelUp, which finds the new figures by comparing
 * the data with what is already active. The first floor also obeys the events of the guide.
 */
#include "meta/hell/hell_item.h"

#include "core/effect_mgr.h"
#include "core/game_data_mgr.h"
#include "core/game_language.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "levelkit/game/game_mgr.h"
#include "meta/hell/hell_coin_view.h"
#include "meta/hell/hell_figures.h"
#include "meta/hell/hell_info_view.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/texts.h"
#include "screens/ui_manager.h"

void HellItem::Init(Ref<HellFloorData> floorData) {
  constexpr int freeText = 12011;
  _hellFloorData = floorData;
  Part<Button>(node, "btn_Reward")->onClick = {{this, &HellItem::OnClickReward}};
  Part<Button>(node, "btn_Info")->onClick = {{this, &HellItem::OnClickOpenInfo}};
  btn_Unlock->Get<Button>()->onClick = {{this, &HellItem::OnClickUnlock}};
  btn_Ads = Part(node, "btn_Ads")->Add<AdvertButton>();
  btn_Ads->Init({Adsit::UnlockHell, "内容_解锁炼狱关卡", "内容"}, {this, &HellItem::UnLockHell});
  // Only one floor may listen, or a single step of the guide would unlock and claim on several.
  if (floorData->Id == HellFloorData::first) {
    Hub().m_EventMgr->AddEvent(EventName::HellGuideUnLock, {this, &HellItem::OnClickUnlock});
    Hub().m_EventMgr->AddEvent(EventName::HellGuideReward, {this, &HellItem::HellGuideReward});
  }

  ShowText(Part<Text>(node, "lbl_Title"), floorData->_tdHell->Title);
  const Ref<Text> price = Part<Text>(node, "lbl_unlockCost");
  const int cost = floorData->_tdHellSort->unlockCost;
  price->text = cost == 0 ? Hub().m_GameLanguage->GetInfo(freeText, price) : Join(cost);
  btn_Ads->node.SetActive(!IsForCoins());
  btn_Unlock->SetActive(IsForCoins());
  lbl_Unlock->SetActive(IsForCoins());
  RefreshUI();
}

/// What was bought just before the screen closed has not appeared yet.
void HellItem::Reopen() {
  RefreshUI();
  _alchemyProp->PlayIdleAnim();
  // Init of the Hell screen reopens every item at once, also while the game is loading; the advert
  // is not reported as shown then.
  if (!_hellFloorData->IsUnlock() && !IsForCoins() && !Hub().IsLoading) btn_Ads->ReportShow();
}

bool HellItem::IsInGuide() const {
  return Hub().m_GameMgr->IsHellGuideing && _hellFloorData->Id == HellFloorData::first;
}

// -- What shows

void HellItem::RefreshUI() {
  const HellFloorData& floor = *_hellFloorData;
  lockedRoot->SetActive(!floor.IsUnlock());
  unlockedRoot->SetActive(floor.IsUnlock());
  if (!floor.IsUnlock()) return;
  // Figures are matched by position: child i of DesRoot is decoration i. Workers fill up from the
  // front, so with two of them children 0 and 1 are active.
  for (int i = 0; i < std::ssize(_listDes); ++i) _listDes[i]->SetActive(floor.DesIsUnlockWithIndex(i));
  for (int i = 0; i < std::ssize(_listWorker); ++i) _listWorker[i]->SetActive(i < floor.WorkerNum());
  RefreshPublicUI();
}

void HellItem::RefreshPublicUI() {
  Part(node, "img_Array")->SetActive(!_hellFloorData->IsAllUnlockedAndLevelMax());
  // The guide pays a batch of its own, so the label shows that one until it has been claimed and
  // the regular one afterwards.
  const long batch = IsInGuide() && !isGetGuideReward ? HellFloorData::GuideBatch()
                                                      : std::lround(_hellFloorData->ProductNum());
  for (const char* label : {"lbl_BrainNum", "lbl_BrainProductNum"})
    Part<Text>(node, label)->text = Join("+", batch);
}

void HellItem::RefreshLevelUp() {
  RefreshPublicUI();
  Start(WaitRefreshNewDec());
}

// New is whatever the data has but the screen does not show yet. RefreshUI must therefore not run
// first, since it would activate the figures without a puff. The first new figure appears after
// 0.4 seconds, 0.2 for the opening pause and 0.2 for its puff; each further one takes another 0.2.
Routine HellItem::WaitRefreshNewDec() {
  constexpr float pause = 0.2f;
  co_await Seconds(pause);
  for (int i = 0; i < std::ssize(_listDes); ++i) {
    if (!_hellFloorData->DesIsUnlockWithIndex(i) || _listDes[i]->IsActive()) continue;
    ShowPuff(_listDes[i], 10);
    co_await Seconds(pause);
    _listDes[i]->SetActive(true);
    if (const Ref<HellDecorate> decoration = _listDes[i]->Get<HellDecorate>()) decoration->SetIsNew();
  }
  for (int i = 0; i < std::ssize(_listWorker); ++i) {
    if (i >= _hellFloorData->WorkerNum() || _listWorker[i]->IsActive()) continue;
    ShowPuff(_listWorker[i], 50);
    co_await Seconds(pause);
    _listWorker[i]->SetActive(true);
  }
}

/// Before all figures, and not one of them.
void HellItem::ShowPuff(Ref<Node> figure, float height) {
  const Ref<Node> puff =
      EffectMgr::Instance().ShowEffect("FX/Mission_hell/Hell_AP_FX", figure, {0, height}, false);
  puff->SetParent(figure->Parent()->Parent(), Keep::Local);
}

void HellItem::EveryFrame() { _hellFloorData->IsUnlock() ? ShowProduction() : ShowPrice(); }

void HellItem::ShowProduction() {
  const int left = ToInt(static_cast<double>(_hellFloorData->LeftTime()));
  const bool isReady = left <= 0;
  _alchemyProp->DoUpdate(isReady);
  m_End->SetActive(isReady);
  m_Pruducting->SetActive(!isReady);
  if (isReady) return;
  lbl_PruductTime->text = TimeUtil::ConvertTimeHellDoubleBonus(left);
  // With 150 of 600 seconds left the bar stands at 0.75.
  sliderProgress->SetValue(1 - static_cast<float>(left) / _hellFloorData->TotalProductTime());
}

/// Until the floor before it is open, the price stands alone. An advert opens its floor at any time.
void HellItem::ShowPrice() {
  if (!IsForCoins()) return;
  const bool isNext = _hellFloorData->IsNext();
  btn_Unlock->SetActive(isNext);
  // The label moves up to make room for the button and drops back when it stands alone.
  lbl_Unlock->SetLocalPosition({0, isNext ? 91.0f : 10.0f});
  // Chosen anew in each frame, as the coins can change while the floor is on show.
  btn_Unlock->Get<Image>()->SetSprite(CanPay(_hellFloorData->_tdHellSort->unlockCost) ? affordable : tooDear);
}

// -- What the player does

void HellItem::OnClickUnlock() {
  // Both the button and the event of the guide lead here; an open floor must not be paid for
  // again.
  if (_hellFloorData->IsUnlock()) return;
  if (PayCoins(_hellFloorData->_tdHellSort->unlockCost, "炼狱解锁消耗")) return UnLockHell();
  Hub().m_UIMgr->Show(ViewName::HellCoin, std::make_shared<HellCoinView>());
}

void HellItem::UnLockHell() {
  HellFloorData& floor = *_hellFloorData;
  if (IsInGuide()) floor.SetLastTime(floor.LastTime() - 1000);  // before 1970: the first batch is ready
  floor.Unlock();
  // Not RefreshUI yet: it would hide lockedRoot at once and cut off the opening of the lock. Both
  // roots stay active for three seconds, and the full refresh then takes the locked one away.
  RefreshPublicUI();
  for (const char* part : {"lock", "lockBg"}) Part<Skeleton>(node, part)->Play("open");
  unlockedRoot->SetActive(true);
  After(3, &HellItem::RefreshUI);
  // Hidden by hand because lockedRoot is still active. They stay hidden, since EveryFrame no
  // longer calls ShowPrice once the floor is open.
  btn_Ads->node.SetActive(false);
  btn_Unlock->SetActive(false);
  lbl_Unlock->SetActive(false);
  Hub().m_GSdk->MyEvent(Join(floor.Id), LogEventType::HellUser);
}

void HellItem::OnClickReward() {
  if (!_hellFloorData->IsTimeEnd()) return;
  // Only claims by the button are counted, not the one of the guide.
  Hub().m_GameDataMgr->HellRewardTimes += 1;
  Claim(&HellFloorData::RewardCoin);
}

void HellItem::HellGuideReward() {
  // Has to be set before RefreshUI, which then switches the label to the regular batch.
  isGetGuideReward = true;
  Claim(&HellFloorData::RewardGuideCoin);
  RefreshUI();
}

// Shared by both kinds of claim, which differ only in the method that pays. The event carries a
// position in the world, and HellView::FlyCoin reads it as a Vec3.
void HellItem::Claim(void (HellFloorData::*pay)()) {
  _alchemyProp->ChangeNewPeople();
  _alchemyProp->PlayWorkAnim();
  std::invoke(pay, *_hellFloorData);
  Raise(EventName::FlyCoin, Part(node, "img_cion")->Position());
}

void HellItem::OnClickOpenInfo() {
  Hub().m_UIMgr->Show(ViewName::HellInfo, std::make_shared<HellInfoView>(_hellFloorData));
}
