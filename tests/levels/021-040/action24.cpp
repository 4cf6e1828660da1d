/*
 * Plays level 24, where water puts out a stove, a skin is laid on it and a nest blocks the way of
 * the smoke. The cases lay the skin too early or in the wrong place, wind the well in pieces and
 * leave the nest until last.
 */
#include "tests/levels/play.h"

PLAY(24, LostWithTheSkinOnTheOpenFire) {
  player.Tap("skin");
  player.Use(24003, "stoveRect");
  EXPECT(player.IsDead("cook"));
  player.Loses();
}

PLAY(24, ASkinLaidOnTheCookFeedsNoFire) {
  player.Tap("skin");
  player.Use(24003, "cook");
  EXPECT(player.Has(24003) && player.Kills() == 0);
}

PLAY(24, TheWellWindsOnlyWithABucketAndKeepsWhatWasWound) {
  player.Hold({"well", {-112, 280}}, 2);
  player.FollowHintsThrough("UseBucket");
  player.Hold({"well", {-112, 280}}, 0.9f);
  player.Wait(5);
  EXPECT(!player.IsDone("Well"));
  // Each turn of 0.9 seconds is too short alone, but the two make 1.8 and the five seconds between
  // them must not undo the first.
  player.Hold({"well", {-112, 280}}, 0.9f);
  WAIT_UNTIL(player.IsDone("Well"));
  player.WinsByHints();
}

PLAY(24, ATapOnTheEmptyBucketKeepsItsHint) {
  player.FollowHintsThrough("UseBucket");
  player.Tap({"waterBucket", {0, -80}});
  EXPECT(!player.IsDone("GetWaterBucket"));
  player.WinsByHints();
}

PLAY(24, TheSmokeThinsAndTheNestMayComeLast) {
  player.Tap("skin");
  player.FollowHintsThrough("GetWaterBucket");
  player.Use(24004, "stoveRect");
  WAIT_UNTIL(player.ClipOf("smoke") == "yan_2_cu_guodu_xi");
  player.Use(24003, "stoveRect");  // the water still runs
  EXPECT(player.Has(24003));
  player.Wait(2);
  // The skin was refused during the change of clip and is accepted once the smoke has settled into
  // this one.
  EXPECT(player.ClipOf("smoke") == "yan_3_xi_xunhuan");
  player.Use(24003, "stoveRect");
  player.Tap("birdhouse");
  player.Tap("cake");
  player.Tap("bottle");
  player.Tap("nest");
  player.Use(24002, "smokeOutRect");
  player.Wins();
}
