/*
 * Plays level 4, where a switch stops the wheel's motor, a spanner takes off a nut and the switch
 * starts the motor again. Kills come some time after that restart, so the cases play with the
 * timing: switching too early, stopping halfway, or letting the queue in first. The twin cases run
 * the same moves in another scene.
 */
#include "tests/levels/play.h"

constexpr int spanner = 4001;

PLAY(4, WonAfterTheQueueWasLetIn) {
  player.Tap("window");
  player.WaitUntilAt("first", "place1");
  player.WinsByHints();
  EXPECT(!player.IsDead("mechanic") && player.ClipOf("booth") == "crush");
}

PLAY(4, TheNutIsUndoneOnlyWhileTheMotorRests) {
  player.FollowHintsThrough("GetRaw");
  player.Use(spanner, "nut");
  // The motor still runs, so the spanner is refused and stays in hand.
  EXPECT(player.Has(spanner) && !player.IsDone("UseRaw"));
  player.Tap("switch");
  player.Use(spanner, "nut");
  player.Tap("switch");  // too early
  player.Wait(8);
  // The nut has come off without a kill, which shows that the early tap did not start the wheel.
  EXPECT(!player.Shows("nut") && player.Kills() == 0);
  player.Tap("switch");
  player.Wins();
}

PLAY(4, TheRattleGoesOnWhereItWasStopped) {
  player.FollowHintsThrough("UseRaw");
  player.FollowHint();
  player.Wait(2);
  player.Tap("switch");
  player.Wait(4);
  EXPECT(player.Kills() == 0 && player.ClipOf("sailor") == "lookup");
  player.Tap("switch");
  player.Wait(3);
  // Two seconds of running before the stop and up to three after it must be enough together; the
  // four at rest add nothing.
  EXPECT(player.Kills() > 0);
  player.Wins();
}

PLAY(4, SideShows) {
  player.Tap("balloon3/ball");
  player.Tap("door");
  player.Wait(2);
  EXPECT(!player.Shows("balloon3/ball") && player.Shows("balloon5/ball"));
  player.Tap("bone");
}

PLAY(4, Twin, "ActionTestB/Action4") { player.WinsByHints(); }

PLAY(4, TwinLostWithTheQueueAtTheBooth, "ActionTestB/Action4") {
  player.FollowHintsThrough("GetRaw");
  player.Tap("switch");
  player.Use(spanner, "nut");
  player.Wait(3.5f);
  player.Tap("switch");
  player.Loses();
}

PLAY(4, WhoLooksUpAtTheWheelStandsStill) {
  player.FollowHintsThrough("UseRaw");
  WAIT_UNTIL(!player.Shows("nut"));
  player.Tap("window");
  WAIT_UNTIL(player.ClipOf("first") == "run2");
  player.Tap("switch");
  WAIT_UNTIL(player.ClipOf("first") == "lookup");
  const Vec2 place = player.PlaceOf("first");
  player.Wait(0.5f);
  // The place was read after the clip had changed, so even the smallest step in this half second
  // would show.
  EXPECT(player.PlaceOf("first") == place);
  player.Wins();
}
