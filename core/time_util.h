#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

/// One call after `waitTime` seconds.
struct TimerData {
  float waitTime = 0;
  Callback<> m_CallBack;
};

/// Timers that a closing screen or a completed advert cancels, all at once; whatever must happen in any case
/// is a delayed call of its component instead. And the clock of the day, with the texts of countdowns.
class TimeUtil : public Component {
 public:
  void Init() {}
  void AddTimer(TimerData timerData);
  void CancelTimerAll() { list.clear(); }
  void EveryFrame() override;

  /// Keeps a call for WaitCallBack, which makes it once.
  void WaitTime(float time, Callback<> waitCallBack);
  void WaitCallBack();

  /// A date and time as the player's clock shows it.
  using DateTime = std::chrono::local_time<std::chrono::milliseconds>;
  static DateTime Now();

  /// Milliseconds, and seconds, on the player's clock since it showed the first moment of 1970 in London.
  /// Good for comparing with one another only.
  static int64_t GetNowTimeFrom1970() { return GetTimeFrom1970(Now()); }
  static int64_t GetNowTimeSecontFrom1970() { return GetNowTimeFrom1970() / 1000; }
  static int64_t GetTimeFrom1970(DateTime dateTime);
  /// Seconds between the two, whichever is later.
  static double ExecDateDiff(DateTime dateBegin, DateTime dateEnd);
  /// Whole days from the beginning of the first date.
  static int Days(DateTime dateBegin, DateTime dateEnd);

  static std::string ConvertLongTime(int64_t milliseconds);             // 01:02:03
  static std::string ConvertLongTimeRotarytable(int64_t milliseconds);  // 01H 02M
  static std::string ConvertTime(float seconds);                        // 01:02:03
  static std::string ConvertTimeHellDoubleBonus(int seconds);           // 62:03

 private:
  std::vector<std::shared_ptr<TimerData>> list;
  Callback<> m_WaitCallBack;
};
