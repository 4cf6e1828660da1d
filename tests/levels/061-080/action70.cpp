/*
 * Plays level 70, mostly by dropping things at airBagRect and counting the kills. Lighter things
 * must kill nobody and the barbell must come back, while WinsByHints shows that wrong tries do no
 * lasting harm.
 */
#include "tests/levels/play.h"

PLAY(70, LostByTheDurian) {
  player.Tap("durian");
  player.Use(70006, {-370, 150});  // into the chute itself
  player.LosesBeyondHelp();
}

PLAY(70, LighterThingsKillNobody) {
  player.Tap("bar");
  player.Use(70001, "barBellRect");
  player.Tap("discUp");
  player.Use(70003, {480, -462});
  for (const char* thing : {"basketball", "bowlingBall", "barbell"}) {
    player.Drag(thing, "airBagRect");
    player.Wait(2.5f);
  }
  EXPECT(player.Kills() == 0 && player.Shows("barbell") && !player.IsDone("Barbell"));
  player.WinsByHints();
}

PLAY(70, AnEmptyBucketKeepsItsHint) {
  player.FollowHintsThrough("UseBucket");
  player.Tap("waterBucket");
  EXPECT(!player.IsDone("GetWaterBucket"));
  player.WinsByHints();
}

PLAY(70, TheBarbellComesBackWhereFramesAreSlow) {
  // The using-declaration makes Frame reachable through Slow, so &Slow::Frame can be formed here
  // and still be called on a plain LevelPlayer.
  struct Slow : LevelPlayer {
    using LevelPlayer::Frame;
  };
  player.Tap("bar");
  player.Tap("disc");
  player.Use(70001, "barBellRect");
  player.Wait(1);
  player.Use(70002, "rightEnd");
  player.Wait(1);
  player.Drag("barbell", "airBagRect", 0.3f);
  // 150 frames of 0.06 s make 9 s of play at about 17 frames a second.
  for (int frame = 0; frame < 150; ++frame) (player.*&Slow::Frame)(0.06f);
  EXPECT(player.Shows("barbell"));
}

PLAY(70, NoDiscSticksToAnEmptyRack) {
  player.FollowHintsThrough("UseDisc");
  player.Tap("discUp");
  player.Wait(0.8f);
  player.Drag("barbell", "airBagRect", 0.3f);
  player.Use(70003, "barBellRect");
  player.Wait(3);
  EXPECT(player.Has(70003) && player.Kills() == 1);
  player.WinsByHints();
}
