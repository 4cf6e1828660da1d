/*
 * Plays level 55 with the fork, the stone, the fish and the bones out of order, and with the
 * windmill's sails in the way. The two runs about the fork share one timeline and differ only in
 * whether the fork is brought at the end.
 */
#include "tests/levels/play.h"

PLAY(55, LostWithoutTheFork) {
  player.FollowHintsThrough("UseBone");
  player.Tap("stone");
  player.Wait(5);
  player.Tap("birdTouch");
  player.Wait(2);
  player.Use(55003, "birdTouch");
  player.Wait(2);
  player.Tap("fish");
  player.Use(55004, "catBowl");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1);
}

PLAY(55, TheForkStillCatchesHimInTheGrass) {
  player.FollowHintsThrough("UseBone");
  player.Tap("fork");
  player.Tap("stone");
  player.Wait(5);
  player.Tap("birdTouch");
  player.Wait(2);
  player.Use(55003, "birdTouch");
  player.Wait(2);
  player.Tap("fish");
  player.Use(55004, "catBowl");
  // The fork comes 4.4 seconds after the cat is fed and still turns the loss of LostWithoutTheFork
  // into a win.
  player.Wait(4.4f);
  player.Use(55002, "grass");
  player.Wins();
}

PLAY(55, TheSailsGuardBothBonesAndCanBePulledAsideThere) {
  player.Tap({"Item_Bone", {0, 0}});
  player.Tap({"Skeleton", {0, 0}});
  // The pause gives a wrongly accepted tap time to show before both bones are checked.
  player.Wait(1);
  EXPECT(player.Shows("Item_Bone") && player.Shows("Skeleton"));
  player.Drag({"Item_Bone", {0, 0}}, {"Item_Bone", {160, 60}});
  player.Tap("Item_Bone");
  player.Tap("Skeleton");
  WAIT_UNTIL(player.Has(55001) && !player.Shows("Skeleton"));
}

PLAY(55, ForkAndStoneMustWait) {
  player.Tap("fork");
  player.Tap("stone");
  player.Use(55002, "grass");
  player.Use(55003, "birdTouch");
  EXPECT(player.Has(55002) && player.Has(55003));
  player.Tap("birdTouch");
  player.WinsByHints();
}

PLAY(55, HintsFreeTheBoneFromTheEdgeOfASail) {
  // Both points lie about 235 from the windmill's origin, so the finger follows the sail round by
  // some 22.5 degrees.
  player.Drag({"windmill", {0, 235}}, {"windmill", {90, 217}});
  player.WinsByHints();
}
