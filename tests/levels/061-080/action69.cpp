/*
 * Plays level 69: one loss without the rope, then notes and taps used at the wrong place or time,
 * which must leave the items in hand and the level winnable by hints.
 */
#include "tests/levels/play.h"

PLAY(69, LostWithoutTheRope) {
  player.FollowHintsThrough("UseRedNote");
  player.Tap("diva");
  WAIT_UNTIL(player.ClipOf("waiter") == "startle");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 3);
}

PLAY(69, ANoteSticksOnlyInItsOwnGap) {
  player.FollowHintsThrough("GetGreenNote");
  player.Wait(1);
  player.Use(69003, {-80, 110});  // the score is shut
  player.Tap("stand");
  player.Wait(1);
  // The score is open by now, so the note is refused only because the gap is not its own.
  player.Use(69002, "GreenNoteRect");
  EXPECT(player.Has(69002) && player.Has(69003));
  player.WinsByHints();
}

PLAY(69, AnEarlyTapAndThePenSpoilNothing) {
  player.Tap("diva");
  player.Tap("pen");
  player.Use(69001, "penRect");
  EXPECT(player.Has(69001) && !player.IsDone("ClickPeople0"));
  player.WinsByHints();
}
