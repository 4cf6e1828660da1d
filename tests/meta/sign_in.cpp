/*
 * Drives the sign-in calendar through a clock that the tests set. The fixture fixes the date
 * before the game starts and opens the calendar; a test then moves the clock, reopens the screen
 * or lets time pass, and reads the seven days back as one string. Coins, hint points and unlocks
 * on the player show what was paid.
 */
#include "tests/core/recorded_sdk.h"
#include "tests/meta/collecting_stage.h"

namespace {
constexpr ViewName calendar = ViewName::SignInReward;

class SignInTest : public CollectingStage {
 protected:
  void SetUp() override {
    SetClock(1, 23, 59);
    Start();
    OpenCalendar();
  }
  static void SetClock(int day, int hour, int minute = 0) {
    std::tm moment{};
    // tm_year counts from 1900 and tm_mon from 0, so 4 is May. mktime carries days outside the
    // month over, which the tests with -300 need: day 0 is 30 April, and -300 lies 300 days before
    // that.
    moment.tm_year = 2031 - 1900, moment.tm_mon = 4, moment.tm_mday = day, moment.tm_isdst = -1;
    moment.tm_hour = hour, moment.tm_min = minute;
    Clock::Set(std::chrono::system_clock::from_time_t(std::mktime(&moment)));
  }
  void OpenCalendar() {
    if (IsOpen(calendar)) Press(calendar, "Btn_Close");
    Enter("Btn_SignInReward");
  }
  Ref<Node> Day(int day) { return On(calendar, Join("Day", day).c_str()); }
  /// A letter a day: got, missed, to take, or still to come.
  std::string Week() {
    std::string week;
    for (int day = 1; day <= 7; ++day)
      week += Shows(Day(day), "Got")       ? 'g'
              : Shows(Day(day), "Missed")  ? 'm'
              : Shows(Day(day), "btn_Get") ? 't'
                                           : '.';
    return week;
  }
};

TEST_F(SignInTest, OnlyTodaysGiftCanBeTakenAndOnlyOnce) {
  EXPECT_EQ(Week(), "t......");
  EXPECT_EQ(TextOf(Day(3), "Txt_Day"), "Day 3");
  // Day 3 is still to come and gives nothing, and the second press on day 1 finds it taken, so the
  // sum stays at 100.
  for (const int day : {3, 1, 1}) Press(Day(day));
  EXPECT_EQ(Week(), "g......");
  EXPECT_EQ(player.m_Coin, 100);

  SetClock(2, 0, 1);
  OpenCalendar();
  EXPECT_EQ(Week(), "gt.....");
  EXPECT_TRUE(On(calendar, "RedSign")->IsShown());
  const int hintPoints = player.KeyNum;
  Press(Day(2));
  EXPECT_EQ(player.KeyNum, hintPoints + 3);
  Pass(0.5f);
  EXPECT_FALSE(On(calendar, "RedSign")->IsShown());
  Press(calendar, "Btn_Close");
  EXPECT_FALSE(Shows(On(ViewName::Main, "Btn_SignInReward"), "Red"));
}

TEST_F(SignInTest, AnOpenCalendarGoesOnAtMidnight) {
  Press(Day(1));
  Pass(1);
  // The calendar stays open here and has to notice the new date by itself; reopening it would
  // prove nothing.
  SetClock(2, 0, 1);
  Pass(0.2f);
  EXPECT_EQ(Week(), "gt.....");
  EXPECT_TRUE(On(calendar, "RedSign")->IsShown());
  EXPECT_NE(Day(2)->Find("Reward")->LocalRotation(), 0) << "it beckons";
  SetClock(3, 0, 1);
  Pass(0.1f);
  EXPECT_EQ(Week(), "gmt....");
  EXPECT_EQ(Day(2)->Find("Reward")->LocalRotation(), 0);
}

TEST_F(SignInTest, TheWeekFollowsTheClock) {
  // 9 comes before 7 to show that missed days follow the present date: day 7 is open again once
  // the clock goes back.
  const std::pair<int, const char*> weeks[] = {{3, "mmt...."}, {9, "mmmmmmm"}, {7, "mmmmmmt"}};
  for (const auto& [day, week] : weeks) {
    SetClock(day, 12);
    OpenCalendar();
    Press(Day(1));
    EXPECT_EQ(Week(), week) << "on day " << day;
  }
  EXPECT_EQ(player.m_Coin, 0);
}

TEST_F(SignInTest, AClockThatWasAheadHoldsNothingUpOnceItIsSetRight) {
  Press(Day(1));
  SetClock(-300, 12);
  OpenCalendar();
  EXPECT_EQ(Week(), "g......") << "what was taken stays taken";
  SetClock(-299, 12);
  OpenCalendar();
  EXPECT_EQ(Week(), "gt.....");
}

TEST_F(SignInTest, AnAdvertGivesWhatIsLeftAndEndsTheCalendar) {
  const int hintPoints = player.KeyNum;
  Press(Day(1));
  SetClock(3, 12);
  OpenCalendar();
  ConnectPhoneWithoutAdverts();
  Press(calendar, "btn_Ads");
  EXPECT_EQ(Week(), "gmt....");

  Bridge::Connect();
  Press(calendar, "btn_Ads");
  EXPECT_EQ(Week(), "ggggggg");
  // 100 of these came from day 1, so the advert paid 700.
  EXPECT_EQ(player.m_Coin, 800);
  EXPECT_EQ(player.KeyNum, hintPoints + 8);
  EXPECT_TRUE(player.SkinIsUnlocked(11) && player.CheckActionGot(3) && player.CheckActionUnlock(3));
  EXPECT_EQ(player.m_CurSkinID, 11);
  EXPECT_EQ(player.CurActionId, 3);
  Pass(0.5f);
  EXPECT_FALSE(On(calendar, "btn_SignTab")->IsShown());
  EXPECT_TRUE(On(calendar, "Task")->IsShown());
  OpenCalendar();
  EXPECT_FALSE(On(calendar, "Rewards")->IsShown());
}
}  // namespace
