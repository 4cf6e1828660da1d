#include "tests/screens/game_player.h"

namespace {
using namespace Running;

/// A newcomer in the game's own first levels, who does what the Reaper says and watches no advert.
class Tutorial : public Stage {
 protected:
  void SetUp() override {
    player.Launch();
    player.TakeLessons();
  }
  void TearDown() override {
    if (HasFailure()) std::cout << player.Whereabouts() << '\n';
  }

  GamePlayer player;
};
}  // namespace

TEST_F(Tutorial, LeadsANewcomerThroughThreeLevels) {
  EXPECT_EQ(Owned().m_ActionLevel, 3);
  EXPECT_FALSE(Game().IsGuide);
  EXPECT_TRUE(Hints().Help());
}

TEST_F(Tutorial, ANewcomerPlaysOnToTheTwentiethLevelAndIsShownEachGesture) {
  player.PlayUpTo(20);
  EXPECT_EQ(player.howToPages, 5);
  EXPECT_THAT(player.advertSites, testing::IsEmpty());
}
