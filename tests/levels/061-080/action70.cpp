#include "tests/levels/play.h"

PLAY(70, LostByTheDurian) {
  player.Tap("durian");
  player.Use(70006, "airBagRect");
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
