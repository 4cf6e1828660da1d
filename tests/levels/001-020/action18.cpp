/*
 * Plays level 18, where a treadmill is sped up, the grandfather is sent to the shops and the floor
 * is broken with a lamp. Two helpers do the sending and the breaking, and the cases set the belt
 * before, between or after them. Too late a belt loses with two kills, while one that comes during
 * the startle still wins.
 */
#include "tests/levels/play.h"

namespace {
void SendShopping(LevelPlayer& player) {
  player.Tap("offLeft", 2);
  player.Tap("offRight", 2);
  // Callers break the floor right after this, so the helper must not return before he has reached
  // the shop.
  player.WaitUntilAt("grandfather", "atRedShop");
}
void BreakFloor(LevelPlayer& player) {
  // The rack has to come before the cut: the rope cut alone leaves no more than a crack, as
  // TheLampAloneOnlyCracksTheFloor checks.
  player.Tap("rack");
  player.Cut("rope");
}
}  // namespace

PLAY(18, LostWhenTheFloorFallsOnNobody) {
  player.FollowHintsThrough("RunningAdd");
  BreakFloor(player);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 2);
}

PLAY(18, LostWhenTheRunnerGetsOffTheBelt) {
  SendShopping(player);
  BreakFloor(player);
  WAIT_UNTIL(player.ClipOf("runner") == "run2");
  player.Tap("power");
  player.Drag("nine", "digit");  // too late: the belt throws nobody
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 2 && player.Shows("glass"));
}

PLAY(18, TheBeltStillGetsThemWhileTheyStartle) {
  player.Tap("power");
  player.Tap("plus", 8);
  SendShopping(player);
  BreakFloor(player);
  WAIT_UNTIL(player.ClipOf("runner") == "startle");
  // Eight taps were made before the floor broke and this is the ninth, the same count that brings
  // the twin's belt to speed5.
  player.Tap("plus");
  player.Wins();
}

PLAY(18, TheNumberNeedsTheDisplayAndTakesTheButtonsHintAlong) {
  player.Drag("nine", player.PlaceOf("digit"));
  // The display is still off, so the digit dropped on its place must not count until the power is
  // tapped.
  EXPECT(!player.IsDone("NumberDrag"));
  player.Tap("power");
  player.Drag("nine", "digit");
  WAIT_UNTIL(player.Kills() == 2);
  player.WinsByHints();
}

PLAY(18, TheLampAloneOnlyCracksTheFloor) {
  player.Cut("rope", 0);
  player.Wait(4);
  EXPECT(player.Shows("crack"));
  player.WinsByHints();
}

PLAY(18, ASignThatIsTurnedOnIsHintedAgain) {
  player.FollowHintsThrough("OffLeft");
  player.Tap("offLeft");
  player.FollowHintsThrough("OffRight");
  player.AskForHint();
  // OffLeft was already done once, but the extra tap undid it, so it must be hinted anew.
  EXPECT(player.Hinted() == "OffLeft");
  player.WinsByHints();
}

PLAY(18, TheSideGagsScareNobody) {
  player.Tap("bag");
  player.Tap("redShop");
  player.Tap("blueShop");
  player.Tap("bin");
  EXPECT(player.ClipOf("bin") == "idol" && !player.Shows("binBone"));
  player.Wait(1);
  player.Swipe("bin", Way::Right);
  player.Wait(2);
  player.Tap("binBone");
  player.Tap("bone");
  WAIT_UNTIL(!player.Shows("binBone") && !player.Shows("bone"));
  player.WinsByHints();
}

PLAY(18, Twin, "Action/Action18") {
  player.Tap("power");
  player.Tap("plus", 9);
  EXPECT(player.ClipOf("treadmill") == "speed5");
  player.WinsByHints();
}
