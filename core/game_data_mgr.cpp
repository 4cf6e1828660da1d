#include "core/game_data_mgr.h"

#include <cmath>
#include <iomanip>

#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/records.h"
#include "engine/time.h"
#include "meta/task_data_mgr.h"

namespace {
using namespace std::chrono;
using LocalTime = GameDataMgr::LocalTime;

// As they are stored.
struct TimeData {
  int Year = 0, Mouth = 0, Day = 0;
  RECORD(Year, Mouth, Day)
};
struct OffLineTime {
  int Year = 0, Mouth = 0, Day = 0, Hour = 0, Minute = 0, Second = 0;
  RECORD(Year, Mouth, Day, Hour, Minute, Second)
};

LocalTime ToLocalTime(const std::tm& t) {
  const auto day = year(t.tm_year + 1900) / (t.tm_mon + 1) / t.tm_mday;
  return local_days(day) + hours(t.tm_hour) + minutes(t.tm_min) + seconds(t.tm_sec);
}
LocalTime Now() { return ToLocalTime(Clock::Local()); }

std::string Today() {
  const std::tm now = Clock::Local();
  return ToJson(TimeData{now.tm_year + 1900, now.tm_mon + 1, now.tm_mday});
}
std::string ThisMoment() {
  const std::tm now = Clock::Local();
  return ToJson(
      OffLineTime{now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min, now.tm_sec});
}
}  // namespace

void Raise::operator()(double, double) const { Singleton::Instance().m_EventMgr->DisEvent(event); }

// -- Currencies

int GameDataMgr::KeysAtStart() {
  const auto row = TableMgr::Instance().GetDefault(10005);
  return row ? row->intValue : 0;
}

void GameDataMgr::OnCoin(float before, float now) {
  if (now > before) Singleton::Instance().m_TaskDataMgr->m_GetCoinNum += ToInt(now - before);
  TellUnlessFlying(EventName::UpdateCoin);
}

void GameDataMgr::OnSkeleton(int before, int now) {
  if (now > before) Singleton::Instance().m_TaskDataMgr->m_GetSkeletonNum += now - before;
}

void GameDataMgr::TellUnlessFlying(EventName event) {
  if (!m_IsKeyFly) Singleton::Instance().m_EventMgr->DisEvent(event);
  m_IsKeyFly = false;
}

void GameDataMgr::OnSound(bool isOn) {
  m_MusicOpen = isOn;
  Singleton::Instance().m_EventMgr->DisEvent(EventName::MusicUpdate);
}

// -- Skins and death animations

void GameDataMgr::UnlockSkin(int id) {
  if (!SkinIsUnlocked(id)) Singleton::Instance().m_TaskDataMgr->m_GetSkinNum += 1;
  skinUnlocked.Set(id);
  const auto skin = TableMgr::Instance().GetSkin(id);
  VornelEvent::Instance().GetItem("皮肤", skin ? skin->des : "", std::to_string(id));
}

bool GameDataMgr::SkinIsUnlocked(int id) const {
  constexpr int first = 1, ofTheStore = 19;  // everyone owns these two
  return id == first || id == ofTheStore || skinUnlocked[id];
}

int GameDataMgr::GetSkinCount() {
  skinOffers = std::min(skinOffers + 1, TableMgr::Instance().GetMaxSkinRewardId());
  return skinOffers;
}

bool GameDataMgr::CheckActionUnlock(int id) {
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
  return static_cast<int>(TableMgr::Instance().GetDeathActionList().size() + 3) / 4;
}

bool GameDataMgr::HellFloorIsUnlocked(int id) const {
  const auto floor = TableMgr::Instance().GetHellSort(id);
  return floor && (floor->defaultUnlock == 1 || floorUnlocked[id]);
}

// -- The sign-in calendar

void GameDataMgr::SetTriggerDay() {
  const std::tm now = Clock::Local();
  std::ostringstream text;
  text << std::put_time(&now, "%Y-%m-%d 00:00:00");
  Store::SetText("SignInRewardTriggerTime", text.str());
}

LocalTime GameDataMgr::GetTriggerDay() const {
  std::istringstream text(Store::GetText("SignInRewardTriggerTime"));
  std::tm day{};
  return text >> std::get_time(&day, "%Y-%m-%d %H:%M:%S") ? ToLocalTime(day) : LocalTime();
}

void GameDataMgr::SetDaySigned(int day) {
  daySigned.Set(day);
  dayPopped.Set(day);
}

int GameDataMgr::SignInDay() const { return ceil<days>(Now() - GetTriggerDay()).count(); }

bool GameDataMgr::TodayNoPopSignIn() {
  const int day = SignInDay();
  if (day < 2 || day > 7 || dayPopped[day] || daySigned[day]) return false;
  dayPopped.Set(day);
  return true;
}

GameDataMgr::SignInBtn GameDataMgr::HandleSignInBtn() const {
  bool isAllSigned = true;
  for (int day = 1; day <= 7; ++day) isAllSigned = isAllSigned && daySigned[day];
  return {.hide = isAllSigned, .showRed = SignInFirstPop() || !daySigned[SignInDay()]};
}

// -- Nobody asks for these yet

void GameDataMgr::SetLogin() {
  Store::SetText("LoginData", Today());
  Store::SetInt("Login-" + Today(), 1);
}

bool GameDataMgr::IsLogin() const {
  if (Store::GetInt("Login-" + Today()) == 1) return true;
  const auto last = FromJson<TimeData>(Store::GetText("LoginData"));
  return last && local_days(year(last->Year) / last->Mouth / last->Day) >= Now();
}

bool GameDataMgr::IsShowOffline() {
  if (m_IsGetOffLineReward) return false;
  if (const auto left = FromJson<OffLineTime>(Store::GetText("OffLineJson"))) {
    const LocalTime then = local_days(year(left->Year) / left->Mouth / left->Day) + hours(left->Hour) +
                           minutes(left->Minute) + seconds(left->Second);
    return abs(Now() - then) > minutes(1);
  }
  Store::SetText("OffLineJson", ThisMoment());
  return false;
}

void GameDataMgr::SetOffLineCoin() {
  Store::SetText("OffLineJson", ThisMoment());
  m_IsGetOffLineReward = true;
}
