/*
 * Keeps the progress of a floor and the timer of a bonus. Both store only when something began and
 * work out the remaining time from the clock, so no counter has to run. Purchases pass through
 * PayCoins, and views learn of changes through an event that carries the floor's id or the value
 * for all floors.
 */
#include "meta/hell/hell_floor_data.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "core/vornel_event.h"
#include "meta/hell/hell_view.h"

namespace {
constexpr int bonusMinutesRow = 10002, guideBatchRow = 10009;
int64_t Now() { return TimeUtil::GetNowTimeSecontFrom1970(); }
}  // namespace

bool CanPay(int coins) { return Hub().m_GameDataMgr->m_Coin >= static_cast<float>(coins); }

bool PayCoins(int coins, const char* method) {
  if (!CanPay(coins)) return false;
  Hub().m_GameDataMgr->m_Coin -= static_cast<float>(coins);
  VornelEvent::Instance().CostCoin(CoinType::Coin, method, coins);
  return true;
}

int64_t StoredStart::Get() const {
  // With 500 stored and a clock at 400, 400 is stored and returned. Otherwise the wait would grow
  // by the 100 seconds in between.
  if (const int64_t now = Now(); time > now) Set(now);
  return time;
}

void StoredStart::Set(int64_t newTime) const {
  time = newTime;
  Store::SetInt(key, time);
}

// -- A floor

HellFloorData::HellFloorData(Row<Td_HellSort::Param> tdHellSort, Ref<HellView> view)
    : _tdHellSort(tdHellSort),
      _tdHell(TableMgr::Instance().GetHell(tdHellSort->HellId)),
      _view(view),
      _isUnlock(Hub().m_GameDataMgr->HellFloorIsUnlocked(Id)) {
  // An open floor without a start would count from 0, and its batch would seem finished at once.
  if (_isUnlock && LastTime() == 0) SetLastTime(Now());
  for (int index = 0; index < DecorationCount(); ++index) {
    // Decorations already stored are only taken over, without payment or event.
    if (storedDecorations[index]) {
      _unlockDesIndexList.insert(index);
    } else if (TableMgr::Instance().GetHellDecorations(_tdHell->decIDLIst[index])->defaultUnlock == 1) {
      // Not forced, so it costs coins. If they are lacking it stays locked and is tried again when
      // the floor is next constructed.
      UnlockDecWithIndex(index, false);
    }
  }
}

bool HellFloorData::IsNext() const {
  // The first floor is always next, without a look at preHellId.
  return Id == first || Hub().m_GameDataMgr->HellFloorIsUnlocked(_tdHellSort->preHellId);
}

void HellFloorData::Unlock() {
  // A repeated call stops here, so the task counter rises once per floor.
  if (std::exchange(_isUnlock, true)) return;
  Store::SetInt(Key("_Unlock"), 1);
  if (LastTime() == 0) SetLastTime(Now());
  Hub().m_TaskDataMgr->m_UnLockHellNum += 1;
}

void HellFloorData::TellChange() const { Raise(EventName::RefrshHellViewItemUI, Id); }

// A cycle of 600 seconds begun at 1000 has 400 left at 1200, and -100 at 1700.
int64_t HellFloorData::LeftTime() const { return LastTime() - Now() + ToInt(TotalProductTime()); }

float HellFloorData::CoolTimePersent() const {
  // The first worker saves nothing. With 0.05 per worker, 3 workers and 0.1 from decorations the
  // sum is 0.2, which cuts a base time of 600 seconds to 480.
  return Bonus(false) + _tdHellSort->workerCoolPersent * static_cast<float>(WorkerNum() - 1);
}

float HellFloorData::Bonus(bool ofBatch) const {
  float sum = 0;
  // DecAddType 0 counts for the cycle and any other value for the batch; DecCoolTime holds the
  // amount in both cases.
  for (const int index : _unlockDesIndexList)
    if ((_tdHellSort->DecAddType.at(index) != 0) == ofBatch) sum += _tdHellSort->DecCoolTime.at(index);
  return sum;
}

int HellFloorData::GuideBatch() { return TableMgr::Instance().GetDefault(guideBatchRow)->intValue; }

void HellFloorData::RewardCoin() { Claim(ToInt(ProductNum()), "炼狱产出"); }

void HellFloorData::RewardGuideCoin() { Claim(GuideBatch(), "炼狱产出引导"); }

void HellFloorData::Claim(int hintPoints, const char* method) {
  _view->IsReward = true;
  Hub().m_GameDataMgr->KeyNum += hintPoints;
  VornelEvent::Instance().GetCoin(CoinType::Key, method, hintPoints);
  // The new cycle starts at the claim, so time that a finished batch spent waiting does not count
  // towards the next.
  SetLastTime(Now());
  _unclaimedOutput = 0;
}

bool HellFloorData::WorkerLevelUp() {
  // The order matters: at the maximum, WorkerCost would read past the end of its list and throw.
  // Paying comes last, so a refusal costs nothing.
  if (WorkerNum() >= MostWorkers() || !PayCoins(WorkerCost(), "炼狱工人获取消耗")) return false;
  _workerNum += 1;
  return true;
}

bool HellFloorData::UnlockDecWithIndex(int index, bool force) {
  // Checked before paying, so an owned decoration is never charged again.
  if (DesIsUnlockWithIndex(index)) return false;
  if (!force && !PayCoins(_tdHellSort->unLockDecIDLIstCost.at(index), "炼狱装饰获取消耗")) return false;
  // Both the set and the store are updated before TellChange, so listeners find the decoration
  // owned.
  _unlockDesIndexList.insert(index);
  storedDecorations.Set(index);
  TellChange();
  return true;
}

bool HellFloorData::IsAllUnlockedAndLevelMax() const {
  return std::ssize(_unlockDesIndexList) >= DecorationCount() && WorkerNum() >= MostWorkers();
}

// -- The double bonus

int64_t HellDoubleBonusData::GetRestTime() const {
  // The table gives minutes: 5 become 300 seconds.
  return _lastDoubleBonusTime.Get() +
         ToInt(TableMgr::Instance().GetDefault(bonusMinutesRow)->floatValue * 60) - Now();
}

void HellDoubleBonusData::UseDoubleBonus() {
  _lastDoubleBonusTime.Set(Now());
  isEnabled = true;
  Raise(EventName::RefrshHellViewItemUI, HellView::allFloors);
}

void HellDoubleBonusData::UpdateCheckDoubleBonusState() {
  // The flag is checked first, so the end of the bonus is announced once and not on every later
  // call.
  if (!isEnabled || GetRestTime() > 0) return;
  isEnabled = false;
  Raise(EventName::RefrshHellViewItemUI, HellView::allFloors);
}
