/*
 * Plays the prize wheel under a fixed clock. Rig leaves one slot with any weight, so a spin has a
 * known prize; Spin taps a button and waits until the wheel has stopped and rested; Buttons and
 * Prizes read the screen back as strings. The later tests disturb a spin with taps, midnight, an
 * advert that ends late or a closed screen, and check that it is paid and counted once, for the
 * right day.
 */
#include "tests/core/recorded_sdk.h"
#include "tests/meta/collecting_stage.h"

using namespace std::chrono_literals;

namespace {
class WheelTest : public CollectingStage {
 protected:
  void SetUp() override {
    SetClock(7, 18h + 47min);
    Start();
  }
  /// A day in May 2040, and a time on the player's clock.
  static void SetClock(int day, std::chrono::seconds time) {
    std::tm midnight{};
    midnight.tm_year = 140;
    // Months count from 0 and years from 1900, so this is May 2040. The store keys further down
    // carry the month as 5.
    midnight.tm_mon = 4;
    midnight.tm_mday = day;
    midnight.tm_isdst = -1;
    Clock::Set(std::chrono::system_clock::from_time_t(std::mktime(&midnight)) + time);
  }
  /// All wheels stop at that slot, counted from 0.
  static void Rig(int slot) {
    for (const auto& row : TableMgr::Instance().GetRotarytableList())
      for (int each = 0;
           float* weight : {&row->itemProbability1, &row->itemProbability2, &row->itemProbability3,
                            &row->itemProbability4, &row->itemProbability5, &row->itemProbability6})
        *weight = each++ == slot ? 1 : 0;
  }

  Ref<Node> Part(const char* name) { return On(ViewName::Rotarytable, name); }
  std::string Buttons() {
    return Join(Part("btn_Free")->IsShown() ? "free" : "", Part("btn_Ads")->IsShown() ? "advert" : "");
  }
  void Spin(const char* button) {
    Tap(Part(button));
    Pass(7.5f);
  }
  std::string Prizes() {
    std::string prizes;
    for (const Ref<Node>& holder : Part("RotarytableRoot")->Children()) prizes += TextOf(holder, "lbl_Num");
    return prizes;
  }
};
}  // namespace

TEST_F(WheelTest, ADayHasAFreeSpinAndTwoForAdverts) {
  Rig(0);
  const int keys = player.KeyNum;
  Enter("btn_Rotarytable");
  EXPECT_EQ(Buttons() + Prizes(), "freex50x1x100x2x200x5");
  EXPECT_FALSE(Part("lbl_Time")->IsShown());
  Spin("btn_Free");
  EXPECT_EQ(Buttons() + Prizes(), "advertx2x100x3x150x6x500");
  // One of the day's three spins is gone, which leaves 2.
  EXPECT_EQ(Store::GetInt("RotaryPlayTimes2040_5_7"), 2);
  // From 18:47 to midnight it is 5 hours and 13 minutes.
  EXPECT_EQ(TextOf(Part("Countdown"), "lbl_Time"), "05H 13M");
  Spin("btn_Ads");
  Spin("btn_Ads");
  EXPECT_EQ(Buttons(), "");
  EXPECT_EQ(Part("Countdown")->Position().y, Part("btn_Free")->Position().y);
  // The free spin paid 50 coins and the first advert 2 hint points, so the second advert brought
  // the other 80 coins.
  EXPECT_EQ(Part("lbl_Coin")->Get<Text>()->text, "130");
  EXPECT_EQ(player.KeyNum, keys + 2);

  // Spins are kept by date: the 8th has a free one, and going back to the 7th does not bring the
  // spent ones back.
  for (const auto& [day, buttons] : {std::pair{8, "free"}, {7, ""}}) {  // the clock goes on, and is put back
    Press(Part("btn_Back"));
    SetClock(day, 9h);
    Enter("btn_Rotarytable");
    EXPECT_EQ(Buttons(), buttons);
  }
}

TEST_F(WheelTest, ItTurnsEvenlyAndStopsAtWhatItPays) {
  Enter("btn_Rotarytable");
  for (const auto& [slot, frame] : {std::pair{3, 1 / 30.0f}, {5, 1 / 100.0f}, {1, 1 / 60.0f}}) {
    Rig(slot);
    // A prize is either coins or hint points, so the sum of both shows a gain of either kind.
    const float before = player.m_Coin + static_cast<float>(player.KeyNum);
    const auto gain = [&] { return player.m_Coin + static_cast<float>(player.KeyNum) - before; };
    const Ref<Node> wheel = Part("RotarytableRoot"), holder = wheel->Child(slot);
    Tap(Part("btn_Free"));  // where the other button lies, too
    for (float seconds = 0; gain() == 0 && seconds < 7; seconds += frame) {
      const float angle = wheel->LocalRotation();
      Loop::Frame(frame);
      // Limits the turn to 700 degrees a second, about 23 in a frame of a thirtieth. Adding 360
      // keeps the value positive when the angle wraps; a wheel that turned back by 1 degree would
      // give about 359 and fail. The extra 0.01 absorbs rounding while it stands still.
      ASSERT_LT(std::fmod(angle - wheel->LocalRotation() + 360.01f, 360.0f), 700 * frame) << seconds;
    }
    EXPECT_EQ(TextOf(holder, "lbl_Num"), Join("x", gain()));
    EXPECT_NEAR(holder->Position().x, 0, 0.01f);
    EXPECT_GT(holder->Position().y, wheel->Position().y);
    Pass(2);
  }
}

TEST_F(WheelTest, NoButtonCountsUntilTheWheelIsFullAgain) {
  struct : Object {
    void Count() { ++ended; }
    int ended = 0;
  } adverts;
  Enter("btn_Rotarytable");
  hub.m_EventMgr->AddEvent(EventName::AdMoiveEnd, {&adverts, &decltype(adverts)::Count});
  Tap(Part("btn_Free"));
  for (float seconds = 0; seconds < 6.2f; seconds += 0.6f) {
    ASSERT_TRUE(IsOpen(ViewName::Rotarytable));
    for (const char* button : {"btn_Ads", "btn_Back"}) Tap(Part(button));
    // Two buttons share the place, so their alphas are added: below 1, neither is fully visible.
    EXPECT_LT(AlphaOf(Part("btn_Free")) + AlphaOf(Part("btn_Ads")), 1)
        << "it looks as if it could be pressed";
    Pass(0.53f);
  }
  Pass(1);
  EXPECT_EQ(adverts.ended, 0);
  EXPECT_EQ(player.m_RotarytableTimes, 1);
  Spin("btn_Ads");
  EXPECT_EQ(adverts.ended, 1);
}

TEST_F(WheelTest, MidnightLeavesTheNewDayItsFreeSpin) {
  Enter("btn_Rotarytable");
  Press(Part("btn_Free"));
  // The spin began on the 7th and ends on the 8th. It is booked under the old date, so the new day
  // still has its free spin.
  SetClock(8, 1s);
  Pass(7);
  EXPECT_EQ(Buttons(), "free");
  EXPECT_EQ(Store::GetInt("RotarytableUse2040_5_7"), 1);

  Spin("btn_Free");
  EXPECT_EQ(Buttons(), "advert");
  SetClock(9, 1s);  // while it rests
  Pass(0.1f);
  EXPECT_EQ(Buttons(), "free");
  EXPECT_FALSE(Part("lbl_Time")->IsShown());
}

TEST_F(WheelTest, AnAdvertOverMidnightLeavesTheFreeSpin) {
  const auto sdk = std::make_shared<RecordedSdk>();
  sdk->answers = {{"getInstance", sdk}, {"adAvailable", true}, {"isOppoLeisureChannel", false}};
  Bridge::Connect([&](const std::string&) { return sdk; }, std::make_shared<RecordedSdk>());
  hub.m_GSdk->Init();
  Enter("btn_Rotarytable");
  Spin("btn_Free");
  Press(Part("btn_Ads"));
  // The date changes between the request and the result. The spin must still run and count as the
  // second, without using up the free one of the 8th.
  SetClock(8, 1s);
  Pass(0.1f);
  hub.m_GSdk->onAdPlayCompleted(R"({"adSite": "Wheel"})");
  Pass(7.5f);
  EXPECT_EQ(player.m_RotarytableTimes, 2);
  EXPECT_EQ(Buttons(), "free");
  // The recorder is among its own answers and so keeps itself alive; clearing them breaks the
  // circle.
  sdk->answers.clear();
}

TEST_F(WheelTest, ASpinThatIsCutShortPaysAtTheNextVisit) {
  Rig(0);
  Enter("btn_Rotarytable");
  // Cuts off the leading x, so that x50 is read as 50.
  const float prize = std::stof(TextOf(Part("RotarytableRoot")->Child(0), "lbl_Num").substr(1));
  Press(Part("btn_Free"));
  // The first visit pays what the closed screen still owed, and the second shows that it is not
  // paid again.
  for (int visit = 0; visit < 2; ++visit) {
    hub.m_UIMgr->CloseView(ViewName::Rotarytable);  // of the screen nothing is left, as after a kill
    Pass(7);
    Enter("btn_Rotarytable");
    EXPECT_EQ(player.m_Coin, prize);
    EXPECT_EQ(Buttons(), "advert");
  }
}
