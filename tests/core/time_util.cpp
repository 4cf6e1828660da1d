/*
 * Checks TimeUtil in two parts: timers that call back after a delay, and static helpers that count
 * days and write durations as text. Ringer notes each callback as a character, and After() runs
 * the frames and hands back what was heard since the last call.
 */
#include "core/time_util.h"

#include "tests/stage.h"

namespace {
class Ringer : public Object {
 public:
  void One() { heard += "1"; }
  void Two() { heard += "2"; }
  // Cancels and adds from inside a callback, while the timers are being worked through.
  void Cancel() {
    heard += "x";
    timers->CancelTimerAll();
    timers->AddTimer({0.4f, {this, &Ringer::One}});
  }
  std::string heard;
  Ref<TimeUtil> timers;
};

class TimersTest : public Stage {
 protected:
  TimersTest() { ringer.timers = timers; }
  std::string After(float seconds) {
    Time::Advance(0);
    // Repeated subtraction leaves a rounding remainder; the bound of 0.001 keeps it from adding a
    // frame.
    for (; seconds > 0.001f; seconds -= 0.05f) Loop::Frame(0.05f);
    return std::exchange(ringer.heard, "");
  }
  const Ref<TimeUtil> timers = Node::Create("TimeUti", root)->Add<TimeUtil>();
  Ringer ringer;
  const Callback<> one{&ringer, &Ringer::One}, two{&ringer, &Ringer::Two}, cancel{&ringer, &Ringer::Cancel};
};

using ClockTest = Stage;
}  // namespace

TEST_F(TimersTest, FireOnceInTheOrderOfAsking) {
  timers->AddTimer({0.5f, one});
  timers->AddTimer({0.2f, two});
  timers->AddTimer({0.2f, one});
  timers->AddTimer({0.2f, none});
  // Timers due together fire in the order they were added, and the one without a callback passes
  // silently.
  EXPECT_EQ(After(0.25f), "21");
  EXPECT_EQ(After(0.3f), "1");
  EXPECT_EQ(After(1), "");
}

TEST_F(TimersTest, OneMayCancelTheOthers) {
  for (const Callback<>& call : {one, cancel, two}) timers->AddTimer({0.1f, call});
  // All three are due in the same frame, yet the last no longer fires.
  EXPECT_EQ(After(0.2f), "1x");
  EXPECT_EQ(After(1), "1") << "what it adds afterwards stays";
}

TEST_F(ClockTest, CountsAndCountdowns) {
  using namespace std::chrono_literals;
  const TimeUtil::DateTime noon = std::chrono::local_days(std::chrono::year(2024) / 2 / 28) + 12h;
  EXPECT_EQ(TimeUtil::Days(noon, noon + 11h), 0);
  // Twelve hours after noon the date has changed: dates count, not spans of 24 hours.
  EXPECT_EQ(TimeUtil::Days(noon, noon + 12h), 1);
  EXPECT_EQ(TimeUtil::ExecDateDiff(noon, noon + 1500ms), 1.5);
  EXPECT_EQ(TimeUtil::ExecDateDiff(noon + 1500ms, noon), 1.5);

  Clock::Set(Clock::Moment(1234567890123ms));
  // Comparing within the hour leaves out a time zone's offset of whole hours.
  EXPECT_EQ(TimeUtil::GetNowTimeFrom1970() % 3600000, 1234567890123 % 3600000);
  EXPECT_EQ(TimeUtil::GetNowTimeFrom1970() / 1000, TimeUtil::GetNowTimeSecontFrom1970());

  EXPECT_EQ(TimeUtil::ConvertLongTime(3723000), "01:02:03");
  // Hours run on past 24: 360,000,000 ms are 100 hours.
  EXPECT_EQ(TimeUtil::ConvertLongTime(360000000), "100:00:00");
  EXPECT_EQ(TimeUtil::ConvertTime(3723.9f), "01:02:03");
  EXPECT_EQ(TimeUtil::ConvertLongTimeRotarytable(3723000), "01H 02M");
  EXPECT_EQ(TimeUtil::ConvertTimeHellDoubleBonus(65), "1:05");
  // Minutes are not folded into hours: 7500 = 125 * 60.
  EXPECT_EQ(TimeUtil::ConvertTimeHellDoubleBonus(7500), "125:00");
}
