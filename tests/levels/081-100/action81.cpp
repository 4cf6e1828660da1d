/*
 * Drives level 81 down losing, waiting and out-of-order paths, checking kills, clips and finished
 * steps on the way. Where a test ends in WinsByHints, the detour before it must leave the level
 * winnable.
 */
#include "tests/levels/play.h"

PLAY(81, LostToAnEarlyBlast) {
  player.FollowHintsThrough("UseScrew");
  player.Tap("plus", 4);
  player.Loses();
  EXPECT(player.Kills() == 1 && player.IsDead("cook"));
}

PLAY(81, TheBullComesDownOnThoseWhoWait) {
  player.Swipe("carousel", Way::Up);
  player.Swipe("carousel", Way::Down);
  player.Swipe("carousel", Way::Up);
  // Up, Down, Up nets one step, which is not enough; the next Up makes it two.
  EXPECT(!player.IsDone("FoodDrag"));
  player.Swipe("carousel", Way::Up);
  for (const char* layer : {"top", "salad", "meat"}) player.Drag(layer, "order");
  player.Tap("can", 3);
  player.WaitUntilAt("racer", "atHooves");
  player.WaitFor("meal");
  EXPECT(player.Kills() == 0);
  player.FollowHintsThrough("UseScrew");
  WAIT_UNTIL(player.Kills() == 2);
  player.WinsByHints();
}

PLAY(81, TheCanCalmsDown) {
  player.Tap("can", 2);
  player.Wait(6.2f);
  player.Tap("can", 2);
  EXPECT(!player.IsDone("Coke"));
  // The two taps before the 6.2 second pause no longer count, so this third tap after it finishes
  // Coke.
  player.Tap("can");
  EXPECT(player.IsDone("Coke"));
}

PLAY(81, AnOpenOvenStaysAsItIsUntilTheHintShutsIt) {
  player.Tap("plus", 3);
  player.Tap("minus");
  EXPECT(!player.CanTouch("bone"));
  player.Tap("ovenDoor");
  player.Tap("plus", 3);
  // With the door open, three taps on plus bring no heat2; it appears once the hint after Radio is
  // followed.
  EXPECT(!player.Shows("heat2") && player.CanTouch("bone"));
  player.FollowHintsThrough("Radio");
  player.FollowHint();
  EXPECT(player.Shows("heat2"));
  player.WinsByHints();
}
