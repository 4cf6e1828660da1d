/*
 * Plays level 26 by loading things on the hammock or the grill and flinging them with a downward
 * swipe of the hammock. The order of loads decides between loss and win, so some cases check the
 * kills or what is still in hand before they let the hints finish.
 */
#include "tests/levels/play.h"

PLAY(26, LostByTheStone) {
  player.Tap("stone");
  player.Use(26002, "hammock");  // the surfboard is in the way
  EXPECT(player.Has(26002));
  // Flinging the surfboard clears the hammock; only then does the second use of the stone load it.
  player.Swipe("hammock", Way::Down);
  player.Use(26002, "hammock");
  player.Swipe("hammock", Way::Down);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1);
}

PLAY(26, LostByOilOnTheGrill) {
  player.FollowHintsThrough("GetOil");
  player.Use(26003, "grill");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0 && !player.IsDone("UseOil"));
}

PLAY(26, TheHintsLoadTheTankAgainAndNeverFlingTheStone) {
  player.FollowHintsThrough("UseOil");
  player.Tap("stone");
  player.Use(26002, "hammock");
  // Loading the stone hands the oil back, so the hints have to lay it on the hammock again.
  EXPECT(player.Has(26003));
  player.WinsByHints();
  EXPECT(!player.Shows("stoneLoad"));
}

PLAY(26, CrabAndPropellerHurtNobody) {
  player.Swipe("hammock", Way::Down);
  player.Tap("coconuts", 6);
  player.Tap("crab");
  player.Use(26001, "hammock");
  player.Swipe("hammock", Way::Down);
  player.Tap("propeller");
  player.Use(26004, "hammock");
  player.Swipe("hammock", Way::Down);
  player.Tap("snail");
  player.Wait(2);
  EXPECT(player.Kills() == 0 && player.CanTouch("bone"));
  player.WinsByHints();
}

PLAY(26, TheCrabGoesOnTheGrill) {
  player.Tap("crab");
  player.Use(26001, "grill");
  EXPECT(!player.Has(26001) && player.ClipOf("crabLoad") == "crab");
  player.WinsByHints();
}

PLAY(26, TheTankCatchesThoseWhoRunFromTheStone) {
  player.Swipe("hammock", Way::Down);
  player.Tap("coconuts", 4);
  player.Tap("stone");
  player.Tap("oil");
  player.Use(26002, "hammock");
  player.Swipe("hammock", Way::Down);
  // The second load must go up while they are still running from the stone.
  player.Wait(1.7f);
  player.Use(26003, "hammock");
  player.Swipe("hammock", Way::Down);
  WAIT_UNTIL(player.Kills() == 3);
  EXPECT(player.PlaceOf("guitarist").x < 600);  // and falls back into the picture
  player.Wins();
}
