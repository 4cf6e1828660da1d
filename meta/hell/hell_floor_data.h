#pragma once

#include <set>

#include "core/stored.h"
#include "core/table_mgr.h"
#include "engine/scene/object.h"

class HellView;

enum class DecUnlockType { Coin, AD };

/// When something has begun, by the player's clock, in seconds of TimeUtil's. It is stored under a key; 0 for
/// never. A moment that lies ahead came from a clock that has since been set right, and becomes now.
class StoredStart {
 public:
  explicit StoredStart(std::string key) : key(std::move(key)) {}
  int64_t Get() const;
  void Set(int64_t time) const;

 private:
  std::string key;
  mutable int64_t time = Store::GetInt(key);
};

/// One floor of Hell. Once it is open it brews a batch of hint points in each cycle of the player's clock. A
/// finished batch waits until it is claimed, and only the claim starts the next cycle. Workers and
/// decorations shorten the cycle or enlarge the batch. Every change is stored at once.
class HellFloorData : public Object {
 public:
  /// The floor that the tutorial opens.
  static constexpr int first = 1;

  /// As the player has left it. Decorations that belong to it from the start are bought now, if the coins do.
  HellFloorData(Row<Td_HellSort::Param> tdHellSort, Ref<HellView> view);

  const Row<Td_HellSort::Param> _tdHellSort;
  const Row<Td_Hell::Param> _tdHell;
  const int Id = _tdHellSort->ID;

  bool IsUnlock() const { return _isUnlock; }
  /// Opened with coins, once the floor before it is open; others by an advert, at any time.
  bool IsForCoins() const { return _tdHellSort->unLockType == 1; }
  bool IsNext() const;
  /// Opens it for good, without charge; its first cycle starts.
  void Unlock();

  // -- Cycle and batch
  /// When the cycle began; 0 before the first.
  int64_t LastTime() const { return _lastTime.Get(); }
  void SetLastTime(int64_t time) { _lastTime.Set(time); }
  /// In seconds; below 0 once the batch waits.
  int64_t LeftTime() const;
  bool IsTimeEnd() const { return LeftTime() <= 0; }
  float TotalProductTime() const { return _tdHellSort->baseTime * (1 - CoolTimePersent()); }
  float ProductNum() const { return _tdHellSort->basicOutput + productAdd(); }
  /// The part of the cycle that workers and decorations save, and the hint points that decorations add.
  float CoolTimePersent() const;
  float productAdd() const { return Bonus(true); }

  /// Pays the batch, ready or not, and starts the next.
  void RewardCoin();
  /// The same with what the tutorial pays.
  void RewardGuideCoin();
  static int GuideBatch();

  // -- What can be bought. A purchase that fails changes nothing and returns false.
  int WorkerNum() const { return _workerNum; }
  int MostWorkers() const { return static_cast<int>(_tdHellSort->unlockWorkerCostList.size()); }
  /// Of the next one, while there is room for one.
  int WorkerCost() const { return _tdHellSort->unlockWorkerCostList.at(WorkerNum()); }
  bool WorkerLevelUp();

  int DecorationCount() const { return static_cast<int>(_tdHell->decIDLIst.size()); }
  bool DesIsUnlockWithIndex(int index) const { return _unlockDesIndexList.contains(index); }
  /// With `force` it is a gift.
  bool UnlockDecWithIndex(int index, bool force);
  bool IsAllUnlockedAndLevelMax() const;

  /// Kept with the floor; nothing in the game raises it.
  Stored<int> LevelNum{Key("_LevelNum"), 0, [this](int, int) { TellChange(); }};

 private:
  std::string Key(const char* ending) const { return Join("Hell", Id, ending); }
  /// What the owned decorations do for the batch, or for the cycle.
  float Bonus(bool ofBatch) const;
  void Claim(int hintPoints, const char* method);
  void TellChange() const;

  Ref<HellView> _view;
  bool _isUnlock = false;
  StoredStart _lastTime{Key("_Timestamp")};
  Stored<int> _workerNum{Key("_WorkerNum"), 1, [this](int, int) { TellChange(); }};
  Stored<int> _unclaimedOutput{Key("_UnclaimedOutput"), 0};
  StoredFlags storedDecorations{Key("_UnlockDesIndex"), "_"};
  std::set<int> _unlockDesIndexList;
};

/// Whether the player has so many coins.
bool CanPay(int coins);
/// Takes the coins and reports what for. False when the player has too few.
bool PayCoins(int coins, const char* method);

/// A timer that an advert of "HellBoost" starts. No button offers that advert, and no floor asks for the
/// timer.
class HellDoubleBonusData {
 public:
  bool IsDoubleBonus() const { return isEnabled; }
  /// Seconds; below 0 after its end.
  int64_t GetRestTime() const;
  void UseDoubleBonus();
  /// Ends it when its time is over.
  void UpdateCheckDoubleBonusState();

 private:
  StoredStart _lastDoubleBonusTime{"HellDoubleBonusTimestamp"};
  bool isEnabled = GetRestTime() > 0;
};
