/*
 * Plays level 1006, where several things run at once and the order of the moves decides the end.
 * FetchSwordAndLighter goes straight for two tools without hints, while other plays let hints lead
 * up to a step. Waits for what is in the bar or on show keep the moves in time with the level.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
constexpr int paste = 1006001, noodle = 1006002, bedding = 1006003, cotton = 1006004, scarecrow = 1006005,
              mask = 1006006, sword = 1006007, lighter = 1006008;

// Mask and sword cannot be touched at the start, so each Use comes before the Tap that depends on
// it; Tap itself waits until its thing can be reached.
void FetchSwordAndLighter(LevelPlayer& player) {
  player.Tap("vase");
  player.Tap("scarecrow");
  player.Use(scarecrow, "field");
  player.Tap("mask");
  player.Use(mask, "armourRect");
  player.Tap("sword");
  player.Tap("lighter");
}
}  // namespace

PLAY(1006, LostWithTheNoodleStillInTheBar) {
  player.FollowHintsThrough("UsePaste");
  WAIT_UNTIL(player.Has(noodle));
  player.Tap("knife");
  player.Loses();
}

PLAY(1006, LostWhileTheWheelTurns) {
  FetchSwordAndLighter(player);
  player.Use(sword, "kegRect");
  // Help returns true when it gives a hint, so there must be none at this point.
  EXPECT(!Running::Hints().Help());
  player.WaitFor("puddle");
  player.Use(lighter, "oilRect");
  EXPECT(player.Has(lighter));  // nobody runs through flames
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(1006, TheSwordHintWaitsForTheWheel) {
  FetchSwordAndLighter(player);
  player.Use(lighter, "oilRect");
  EXPECT(player.Has(lighter) && !player.IsDone("UseLighter"));
  player.WinsByHints();
}

PLAY(1006, TheMachineTakesTwoThingsAtOnce) {
  EXPECT(!player.CanTouch("bedding") && !player.CanTouch("mask") && !player.CanTouch("sword"));
  player.Swipe("door", Way::Right);
  for (const char* thing : {"tools", "steamer", "lantern", "paste", "bedding", "bone"}) player.Tap(thing);
  player.Use(paste, "hopper");
  player.Use(bedding, "hopper");
  WAIT_UNTIL(player.Has(noodle) && player.Has(cotton));
  player.WinsByHints();
}

PLAY(1006, TheDrainTakesWhatTheFloorCannotHold) {
  player.FollowHintsThrough("UseSword");
  player.Wait(4);
  EXPECT(player.Shows("puddle") && !player.Shows("drain"));
  player.WaitFor("drain");
  player.Wait(5);
  player.WinsByHints();
}

PLAY(1006, TheOilTakesTheLighterAsFarAsItHasRun) {
  player.FollowHintsThrough("GetLighter");
  player.Wait(8);
  player.Use(lighter, {-500, -606});
  player.Wins();
}
