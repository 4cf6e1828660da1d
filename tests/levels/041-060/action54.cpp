/*
 * Plays level 54 with the banana, the cloth, the cat and the mast used too early, too late or in
 * the wrong place. Refused actions must leave their hint open and their item in hand, so that the
 * hints can still win.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
// The wait after the swipe lets one hoist finish, so that two calls in a row count as two.
void Hoist(LevelPlayer& player, Way way) {
  player.Swipe("LineMast", way);
  player.Wait(1.2f);
}
}  // namespace

PLAY(54, LostByTheCat) {
  player.FollowHintsThrough("UseBanana");
  Hoist(player, Way::Up);
  Hoist(player, Way::Up);
  player.Tap("cat");
  WAIT_UNTIL(player.ClipOf("tenant") == "startle");
  player.Tap("tenantNow");
  player.Loses();
}

PLAY(54, ALateBananaDoesNotStopTheGrocer) {
  player.FollowHintsThrough("GetBanana");
  Hoist(player, Way::Up);
  player.Tap("tenantNow");
  player.Wait(0.5f);
  // The hints must already be silent here, before the late banana is tried.
  EXPECT(!Running::Hints().Help());
  WAIT_UNTIL(player.ClipOf("tenant") == "Take_sofa");
  player.Wait(0.5f);
  player.Use(54004, "mover");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 2);
}

PLAY(54, WhatComesTooEarlyKeepsItsHint) {
  player.Swipe("cloth", Way::Up);
  player.Tap({"hook", {0, -50}});
  EXPECT(!player.IsDone("DragCloth") && !player.IsDone("GetPothook"));
  player.Tap("tenantNow");
  player.FollowHintsThrough("GetSofa");
  Hoist(player, Way::Up);
  Hoist(player, Way::Up);
  player.Use(54003, "mastRect");
  // Two hoists leave the mast wrong for item 54003, so it must not be spent.
  EXPECT(player.Has(54003));
  player.WinsByHints();
}

PLAY(54, TheClothIsNoBanana) {
  player.Tap("cloth");
  EXPECT(player.IsDone("GetCloth") && !player.IsDone("DragCloth"));
  player.Swipe("cloth", Way::Down);
  player.Drag("fallenCloth", "grocer");
  // Dropped on the grocer the cloth stays where it can be dragged again; dropped 130 above the
  // mover's origin it counts.
  EXPECT(player.Shows("fallenCloth") && !player.IsDone("UseCloth"));
  player.Drag("fallenCloth", {"mover", {0, 130}});
  player.Wait(0.2f);
  EXPECT(player.IsDone("UseCloth") && !player.Shows("fallenCloth") && player.Shows("appetite"));
  player.WinsByHints();
}
