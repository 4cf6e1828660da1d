/*
 * Plays the game's first levels through a GamePlayer and checks the state they leave behind. SetUp
 * launches the game for each test, and a failed test prints where the player stood.
 */
#include "tests/screens/game_player.h"

namespace {
using namespace Running;

/// A newcomer in the game's own first levels, who does what the Reaper says and watches no advert.
class Tutorial : public Stage {
 protected:
  void SetUp() override { player.Launch(); }
  void TearDown() override {
    if (HasFailure()) std::cout << player.Whereabouts() << '\n';
  }

  GamePlayer player;
};
}  // namespace

TEST_F(Tutorial, LeadsANewcomerThroughThreeLevels) {
  player.TakeLessons();
  EXPECT_EQ(Owned().m_ActionLevel, 3);
  EXPECT_FALSE(Game().IsGuide);
  EXPECT_TRUE(Hints().Help());
}

TEST_F(Tutorial, TheFirstLessonEndsWithATapAndTheNextOneCounts) {
  player.Push(ViewName::Guide, "Btn_NextGuide");
  player.Push(ViewName::Guide, "btn_GotIt");
  player.WaitUntil([] { return Hints().isHelping; }, "the Reaper shows what to do");
  player.Tap("boardSpine");
  EXPECT_TRUE(Hints().isHelping);
  // Measured in game time from the first tap, which leaves the help on, to the second, which ends
  // it. Less than a quarter of a second shows that the second tap was not held back.
  const double first = Time::Now();
  player.Tap("boardSpine");
  EXPECT_FALSE(Hints().isHelping);
  EXPECT_LT(Time::Now() - first, 0.25) << "the second tap had to wait";
}

TEST_F(Tutorial, ANewcomerPlaysOnToTheTwentiethLevelAndIsShownEachGesture) {
  player.TakeLessons();
  player.PlayUpTo(20);
  EXPECT_EQ(player.howToPages, 4);
  EXPECT_THAT(player.advertSites, testing::IsEmpty());
}
