/*
 * Saws at the different legs of level 11: only the choice of leg and its timing decide between
 * winning and losing.
 */
#include "tests/levels/play.h"

constexpr int saw = 11001;

PLAY(11, LostAtTheFarLegs) {
  player.Tap("saw");
  player.Use(saw, "woodLeg1");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(11, ASawThatMissesGoesBack) {
  player.FollowHintsThrough("GetSaw");
  player.Use(saw, {0, 600});
  EXPECT(player.Has(saw) && !player.IsDone("UseSaw"));
  player.Use(saw, "woodLeg4");
  player.Wins();
}

PLAY(11, TheSawComesBackTooLateToSaveTheDay) {
  player.Tap("saw");
  // This cut costs the time: the later one still counts as done, but the level is lost.
  player.Use(saw, "woodLeg2");
  player.Use(saw, "woodLeg3");
  EXPECT(player.IsDone("UseSaw"));
  player.Loses();
}
