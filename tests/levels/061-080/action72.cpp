/*
 * Plays level 72, where the result hangs on the moment the match goes into the manhole: whether
 * the wisps show, where the sailor is and whether the cover is off.
 */
#include "tests/levels/play.h"

constexpr int wine = 72001, pump = 72002, match = 72003;

PLAY(72, LostWithTheCoverOn) {
  player.FollowHintsThrough("GetMatch");
  player.WaitFor("wisps");
  player.WaitUntilAt("sailor", "atTable");
  EXPECT(!player.Shows("matchOutline"));
  player.Use(match, "manhole");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(72, TheCoverMayGoWhileTheMatchFalls) {
  player.FollowHintsThrough("GetMatch");
  player.WaitFor("wisps");
  player.WaitUntilAt("sailor", "atTable");
  player.Use(match, "manhole");
  // Same start as the lost run above, but the cover goes while the match is falling, which is soon
  // enough.
  player.Swipe("cover", Way::Right);
  player.Wins();
}

PLAY(72, TheMatchWaitsForTheSailorAndCatchesHimOnHisWay) {
  player.Tap("button");
  player.Swipe("canister", Way::Right);
  player.Swipe("board", Way::Down);
  player.Tap("pump");
  player.Use(pump, "vending");
  player.Tap("match");
  player.WaitFor("wisps");
  player.Use(match, "manhole");
  // The wisps are there but the sailor is not yet in place, so the match is kept for the second
  // try.
  EXPECT(player.Has(match));
  WAIT_UNTIL(player.ClipOf("sailor/peopleSpine") == "idle");
  player.Swipe("chest", Way::Left);
  player.Tap("wine");
  player.Use(wine, "cup");
  player.Wait(1.6f);
  player.Use(match, "manhole");
  player.Loses();
  EXPECT(player.IsDead("sailor"));
}
