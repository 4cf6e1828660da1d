/*
 * Follows tasks from progress to claim: how rows are worded and ordered, what a claim pays, and
 * when banners appear. The fixture replaces the task sheet with six rows of its own before the
 * game starts. Each test calls Start itself, so it can put saved values in the store first, then
 * raises the counters or the coins and reads the list and the banners back.
 */
#include "meta/chests/box_reward_view.h"
#include "meta/tasks/task_item.h"
#include "meta/tasks/task_marquee_ui.h"
#include "screens/parts/fly_effect.h"
#include "tests/meta/collecting_stage.h"

namespace {
using testing::ElementsAre;
constexpr ViewName screen = ViewName::SignInReward;

class TaskTest : public CollectingStage {
 protected:
  TaskTest() {
    std::filesystem::remove(folder / "Table/Task");
    // As the tests below show, 20003 pays 3 hint points, 10050 pays 50 coins, 10200 pays 200 coins
    // and 30008 gives skin 8. Task 2 stays out of the list until task 1 has been claimed.
    GiveSheet("Task", R"(
      {"ID": 1, "Sort": 1, "TaskType": 1, "TaskName": 12101, "TaskInfo": 12102, "Num": 5, "DropId": [20003, 10050]},
      {"ID": 2, "Sort": 5, "TaskType": 1, "preTask": 1, "TaskName": 12105, "TaskInfo": 12102, "Num": 7, "DropId": [30008]},
      {"ID": 3, "Sort": 2, "TaskType": 2, "TaskName": 12103, "TaskInfo": 12104, "Num": 100, "DropId": [10200]},
      {"ID": 4, "Sort": 3, "TaskType": 6, "TaskName": 12111, "TaskInfo": 12102, "Num": 1, "ActionId": 3},
      {"ID": 5, "Sort": 4, "TaskType": 7, "TaskName": 12113, "TaskInfo": 12102, "Num": 1, "ActionId": 23},
      {"ID": 6, "Sort": 6, "TaskType": 9, "TaskName": 12117, "TaskInfo": 12102, "Num": 1, "ActionId": 1002})");
  }
  void OpenTasks() {
    Enter("Btn_SignInReward");
    Press(screen, "btn_TaskTab");
  }
  std::vector<int> Listed() {
    std::vector<int> ids;
    for (const Ref<TaskItem>& item : On(screen, "Grid")->GetAllBelow<TaskItem>())
      ids.push_back(item->tdTask->ID);
    return ids;
  }
  Ref<Node> Line(int index) { return On(screen, "Grid")->Child(index); }
  void Claim(int index) { Press(Line(index)->Find("btn_GetReward")); }
  std::vector<std::string> Banners() {
    std::vector<std::string> names;
    for (const auto& banner : root.GetAllBelow<TaskMarqueeUI>())
      names.push_back(TextOf(banner->node, "lbl_TaskMarquee"));
    return names;
  }
  // Bound while the fixture is being built, before Start, so the object must stay the same one
  // when the game starts.
  TaskDataMgr& counters = *hub.m_TaskDataMgr;
};

TEST_F(TaskTest, ARowTellsHowFarOrWhere) {
  Start();
  // 6 souls are more than the 5 asked for, and the row still says 5/5: progress is cut off at the
  // goal.
  counters.m_KillNum = 6;
  player.m_Coin = 40;
  OpenTasks();
  const char* const infos[] = {"Collect 5 souls (<color=#00FF39>5</color>/5)",
                               "Earn 100 coins (<color=#00FF39>40</color>/100)", "Collect 1 souls (Level 3)",
                               "Collect 1 souls", "Collect 1 souls (Challenge 2)"};
  for (int i = 0; i < 5; ++i) EXPECT_EQ(TextOf(Line(i), "lbl_TaskInfo"), infos[i]);
  // The second line is task 3, at 40 of 100 coins, so this claim must pay nothing.
  Claim(1);
  EXPECT_EQ(player.m_Coin, 40);
}

TEST_F(TaskTest, AClaimPaysOnceAndBringsTheNextTask) {
  Start();
  counters.m_KillNum = 9;
  const int hintPoints = player.KeyNum;
  OpenTasks();
  EXPECT_TRUE(On(screen, "RedTask")->IsShown());
  Tap(Line(0)->Find("btn_GetReward"));
  Claim(0);  // the second tap of a double one
  EXPECT_EQ(player.KeyNum, hintPoints + 3);
  EXPECT_EQ(player.m_Coin, 50);
  EXPECT_EQ(player.m_CurSkinID, 1);
  // Task 2 takes the line that task 1 left, ahead of its Sort of 5, and the claimed task goes to
  // the end. After a new start Sort counts again, and task 2 stands between 5 and 6.
  EXPECT_THAT(Listed(), ElementsAre(2, 3, 4, 5, 6, 1));
  EXPECT_TRUE(Shows(Line(5), "spr_Get"));
  EXPECT_TRUE(root.GetBelow<FlyItem>(false));

  Pass(0.5f);
  Claim(0);
  EXPECT_EQ(player.m_CurSkinID, 8);
  EXPECT_TRUE(root.Find("puzzleDeathShow"));
  Pass(1.5f);
  EXPECT_FALSE(root.Find("puzzleDeathShow"));
  EXPECT_THAT(Listed(), ElementsAre(3, 4, 5, 6, 1, 2));
  EXPECT_FALSE(On(screen, "RedTask")->IsShown());
  EXPECT_EQ(TextOf(On(screen, "Bar"), "lbl_Coin"), "50");
}

TEST_F(TaskTest, CoinsThatFeedTheirOwnTaskArePaidOnce) {
  Start();
  // The reward of 200 raises the very count that the task watches. The sum must stop at 300, with
  // nothing more to claim.
  player.m_Coin = 100;
  OpenTasks();
  Claim(1);
  EXPECT_EQ(player.m_Coin, 300);
  EXPECT_THAT(Listed(), ElementsAre(1, 4, 5, 6, 3));
  EXPECT_FALSE(game.m_TaskMgr->IsHaveTaskCanGet());
}

TEST_F(TaskTest, ANewStartListsWhatWasClaimedLast) {
  // Written before Start, because the game reads finished tasks when it starts.
  Store::SetInt("TaskFinish1", 1);
  Start();
  OpenTasks();
  EXPECT_THAT(Listed(), ElementsAre(3, 4, 5, 2, 6, 1));
}

TEST_F(TaskTest, BannersComeInTurnAndNameTheTaskThatWasReached) {
  Start();
  OpenTasks();
  counters.m_KillNum = 4;
  EXPECT_THAT(Banners(), ElementsAre());
  player.m_Coin = 100;
  // The goal is reached at 5, and 6 must not queue a second banner. The soul banner waits here
  // while the one for coins is on show.
  for (const int souls : {5, 6}) counters.m_KillNum = souls;
  EXPECT_THAT(Banners(), ElementsAre("Moneybags"));
  Claim(0);  // before its banner is due
  Pass(1.6f);
  EXPECT_THAT(Banners(), ElementsAre("Moneybags", "Soul catcher"));
  Pass(3);
  // The coins are still above the goal, but the banner for it has been shown and must not return.
  player.m_Coin += 1;
  EXPECT_THAT(Banners(), ElementsAre());
  counters.m_KillNum = 7;
  EXPECT_THAT(Banners(), ElementsAre("Bone digger"));
}

TEST_F(TaskTest, ABannerWaitsUntilTheChestRoomHasClosed) {
  Start();
  Open<BoxRewardView>(ViewName::BoxReward);
  // The goal is reached while the chest room is open, so the banner is held back, not dropped.
  player.m_Coin = 100;
  Pass(3);
  EXPECT_THAT(Banners(), ElementsAre());
  hub.m_UIMgr->CloseView(ViewName::BoxReward);
  Pass(0.6f);
  EXPECT_THAT(Banners(), ElementsAre("Moneybags"));
}

TEST_F(TaskTest, AChallengeCountsOnceWhetherItIsSkippedOrWon) {
  Start();
  const auto enter = [&](int position) {
    hub.m_UIMgr->CloseView(ViewName::Win);
    player.m_ActionLevel = position;
    player.m_CurActionLevel = position;
    levels().InitAction();
  };
  enter(1001);
  hub.m_UIMgr->ShowSucess();  // as a skip does
  EXPECT_EQ(counters.m_ChallengeAction, 1);
  // 1001 was already counted by the skip, so winning it leaves the count at 1; 1002 raises it to
  // 2. That is what position - 1000 gives.
  for (const int position : {1001, 1002}) {
    enter(position);
    level().Sucess();
    Pass(2);
    EXPECT_TRUE(IsOpen(ViewName::Win));
    EXPECT_EQ(counters.m_ChallengeAction, position - 1000);
  }
}
}  // namespace
