/*
 * Plays level 3, where a cable is cut, a hydrant is held open and a spanner starts the alternator,
 * in several orders. Kills may come just when both the cut and the current are there, so the cases
 * do one long before the other. The rest check short presses, coconuts and hints that are on show
 * while something else happens.
 */
#include "tests/levels/play.h"

PLAY(3, ADeadCableKillsWhenTheLampsComeOn) {
  player.Cut("rope", 0);
  player.Hold("hydrant", 3);
  player.Wait(5);
  // The cable is cut and the water has done its part, but nobody dies before the current is on.
  EXPECT(player.Kills() == 0 && player.IsDone("Water"));
  player.FollowHintsThrough("DragSpner");
  player.Wait(1);
  EXPECT(player.Kills() == 0);
  player.Wins();
}

PLAY(3, TheCutterSparesTheHintForTheRope) {
  player.FollowHintsThrough("DragSpner");
  player.Tap("cutter");
  player.Use(3002, "lineCutRect");
  WAIT_UNTIL(player.Kills() == 3);
  EXPECT(player.IsDone("CutLine") && !player.IsDead("dancer"));
  player.Hold("hydrant", 3);
  player.Wins();
}

PLAY(3, ShortPressesLeaveTheDancerDry) {
  const Vec2 edge = player.PlaceOf("dancer");
  player.Hold("hydrant", 2);
  // Two presses of two seconds do not add up to one of three, the length that the other cases use,
  // so the dancer must not have moved.
  player.Hold("hydrant", 2);
  player.Wait(2);
  EXPECT(player.PlaceOf("dancer") == edge && !player.IsDone("Water"));
}

PLAY(3, ACoconutOnlyMakesTheSwimmerLookUp) {
  player.Tap("crown", 2);
  WAIT_UNTIL(player.ClipOf("swimmer") == "lookup");
  WAIT_UNTIL(player.ClipOf("swimmer") == "swim");
  EXPECT(!player.Shows("spanner") && !player.IsDone("CoconutDrop_L"));
}

PLAY(3, ATapOnTheSpannerShakesItsPalm) {
  for (int tap = 0; tap < 3; ++tap) player.Tap({490, 705});
  EXPECT(player.Shows("spanner"));
}

PLAY(3, AHintOutlastsTheCuttersWork) {
  player.Tap("cutter");
  player.Use(3002, "lineCutRect");
  player.AskForHint();
  player.Wait(1);
  // The hint was asked for while the cutter was at work, and must survive the end of that work.
  EXPECT(player.Hinted() == "CoconutDrop_L");
}

PLAY(3, TheCurrentWaitsForTheAlternator) {
  player.FollowHintsThrough("GetSpner");
  player.Use(3001, "alternator");
  player.Cut("rope", 0);
  WAIT_UNTIL(player.Kills() == 3);
  EXPECT(player.ClipOf("alternator") == "idle_2");
}
