/*
 * Tests level 98 from shared openings. SetThePlanets brings the balls to their spots through
 * OpenTheRails, and DropTheTourist goes on from there with the switch and the floor; the tests
 * after it differ in when the airlock is tapped. The others take single steps out of order and let
 * the hints finish the level.
 */
#include "tests/levels/play.h"

namespace {
void OpenTheRails(LevelPlayer& player) {
  player.Tap("orrery");
  player.Wait(0.5f);
}

void SetThePlanets(LevelPlayer& player) {
  player.Tap("capsule");
  player.Tap("hat");
  player.Use(98001, "cameraRect");
  player.Tap("terminal");
  player.Wait(0.5f);
  player.Tap("info");
  player.Wait(0.5f);
  player.Tap("research");
  player.Tap("redBall");
  OpenTheRails(player);
  // The wrong spots come first: the step must stay open and 98004 in hand, or the next use would
  // have nothing to place.
  player.Use(98004, {"greenSpots", {-352, 114}});
  EXPECT(!player.IsDone("UseRedBall"));
  player.Use(98004, {"redSpots", {165, -95}});
  player.Use(98003, {"greenSpots", {-352, 114}});
}

void DropTheTourist(LevelPlayer& player) {
  SetThePlanets(player);
  player.Tap("switch");
  // The floor is swiped between the two taps. TheFloorHoldsHerUntilSheFloats swipes it before the
  // first tap and expects no death.
  player.Swipe("floorMid", Way::Left);
  player.Tap("switch");
}
}  // namespace

PLAY(98, LostWithTheAirlockShut) {
  DropTheTourist(player);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1);
}

PLAY(98, LostWithTheAirlockOpenedInHisFright) {
  DropTheTourist(player);
  WAIT_UNTIL(player.IsDead("tourist"));
  player.Tap("airlock");
  player.Loses();
}

PLAY(98, TheAirlockCatchesTheRunner) {
  DropTheTourist(player);
  WAIT_UNTIL(player.IsDead("tourist"));
  // Tapped at the moment of death the airlock loses the level, as in the play above; 0.7 seconds
  // later it wins.
  player.Wait(0.7f);
  player.Tap("airlock");
  player.WinsByHints();
}

PLAY(98, TheFloorHoldsHerUntilSheFloats) {
  SetThePlanets(player);
  player.Swipe("floorMid", Way::Left);
  player.Tap("switch");
  player.Wait(4);
  player.Tap("switch");
  player.Wait(2);
  EXPECT(player.Kills() == 0 && std::abs(player.PlaceOf("tourist").y - 200) < 5);
  player.WinsByHints();
}

PLAY(98, TheWormOpensOnlyUpwards) {
  player.Swipe("wormLeft", Way::Left);
  EXPECT(!player.IsDone("WormLeft"));
  player.Swipe("wormRight", Way::Up);
  player.Tap("piece");
  player.WinsByHints();
}

PLAY(98, TheLineCanBeCutFirst) {
  player.FollowHintsThrough("GetCut");
  player.Use(98002, "lineMiddle");
  player.Wait(2);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(98, TheCameraBarsTheFiles) {
  player.Tap("hat");
  player.Tap("terminal");
  player.Wait(1);
  EXPECT(!player.Shows("research"));
  player.Use(98001, {"cameraRect", {0, 0}});
  player.WinsByHints();
}

PLAY(98, ABallUnderAnotherHintGoesBack) {
  player.FollowHintsThrough("Railway");
  player.AskForHint();
  // Taken after the hint is asked for, so the comparison below is with the place the ball has
  // while UseGreenBall2 is hinted.
  const Vec2 home = player.PlaceOf("BlueBall");
  player.Drag("BlueBall", {"blueSpots", {-71, -71}});
  EXPECT(Distance(player.PlaceOf("BlueBall"), home) < 1 && player.Hinted() == "UseGreenBall2");
  player.WinsByHints();
}
