// Whether the values of the sheets make a game: two players at its extremes go through all positions.

#include "meta/tasks/task_mgr.h"
#include "tests/screens/game_player.h"

using namespace Running;
using namespace std::chrono_literals;

namespace {
TableMgr& Sheets() { return TableMgr::Instance(); }

class Economy : public Stage {
 protected:
  /// The hints of the lessons are free.
  static constexpr int firstAfterLessons = 4;

  void TearDown() override {
    if (HasFailure()) std::cout << player.Whereabouts() << '\n';
  }

  void Begin() {
    player.Launch();
    player.TakeLessons();
    player.PlayUpTo(firstAfterLessons - 1);
  }
  /// It takes three minutes, and in every second level a hint.
  void Play(int position) {
    if (NeedsHint(position))
      player.detours[Sheets().GetActionSort(position)->ActionLevel] = [this] {
        EXPECT_TRUE(player.BuyHint());
      };
    player.PlayUpTo(position);
    Clock::Set(Clock::Now() + 3min);
  }
  static bool NeedsHint(int position) { return position % 2 == 0; }
  static bool CanPayHint() { return Owned().KeyNum >= Sheets().HintCost(); }
  static int LastPosition() { return static_cast<int>(Sheets().GetActionSortList().size()); }

  /// Five levels in the morning and five in the evening, each time after the errands.
  void TakeBreakAfter(int position) {
    if (position % 5 != 0) return;
    if (position % 10 == 0) {
      player.Sleep();
      player.SignIn();
      player.SpinWheel();
    } else {
      Clock::Set(Clock::Now() + 9h);
    }
    player.FillAlbum();
    player.ClaimTasks();
    player.VisitHell();
  }

  GamePlayer player;
};
}  // namespace

/// The poorest player there is: no advert, no bone, no gift, no upgrade, and no break until the points run
/// out.
TEST_F(Economy, WithoutAdvertsNobodyWaitsLongerThanANightForAHint) {
  player.picksUpFinds = false;
  Begin();
  int nights = 0;
  for (int position = firstAfterLessons; position <= LastPosition(); ++position) {
    if (NeedsHint(position) && !CanPayHint()) player.VisitHell();
    if (NeedsHint(position) && !CanPayHint()) {
      ++nights;
      player.Sleep();
      player.VisitHell();
      ASSERT_TRUE(CanPayHint()) << "after a night before position " << position;
    }
    Play(position);
  }
  EXPECT_LE(nights, LastPosition() / 5) << "the game is more waiting than playing";
  EXPECT_THAT(player.advertSites, testing::IsEmpty());

  // Whatever the cards bring: with empty pockets and the first floor alone, a night is enough.
  const auto first = Sheets().GetHellSort(1);
  EXPECT_GE(first->basicOutput, Sheets().HintCost());
  EXPECT_LE(first->baseTime, std::chrono::seconds(8h).count());

  for (const auto& floor : Sheets().GetHellSortList())
    if (floor->unLockType == 1 && floor->preHellId != 0)
      EXPECT_EQ(Sheets().GetHellSort(floor->preHellId)->unLockType, 1)
          << floor->des << " waits for an advert";
}

/// Takes every advert that a level's end and the wheel offer, and saves all coins for the next floor.
TEST_F(Economy, WithAdvertsHellOpensFloorByFloorAcrossTheGameAndTheTasksAreReached) {
  player.watchesAdverts = true;
  Begin();
  std::map<int, int> openedAfter;  // positions by floors
  for (int position = firstAfterLessons; position <= LastPosition(); ++position) {
    Play(position);
    for (const auto& challenge : Sheets().GetSpeialActionList())
      if (challenge->preActionLevel == position) {
        player.Choose(challenge->ID);
        player.WinLevel();
      }
    TakeBreakAfter(position);
    for (const auto& floor : Sheets().GetHellSortList())
      if (Owned().HellFloorIsUnlocked(floor->ID)) openedAfter.emplace(floor->ID, position);
  }

  SCOPED_TRACE("floors and positions: " + testing::PrintToString(openedAfter));
  const int floors = static_cast<int>(Sheets().GetHellSortList().size()), third = LastPosition() / 3;
  ASSERT_EQ(std::ssize(openedAfter), floors);
  for (int floor = 2; floor <= floors; ++floor) {
    const int gap = openedAfter[floor] - openedAfter[floor - 1];
    EXPECT_GE(gap, floor <= 3 ? 0 : 1) << "before floor " << floor;  // a newcomer may get three at once
    EXPECT_LE(gap, third) << "before floor " << floor;
  }
  EXPECT_GT(openedAfter[floors], 2 * third);

  // A feat is a secret of its level, whose plays show that it counts: once.
  const TaskMgr& tasks = *Game().m_TaskMgr;
  player.ClaimTasks();
  for (const auto& task : Sheets().GetTaskList())
    EXPECT_TRUE(task->ActionId != 0 ? task->Num == 1 : tasks.IsClaimed(task))
        << "task " << task->ID << " stands at " << tasks.GetTaskValue(TaskMgr::TypeOf(task));
}
