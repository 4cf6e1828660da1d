/*
 * Plays level 52 by changing when the bait, the wrench, the cut line and the anchor come, and
 * checks how many die and how soon. The same anchor swipe wins or loses depending on what was done
 * before it.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int fish = 52001, wrench = 52002;

PLAY(52, LostByAnEarlyAnchor) {
  player.Swipe("anchor", Way::Down);
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(52, LostWithTheFisherAshore) {
  player.FollowHintsThrough("ClickWrench");
  player.Use(wrench, "rightNut");
  player.Swipe("anchor", Way::Down);
  player.Wait(1.1f);
  // Nobody is dead 1.1 seconds after the anchor here; with bait on the hook the same wait gives
  // three deaths in ABaitedSharkSnapsThemUpAsTheyTouchTheSea.
  EXPECT(player.Kills() == 0);  // without bait the shark takes its time
  player.Loses();
  EXPECT(player.Kills() == 3);
}

PLAY(52, AFisherWhoLandsLateFallsAfterTheOthers) {
  player.FollowHintsThrough("UseFish");
  player.Use(wrench, "rightNut");
  player.WaitFor("Line");
  player.Cut("Line");
  player.Swipe("anchor", Way::Down);
  player.Wins();
}

PLAY(52, TheBaitDoesNotKeepTheSharkFromTheSwimmers) {
  player.FollowHintsThrough("ClickWrench");
  player.Use(wrench, "rightNut");
  // The bait goes on after the nut is worked, the reverse of the hinted order used in the
  // neighbouring runs.
  player.Use(fish, "hook");
  player.Swipe("anchor", Way::Down);
  player.Loses();
}

PLAY(52, ABaitedSharkSnapsThemUpAsTheyTouchTheSea) {
  player.FollowHintsThrough("UseFish");
  player.Use(wrench, "rightNut");
  player.WaitFor("Line");
  player.Swipe("anchor", Way::Down);
  player.Wait(1.1f);
  EXPECT(player.Kills() == 3);
  EXPECT(player.ClipOf("rod") == "yugan_death");  // nothing bends it any more
  player.Loses();
}

PLAY(52, NoBaitWhileTheWrenchIsOnTheHook) {
  player.FollowHintsThrough("SlideFishhook");
  // The bait is refused only while the wrench hangs there, so the wrench must have appeared first.
  player.WaitFor("wrench");
  player.Use(fish, "hook");
  EXPECT(player.Has(fish) && !player.IsDone("UseFish"));
  player.WinsByHints();
}
