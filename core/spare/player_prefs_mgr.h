#pragma once

#include "core/named_enum.h"
#include "engine/system/store.h"

/// Keys of stored values; a value lies under the name of its member. Numbers tell the members apart and are
/// never stored.
// clang-format off
NAMED_ENUM(PrefsKey,
  Uid = 10000, Sex, UserName, Coin, GameTimes, SpeedLevel, PowerLevel, CoinLevel, OffLineLevel, ActionLevel,
  TimeLevel, HeartNum, loginDays, SingleScore, PlayAction, Skin, Weapon, OffLineBoxDateTime, GetBoxTimes,
  LetterReward, CutUpVideoDateTime, CutUpVideoGetID, FirstGoldBuffDateTime,
  HighScore = 20000, HighDistance, SeasonId, CarId, HighSeasonScore = 20005, LoginData,
  Music = 90000, Sound, MobelShake, IsGdpr
)
// clang-format on

/// Stores values under the names of PrefsKey.
class PlayerPrefsMgr {
 public:
  void SetPrefs(PrefsKey key, int value) { Store::SetInt(NameOf(key), value); }
  void SetPrefs(PrefsKey key, float value) { Store::SetFloat(NameOf(key), value); }
  void SetPrefs(PrefsKey key, const std::string& value) { Store::SetText(NameOf(key), value); }
  int GetPrefsInt(PrefsKey key, int fallback = 0) {
    return static_cast<int>(Store::GetInt(NameOf(key), fallback));
  }
  float GetPrefsFloat(PrefsKey key, float fallback = 0) { return Store::GetFloat(NameOf(key), fallback); }
  std::string GetPrefsString(PrefsKey key, const std::string& fallback = "") {
    return Store::GetText(NameOf(key), fallback);
  }
  void DeletePrefs(PrefsKey key) { Store::Delete(NameOf(key)); }
  void DeleteAll() { Store::DeleteAll(); }
};
