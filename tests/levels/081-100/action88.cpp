/*
 * Tests level 88 for swipes in the wrong direction and for a nut taken off in mid-dance.
 */
#include "tests/levels/play.h"

PLAY(88, SwipesTheWrongWayDoNothing) {
  player.Swipe("poster", Way::Down);
  player.Swipe("wine", Way::Up);
  EXPECT(!player.IsDone("SlidePoster") && !player.IsDone("SlideWine") && !player.CanTouch("safe"));
  player.Swipe("poster", Way::Up);
  player.Tap("safe");
  player.Wait(1);
  // One second after the tap on the safe the bullet is still out of reach.
  EXPECT(!player.CanTouch("bullet"));
  player.WinsByHints();
}

PLAY(88, HeDancesOnUntilTheNutIsOff) {
  player.Swipe("wine", Way::Right);
  player.WaitUntilAt("guest", "guestPlace");
  WAIT_UNTIL(player.ClipOf("dancer") == "dancing2");
  player.Tap("wrench");
  player.Use(88002, "nut");
  // Removing the nut kills nobody at once; the three deaths follow later.
  EXPECT(player.Kills() == 0);
  WAIT_UNTIL(player.Kills() == 3);
  player.WinsByHints();
}
