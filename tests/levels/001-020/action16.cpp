/*
 * Plays level 16, where item 16002 cuts a rope and drops a tub, and the crane switch decides where
 * the trolley stands at that moment. The cases cut at different links and work the switch before,
 * during and after the cut. Others check what is covered at the start and when the lift or the tub
 * must do nothing.
 */
#include "tests/levels/play.h"

PLAY(16, LostWhenTheTubFallsBesideThem) {
  player.FollowHintsThrough("GetHydraulic");
  player.Use(16002, "rope_3");
  player.Loses();
  // The loss comes from the miss itself, as nobody is hit.
  EXPECT(player.Kills() == 0);
}

PLAY(16, CutAtTheFirstLink) {
  player.FollowHintsThrough("GetHydraulic");
  player.Tap("craneSwitch");
  player.Wait(1.5f);
  player.Use(16002, {"rope_0", {0, 40}});
  player.Wins();
}

PLAY(16, TheFallingTubLeavesTheTrolleyBehind) {
  player.FollowHintsThrough("GetHydraulic");
  player.Tap("craneSwitch");
  player.Wait(1.5f);
  player.Use(16002, "rope_7");
  // The tub is on its way down after 0.65 seconds, so sending the trolley off now must not carry
  // it along or spoil the win.
  player.Wait(0.65f);
  player.Tap("craneSwitch");
  player.Wins();
}

PLAY(16, TheCuttersGoAlongWithTheTrolley) {
  player.FollowHintsThrough("GetHydraulic");
  player.Use(16002, "rope_3");
  player.Tap("craneSwitch");
  player.Wait(0.3f);
  // The rope moves while the cut is in progress; a gap under 40 units in x shows that the cutters
  // keep up with it.
  EXPECT(std::abs(player.PlaceOf("Cutters").x - player.PlaceOf("rope_3").x) < 40);
  player.Wins();
}

PLAY(16, TheLidGuardsTheSwitchAndTheCrateTheBone) {
  EXPECT(!player.CanTouch("craneSwitch") && !player.CanTouch("toolbox") && !player.Shows("bone"));
  player.Tap("lid");
  player.Tap("crate");
  player.Tap("loo");
  player.Wait(3);
  player.Tap("bone");
  // The owner must be back in his idle clip after the loo was tapped, or the gag would still be
  // running when the hints take over.
  EXPECT(!player.Shows("lid") && player.ClipOf("owner") == "idle");
  player.WinsByHints();
}

PLAY(16, TheRaisedLiftTakesNoToolbox) {
  player.FollowHintsThrough("GetBox");
  player.Tap("liftSwitch", 2);  // the second comes while it moves
  player.Wait(1);
  player.Use(16001, "liftRoom");
  EXPECT(player.Has(16001) && !player.IsDone("UseBox") && !player.Shows("boxOutline"));
  player.WinsByHints();
}

PLAY(16, OnlyATubThatSwingsInSmashesTheToolbox) {
  player.FollowHintsThrough("UseBox");
  player.Tap("craneSwitch");
  player.Wait(1);
  player.Tap("liftSwitch");
  player.Wait(1);
  player.Tap("craneSwitch");
  player.Wait(1);
  player.Tap("craneSwitch", 2);  // turns back on the way
  player.Wait(1);
  EXPECT(!player.Shows("cutters"));
  player.WinsByHints();
}
