/*
 * Tries early, repeated or idle touches in level 10, each followed by a win by hints to show that
 * nothing got stuck.
 */
#include "tests/levels/play.h"

PLAY(10, IceThatFallsTooEarlyLeavesNothingBehind) {
  for (int drop = 0; drop < 3; ++drop) {
    player.Tap("iceMaker");
    // The wait lets each piece of ice finish falling before the next tap.
    player.Wait(2.1f);
  }
  EXPECT(!player.IsDone("Ice"));
  player.Tap("bell");
  player.Tap("iceMaker");  // counts as done, and misses
  player.WaitUntilAt("fisherman", "underIce");
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(10, TheTelevisionHasFourProgrammes) {
  // The fifth tap comes round to the first programme again.
  for (const char* programme : {"TV_1", "TV_2", "TV_3", "TV_4", "TV_1"}) {
    player.Tap("tv");
    EXPECT(player.ClipOf("tv") == programme);
  }
  player.WinsByHints();
}

PLAY(10, TheCurtainStartlesHerOnlyWhileTheWallStands) {
  player.Swipe("curtain", Way::Left);
  EXPECT(player.ClipOf("lady") == "startle");
  player.Wait(2);
  player.Tap("bricks");
  player.Swipe("curtain", Way::Right);
  EXPECT(player.ClipOf("lady") == "idle");
  player.WinsByHints();
}

PLAY(10, TheBoneLiesBehindTheWall) {
  EXPECT(!player.CanTouch("bone"));
  player.Tap("bricks");
  player.Tap("bone");
  // The bone vanishes some time after the tap, not at once.
  WAIT_UNTIL(!player.Shows("bone"));
  player.WinsByHints();
}
