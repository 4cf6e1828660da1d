/*
 * Turns changes of stored values into task counts and events, and answers what the player owns.
 * Coins and bones report through the callbacks given to their Stored members, and only gains reach
 * the task counters. Skins, death animations and Hell floors combine stored flags with defaults or
 * table rows. The calendar counts its days from a stored trigger day, and the flags of signed and
 * popped days decide whether it opens by itself and how its button looks.
 */
#include "core/game_data_mgr.h"

#include <cmath>
#include <iomanip>

#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/task_data_mgr.h"
#include "core/vornel_event.h"
#include "engine/system/records.h"

namespace {
using namespace std::chrono;
using DateTime = TimeUtil::DateTime;

// Dates as they are stored.
struct TimeData {
  int Year = 0, Mouth = 0, Day = 0;
  RECORD(Year, Mouth, Day)
};
struct BoxTimeData {
  int Year = 0, Mouth = 0, Day = 0, Hour = 0, Minute = 0, Second = 0;
  RECORD(Year, Mouth, Day, Hour, Minute, Second)

  void SetNow() {
    // std::tm counts years from 1900 and months from 0, so 124 and 2 become 2024 and 3.
    const std::tm now = Clock::Local();
    *this = {now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min, now.tm_sec};
  }
  DateTime GetDateTime() const {
    return local_days(year(Year) / Mouth / Day) + hours(Hour) + minutes(Minute) + seconds(Second);
  }
};

std::string Today() {
  const std::tm now = Clock::Local();
  return ToJson(TimeData{now.tm_year + 1900, now.tm_mon + 1, now.tm_mday});
}
}  // namespace

// -- Currencies

int GameDataMgr::KeysAtStart() {
  const auto row = TableMgr::Instance().GetDefault(10005);
  return row ? row->intValue : 0;
}

void GameDataMgr::OnCoin(float before, float now) {
  // Spending does not lower the counter: going from 50 to 80 adds 30, going back to 50 adds
  // nothing.
  if (now > before) Hub().m_TaskDataMgr->m_GetCoinNum += ToInt(now - before);
  TellUnlessFlying(EventName::UpdateCoin);
}

void GameDataMgr::OnSkeleton(int before, int now) {
  if (now > before) Hub().m_TaskDataMgr->m_GetSkeletonNum += now - before;
}

void GameDataMgr::TellUnlessFlying(EventName event) {
  if (!m_IsKeyFly) Raise(event);
  // The flag lasts for one store and is shared by coins and hint points, so whichever is stored
  // first uses it up.
  m_IsKeyFly = false;
}

void GameDataMgr::OnSound(bool isOn) {
  m_MusicOpen = isOn;
  Raise(EventName::MusicUpdate);
}

// -- Where the player is

void GameDataMgr::BeginEnd() {
  // Has to run before SetActionComplate for the same position; after it the check fails and
  // openEnd keeps its old value.
  if (!IsActionComplate(m_ActionLevel)) openEnd = m_ActionLevel;
}

// -- Skins and death animations

void GameDataMgr::UnlockSkin(int id) {
  // Asked before the flag is set, so that unlocking an owned skin again does not count twice.
  if (!SkinIsUnlocked(id)) Hub().m_TaskDataMgr->m_GetSkinNum += 1;
  skinUnlocked.Set(id);
  const auto skin = TableMgr::Instance().GetSkin(id);
  VornelEvent::Instance().GetItem("皮肤", skin ? skin->des : "", std::to_string(id));
}

bool GameDataMgr::SkinIsUnlocked(int id) const {
  constexpr int first = 1, ofTheStore = 19;  // everyone owns these two
  return id == first || id == ofTheStore || skinUnlocked[id];
}

int GameDataMgr::NextSkinOffer() const {
  // With 4 offers made and 9 as the last, this gives 5; once 9 are made it stays at 9.
  return std::min(skinOffers + 1, TableMgr::Instance().GetMaxSkinRewardId());
}

bool GameDataMgr::CheckActionUnlock(int id) {
  // Animation 1 needs no unlocking: asking for it stores its flag.
  if (id == 1) SetActionUnlock(1);
  return actionUnlocked[id];
}

bool GameDataMgr::CheckActionGot(int id) {
  if (id == 1) SetActionGot(1);
  return actionGot[id];
}

void GameDataMgr::SetActionGot(int id) {
  actionGot.Set(id);
  VornelEvent::Instance().GetItem("皮肤结算动作", Join("动作", id), std::to_string(id));
}

int GameDataMgr::ActionMaxPage() const {
  // Rounds up: 8 animations give (8 + 3) / 4 = 2 pages, 9 give 3, none give 0.
  return static_cast<int>(TableMgr::Instance().GetDeathActionList().size() + 3) / 4;
}

bool GameDataMgr::HellFloorIsUnlocked(int id) const {
  const auto floor = TableMgr::Instance().GetHellSort(id);
  // A floor without a table row is locked, even if its flag is stored.
  return floor && (floor->defaultUnlock == 1 || floorUnlocked[id]);
}

// -- The sign-in calendar

void GameDataMgr::SetTriggerDay() const {
  const std::tm now = Clock::Local();
  std::ostringstream text;
  // Midnight instead of the current time, so that the calendar moves on with the date and not at
  // the hour of the first visit.
  text << std::put_time(&now, "%Y-%m-%d 00:00:00");
  Store::SetText("SignInRewardTriggerTime", text.str());
}

DateTime GameDataMgr::GetTriggerDay() const {
  std::istringstream text(Store::GetText("SignInRewardTriggerTime"));
  std::tm day{};
  // Missing or unreadable text gives the zero time point, which puts SignInDay far beyond 7.
  if (!(text >> std::get_time(&day, "%Y-%m-%d %H:%M:%S"))) return {};
  return BoxTimeData{day.tm_year + 1900, day.tm_mon + 1, day.tm_mday, day.tm_hour, day.tm_min, day.tm_sec}
      .GetDateTime();
}

void GameDataMgr::SetDaySigned(int day) {
  daySigned.Set(day);
  dayPopped.Set(day);
}

int GameDataMgr::SignInDay() const {
  if (GetTriggerDay() > TimeUtil::Now()) SetTriggerDay();
  // A begun day counts as a whole one: 8 hours after the trigger midnight give 1, 32 hours give 2.
  return ceil<days>(TimeUtil::Now() - GetTriggerDay()).count();
}

bool GameDataMgr::TodayNoPopSignIn() {
  const int day = SignInDay();
  if (day < 2 || day > 7 || dayPopped[day] || daySigned[day]) return false;
  // Noted at once, so a second call on the same day returns false.
  dayPopped.Set(day);
  return true;
}

GameDataMgr::SignInBtn GameDataMgr::HandleSignInBtn() const {
  bool isAllSigned = true;
  for (int day = 1; day <= 7; ++day) isAllSigned = isAllSigned && daySigned[day];
  return {.hide = isAllSigned, .showRed = SignInFirstPop() || (!isAllSigned && !daySigned[SignInDay()])};
}

// -- Nobody asks for these yet

void GameDataMgr::SetLogin() {
  Store::SetText("LoginData", Today());
  Store::SetInt("Login-" + Today(), 1);
}

bool GameDataMgr::IsLogin() const {
  if (Store::GetInt("Login-" + Today()) == 1) return true;
  const auto last = FromJson<TimeData>(Store::GetText("LoginData"));
  return last && local_days(year(last->Year) / last->Mouth / last->Day) >= TimeUtil::Now();
}

bool GameDataMgr::IsShowOffline() {
  if (m_IsGetOffLineReward) return false;
  // The distance counts both ways, so a stored time 5 minutes ahead of the clock gives true as
  // well.
  if (const auto left = FromJson<BoxTimeData>(Store::GetText("OffLineJson")))
    return abs(TimeUtil::Now() - left->GetDateTime()) > minutes(1);
  // Nothing readable is stored yet: the count starts now, and there is nothing to show.
  SetOffLineTime();
  return false;
}

void GameDataMgr::SetOffLineCoin() {
  SetOffLineTime();
  // This flag is not stored, so it silences IsShowOffline for the current run only.
  m_IsGetOffLineReward = true;
}

void GameDataMgr::SetOffLineTime() {
  BoxTimeData now;
  now.SetNow();
  Store::SetText("OffLineJson", ToJson(now));
}
