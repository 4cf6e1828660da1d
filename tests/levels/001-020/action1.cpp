/*
 * Takes side paths through level 1 and then lets the hints finish it, so each detour must leave
 * the level winnable.
 */
#include "tests/levels/play.h"

PLAY(1, TheStandingRodKeepsEverybodySafe) {
  player.Tap("spire");
  player.Wait(7);
  EXPECT(player.Kills() == 0 && !player.Has(1002) && !player.IsDone("GetSpire"));
  player.WinsByHints();
}

PLAY(1, WithoutTheRodInTheGapOnlyTheShowerKills) {
  player.FollowHintsThrough("UseKnife");
  player.Wait(4);
  EXPECT(player.PlaceOf("spire").y > 240 && player.PlaceOf("spire").y < 280);  // it lies on the roof
  player.Tap("spire");
  // The rod is set down at a spot of no use, so it stays in the player's keeping.
  player.Use(1002, {-300, 500});
  player.Wait(10);
  EXPECT(player.IsDead("showerer") && player.Kills() == 1 && player.Has(1002));
  player.WinsByHints();
}

PLAY(1, WhoRunsFromTheFlowerPotStaysInThePool) {
  player.Tap("flower");
  player.Tap("board");
  player.Tap("bone");
  player.Tap("airConditioner");
  player.WaitUntilAt("batherWading", "refuge1");
  // The flower pot must be out of reach by now.
  EXPECT(!player.CanTouch("flower") && !player.IsOver());
  player.WinsByHints();
}
