/*
 * Runs one-shot timers and turns the clock of the day into numbers and countdown texts. EveryFrame
 * counts down what AddTimer put in the list, and a finished timer is erased only after its call.
 * The date functions work on readings of the player's local clock, which LocalTime builds.
 */
#include "core/time_util.h"

#include <cmath>
#include <cstdio>

#include "engine/scene/loop.h"

COMPONENT(TimeUtil);

// -- Timers

void TimeUtil::AddTimer(TimerData timerData) {
  list.push_back(std::make_shared<TimerData>(std::move(timerData)));
}

void TimeUtil::EveryFrame() {
  for (size_t i = 0; i < list.size();) {
    const std::shared_ptr<TimerData> timer = list[i];  // its call may change the list
    timer->waitTime -= Time::Delta();
    if (timer->waitTime > 0) {
      ++i;
      continue;
    }
    Loop::Guard(*this, "a timer", [&] { timer->m_CallBack(); });
    // Erased by pointer, not by index, since the call may have emptied the list or added to it.
    // The index stays, as the next timer moves into this place.
    std::erase(list, timer);
  }
}

void TimeUtil::WaitTime(float, Callback<> waitCallBack) { m_WaitCallBack = std::move(waitCallBack); }

void TimeUtil::WaitCallBack() {
  // Taken out before the call, so that a new one stored by WaitTime during the call is kept.
  const Callback<> call = std::exchange(m_WaitCallBack, none);
  call();
}

// -- The clock of the day

using namespace std::chrono;

namespace {
TimeUtil::DateTime LocalTime(Clock::Moment moment) {
  const std::tm tm = Clock::Local(moment);
  const auto date = year(tm.tm_year + 1900) / (tm.tm_mon + 1) / tm.tm_mday;
  // The tm holds whole seconds only, so the milliseconds come from the moment itself.
  const auto part = floor<milliseconds>(moment) - floor<seconds>(moment);
  return local_days(date) + hours(tm.tm_hour) + minutes(tm.tm_min) + seconds(tm.tm_sec) + part;
}
}  // namespace

TimeUtil::DateTime TimeUtil::Now() { return LocalTime(Clock::Now()); }

int64_t TimeUtil::GetTimeFrom1970(DateTime dateTime) {
  return (dateTime - LocalTime(Clock::Moment{})).count();
}

double TimeUtil::ExecDateDiff(DateTime dateBegin, DateTime dateEnd) {
  return duration<double>(abs(dateEnd - dateBegin)).count();
}

int TimeUtil::Days(DateTime dateBegin, DateTime dateEnd) {
  // Only the beginning is rounded down: from 23:00 to 01:00 of the next day is 25 hours after the
  // first midnight, so 1.
  return duration_cast<days>(dateEnd - floor<days>(dateBegin)).count();
}

// -- Countdowns

namespace {
std::string Padded(int64_t number) {
  return (number >= 0 && number < 10 ? "0" : "") + std::to_string(number);
}
}  // namespace

std::string TimeUtil::ConvertLongTime(int64_t milliseconds) {
  const int64_t seconds = milliseconds / 1000;
  return Padded(seconds / 3600) + ":" + Padded(seconds / 60 % 60) + ":" + Padded(seconds % 60);
}

std::string TimeUtil::ConvertLongTimeRotarytable(int64_t milliseconds) {
  const int64_t minutes = milliseconds / 60000;
  return Padded(minutes / 60) + "H " + Padded(minutes % 60) + "M";
}

std::string TimeUtil::ConvertTime(float seconds) {
  // Rounded down first, so 59.9 shows as 00:00:59.
  return ConvertLongTime(static_cast<int64_t>(std::floor(seconds)) * 1000);
}

std::string TimeUtil::ConvertTimeHellDoubleBonus(int seconds) {
  return std::to_string(seconds / 60) + ":" + Padded(seconds % 60);
}
