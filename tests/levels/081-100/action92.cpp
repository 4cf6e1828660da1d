/*
 * Tests level 92 with two victims in turn, the clerk and then the boss, each needing things
 * prepared before he is startled. The helpers bundle the preparations: printing, the microwave
 * with its item, and the projector. KillClerk joins the first two so that later tests can
 * concentrate on the boss.
 */
#include "tests/levels/play.h"

namespace {
void LoadMicrowave(LevelPlayer& player) {
  player.Tap("topDrawer");
  player.Tap("book");
  player.Tap("microwave");
  player.Use(92001, "microwave");
}

void Print(LevelPlayer& player) {
  player.Tap("computer");
  player.Swipe("pages", Way::Up);
  player.Tap("print");
}

void FetchProjector(LevelPlayer& player) {
  player.Swipe("rack", Way::Right);
  player.Tap("projector");
}

void KillClerk(LevelPlayer& player) {
  // Printing comes before the plug and the microwave; started after the clerk is startled, it is
  // too late.
  Print(player);
  player.Tap("plug");
  LoadMicrowave(player);
  WAIT_UNTIL(player.IsDead("clerk"));
  player.Wait(1);
}
}  // namespace

PLAY(92, LostThoughThePrinterIsStartedLate) {
  LoadMicrowave(player);
  player.Tap("plug");
  WAIT_UNTIL(player.ClipOf("clerk") == "startle");
  Print(player);
  player.Loses();
  // The loss comes from the late print alone, so nobody dies.
  EXPECT(player.Kills() == 0);
}

PLAY(92, LostWithoutTheHose) {
  FetchProjector(player);
  player.Use(92002, "tray");
  KillClerk(player);
  player.Tap("airConditioner");
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(92, LostThoughTheProjectorIsSetUpLate) {
  FetchProjector(player);
  player.Drag("coupling", "nozzle");
  KillClerk(player);
  player.Tap("airConditioner");
  WAIT_UNTIL(player.ClipOf("boss") == "startle");
  // The boss is already startled, so setting up the projector no longer helps, and the clerk stays
  // the one victim.
  player.Use(92002, "tray");
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(92, WhatComesTooEarlyOrMissesKeepsItsHint) {
  player.Tap("airConditioner");
  player.Drag("coupling", {150, -200});
  player.Tap("topDrawer");
  player.Tap("book");
  player.Use(92001, "microwave");
  // None of this counts yet: the microwave was not opened, the coupling was dropped away from the
  // nozzle, and the air conditioner was tapped too soon.
  EXPECT(player.Has(92001) && !player.IsDone("AirCondition") && !player.IsDone("AirConditionCircle"));
  player.Tap("middleDrawer");
  player.Tap("bottomDrawer");
  player.WaitFor("bone");
  player.Tap("microwave", 2);
  player.Tap("computer");
  player.Swipe("pages", Way::Up);
  player.Tap("cancel");
  player.WinsByHints();
}

PLAY(92, NoHintsOnceTheClerkCannotBeUnderTheStatue) {
  player.Tap("plug");
  LoadMicrowave(player);
  // No action can save the level from here, so no hint may be offered either.
  player.LosesBeyondHelp();
}

PLAY(92, AMicrowaveShutByHandStaysShut) {
  LoadMicrowave(player);
  player.Wait(0.15f);
  player.Tap("microwave");
  player.Wait(1);
  // The tap came 0.15 seconds after loading; a second later the door must still be shut.
  EXPECT(player.ClipOf("microwaveFront") == "doorclose_bucha");
}

PLAY(92, HintsGoOnOnceTheStatueHasStruckAClerkCalledLate) {
  LoadMicrowave(player);
  player.Tap("plug");
  // At 0.7 seconds the print is still in time, whereas waiting for the startled clip is not.
  player.Wait(0.7f);
  Print(player);
  WAIT_UNTIL(player.IsDead("clerk"));
  player.WinsByHints();
}

PLAY(92, TheCouplingFitsFromTheTipOfItsArrow) {
  // A bare position near the nozzle is used instead of its name, to show that a drop there fits
  // too.
  player.Drag("coupling", {-224, -226});
  EXPECT(player.IsDone("AirConditionCircle"));
  player.WinsByHints();
}
