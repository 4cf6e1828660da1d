/*
 * Checks the stored game values: when they are read from the store, which events a change raises
 * and how gains feed the task counters. The listener writes each event as a line, and Heard hands
 * over the lines since the last call, so each check sees only its own part. Sign-in tests set the
 * clock to a chosen day. The last tests go from the counters to TaskMgr, which decides whether a
 * reward waits.
 */
#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/scene/scenes.h"
#include "meta/tasks/task_mgr.h"
#include "tests/core/recorded_sdk.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// Writes down the events that the stored values raise.
class GameDataTest : public Stage {
 protected:
  class Listener : public Object {
   public:
    void Hear(EventName id, const Payload& param) {
      std::string line = NameOf(id);
      // Only task events carry a record worth noting, so the line also gets the kind of task and
      // its counter.
      if (id == EventName::UpdateTask) {
        const auto task = param.As<TaskData>();
        line += " " + NameOf(task.taskType) + " " + std::to_string(task.value);
      }
      heard.push_back(line);
    }
    std::vector<std::string> heard;
  };

  GameDataTest() {
    for (const EventName id : {EventName::UpdateCoin, EventName::UpdateKey, EventName::UpdateLevel,
                               EventName::MusicUpdate, EventName::UpdateDeathIcon, EventName::UpdateTask})
      Hub().m_EventMgr->AddEvent(id, {&listener, &Listener::Hear});
  }
  std::vector<std::string> Heard() { return std::exchange(listener.heard, {}); }

  /// Midday, some days after the first of March.
  void SetDay(int day) {
    std::tm noon{};
    // The year counts from 1900 and the month from 0, so this is March 2024. Day 0 is the first,
    // and -1 leaves the question of summer time to mktime.
    noon.tm_year = 124, noon.tm_mon = 2, noon.tm_mday = 1 + day, noon.tm_hour = 12, noon.tm_isdst = -1;
    Clock::Set(std::chrono::system_clock::from_time_t(std::mktime(&noon)));
  }
  // Sets the clock back, so that the chosen day does not reach other tests.
  ~GameDataTest() override { Clock::Set({}); }

  Listener listener;
  GameDataMgr& data = *Hub().m_GameDataMgr;
  TaskDataMgr& tasks = *Hub().m_TaskDataMgr;
};
}  // namespace

TEST_F(GameDataTest, ValuesAreCachedWhileTheyAreNotZero) {
  Store::SetInt("skeletonNum", 2);
  EXPECT_EQ(data.m_SkeletonNum, 2);
  // Written past the manager, so the cached 2 stays in force.
  Store::SetInt("skeletonNum", 5);
  EXPECT_EQ(data.m_SkeletonNum, 2);
  // Storing 0 empties the cache, since 0 also means that nothing is cached; the next reading goes
  // to the store again.
  data.m_SkeletonNum = 0;
  Store::SetInt("skeletonNum", 5);
  EXPECT_EQ(data.m_SkeletonNum, 5);

  EXPECT_EQ(data.m_CurSkinID, 1);
  Store::SetInt("CurSkinID", 4);
  EXPECT_EQ(data.m_CurSkinID, 4) << "always read from the store";
}

TEST_F(GameDataTest, GainsFeedTheTaskCounters) {
  data.m_Coin = 5;
  // The counter adds up the gains and shows whole numbers: from 5 to 10.7 it reads 10. The loss
  // that follows raises only UpdateCoin and leaves the counter alone.
  data.m_Coin = 10.7f;
  data.m_Coin -= 3;
  EXPECT_THAT(Heard(), ElementsAre("UpdateTask GetCoin 5", "UpdateCoin", "UpdateTask GetCoin 10",
                                   "UpdateCoin", "UpdateCoin"));
  // A gain beyond the range of int stops at its largest value instead of overflowing.
  data.m_Coin = 1e30f;
  EXPECT_EQ(tasks.m_GetCoinNum, std::numeric_limits<int>::max());
  Heard();

  data.m_SkeletonNum = 1;
  data.m_SkeletonNum = 3;
  data.m_SkeletonNum = 1;
  EXPECT_THAT(Heard(), ElementsAre("UpdateTask GetSkeleton 1", "UpdateTask GetSkeleton 3"));
}

TEST_F(GameDataTest, FlyingIconsSilenceOneCurrencyStore) {
  // The flag silences the next storing of coins and is used up by it, so the later storing of
  // coins is heard again.
  data.m_IsKeyFly = true;
  data.m_Coin = 0;
  EXPECT_THAT(Heard(), IsEmpty());
  data.KeyNum = 4;
  data.m_Coin = 0;
  EXPECT_THAT(Heard(), ElementsAre("UpdateKey", "UpdateCoin"));
}

TEST_F(GameDataTest, TheSoundSwitchTakesTheMusicAlong) {
  EXPECT_TRUE(data.m_SoundOpen && data.m_MusicOpen);
  data.m_SoundOpen = false;
  EXPECT_THAT(Heard(), ElementsAre("MusicUpdate", "MusicUpdate"));
  // The default of 7 would show if nothing had been stored, so the 0 was really written.
  EXPECT_EQ(Store::GetInt("Sound", 7), 0);
  EXPECT_FALSE(data.m_MusicOpen);
}

TEST_F(GameDataTest, SkinsAndDeathAnimations) {
  EXPECT_TRUE(data.SkinIsUnlocked(1) && data.SkinIsUnlocked(19));
  EXPECT_FALSE(data.SkinIsUnlocked(7));
  data.UnlockSkin(7);
  // The second unlock changes nothing: there is a single task event, whose counter goes from the 1
  // of the start to 2.
  data.UnlockSkin(7);
  EXPECT_TRUE(data.SkinIsUnlocked(7));
  EXPECT_EQ(Store::GetInt("SkinUnlocked7"), 1);
  EXPECT_THAT(Heard(), ElementsAre("UpdateTask GetSkin 2"));

  EXPECT_TRUE(data.CheckActionGot(1));
  EXPECT_FALSE(data.CheckActionGot(2));
  EXPECT_EQ(Store::GetInt("DeathAction_Got_1"), 1);
}

using ReportTest = PhoneStage;
TEST_F(ReportTest, EveryGrantIsReported) {
  Start();
  // The sheets are loaded before the grants, since the reports carry names as well as numbers.
  TableMgr::Instance().Init();
  Hub().m_GameDataMgr->UnlockSkin(1);
  Hub().m_GameDataMgr->SetActionGot(2);
  const std::string calls = testing::PrintToString(sdk->Calls());
  EXPECT_THAT(calls, testing::HasSubstr(R"({"item_type":"皮肤","item_name":"Reaper","item_id":"1"})"));
  EXPECT_THAT(calls, testing::HasSubstr(R"({"item_type":"皮肤结算动作","item_name":"动作2","item_id":"2"})"));
}

TEST_F(GameDataTest, SkinOffersCountUpToTheLast) {
  // The rows are out of order on purpose: the count ends at 3, not at the ID of the last row.
  Give("Table/SkinReward/all", "{\"ID\": 1}\n{\"ID\": 3}\n{\"ID\": 2}\n");
  // This sheet has been read by the time the error is thrown, so the counting below can use it.
  EXPECT_THROW(TableMgr::Instance().Init(), std::runtime_error) << "the other sheets are missing";
  std::vector<int> counts;
  for (int i = 0; i < 5; ++i) counts.push_back(data.GetSkinCount());
  EXPECT_THAT(counts, ElementsAre(1, 2, 3, 3, 3));
}

// Walks through the calendar from before its start to after its last reward. Day 0 of the clock is
// day 1 of the calendar.
TEST_F(GameDataTest, TheSignInCalendar) {
  SetDay(0);
  EXPECT_TRUE(data.HandleSignInBtn().showRed) << "never opened";
  EXPECT_FALSE(data.TodayNoPopSignIn()) << "no calendar yet";
  data.SetTriggerDay();
  data.SetSignInFirstPop();
  data.SetDaySigned(1);
  // The calendar starts at midnight, although the clock stands at noon.
  EXPECT_EQ(Store::GetText("SignInRewardTriggerTime"), "2024-03-01 00:00:00");
  EXPECT_FALSE(data.HandleSignInBtn().showRed);
  EXPECT_FALSE(data.TodayNoPopSignIn());

  SetDay(3);
  EXPECT_TRUE(data.HandleSignInBtn().showRed);
  // The question itself marks the day as shown, under the key of day 4, so asking again gives
  // false.
  EXPECT_TRUE(data.TodayNoPopSignIn());
  EXPECT_FALSE(data.TodayNoPopSignIn()) << "once a day";
  EXPECT_EQ(Store::GetInt("SignInPopDay_4"), 1);
  for (int day = 2; day <= 7; ++day) {
    // Checked before each signing: the button must stay until the seventh day is signed as well.
    EXPECT_FALSE(data.HandleSignInBtn().hide);
    data.SetDaySigned(day);
  }
  EXPECT_TRUE(data.HandleSignInBtn().hide);
  SetDay(9);
  EXPECT_FALSE(data.HandleSignInBtn().showRed) << "nothing is left to take";
}

TEST_F(GameDataTest, CountersRaiseOnEachStore) {
  EXPECT_EQ(tasks.m_GetSkinNum, 1);
  tasks.m_LiAng = 1;
  // The same value once more still raises an event; the counters do not compare.
  tasks.m_LiAng = 1;
  EXPECT_THAT(Heard(), ElementsAre("UpdateTask LiAng 1", "UpdateTask LiAng 1"));
}

TEST_F(GameDataTest, ARewardWaitsWhenTheCurrentTaskIsReached) {
  Scenes::Open("Scene/Start");  // banners need its canvas
  TableMgr::Instance().Init();
  const Ref<TaskMgr> taskMgr = root.Add<TaskMgr>();
  taskMgr->Init();
  EXPECT_EQ(tasks.m_GetSkinNum, 2) << "the first skin and that of the store";
  EXPECT_FALSE(taskMgr->IsHaveTaskCanGet());
  // Ten kills reach the first task. Once 101 is finished, the same ten are too few for the next,
  // and 30 are enough.
  tasks.m_KillNum = 10;
  EXPECT_TRUE(taskMgr->IsHaveTaskCanGet());
  tasks.SetTaskFinish(101);
  EXPECT_FALSE(taskMgr->IsHaveTaskCanGet()) << "the next one asks for more";
  tasks.m_KillNum = 30;
  EXPECT_TRUE(taskMgr->IsHaveTaskCanGet());
}
