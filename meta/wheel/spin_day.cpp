/*
 * Keeps the day's spins under keys that contain the date. A new date thus starts with fresh
 * values, and nothing has to be reset at midnight.
 */
#include "meta/wheel/spin_day.h"

#include "core/stored.h"
#include "engine/system/time.h"

SpinDay::SpinDay() {
  const std::tm now = Clock::Local();
  // The underscores keep dates apart whose digits would otherwise run together, such as 1_11 and
  // 11_1.
  const std::string date = Join(now.tm_year + 1900, "_", now.tm_mon + 1, "_", now.tm_mday);
  timesKey = "RotaryPlayTimes" + date;
  freeKey = "RotarytableUse" + date;
}

int SpinDay::GetPlayTimes() const {
  constexpr int spinsOfADay = 3;
  return Stored<int>(timesKey, spinsOfADay);
}

void SpinDay::SetPlayTimes() const { Store::SetInt(timesKey, GetPlayTimes() - 1); }
bool SpinDay::IsFree() const { return Store::GetInt(freeKey) == 0; }
void SpinDay::SetFree() const { Store::SetInt(freeKey, 1); }
