/*
 * Plays level 19, where a platform, coloured cells and a volume control have to be worked in
 * order. The cases act too early, push the volume past both ends and play with the side things,
 * then check that the level can still be won.
 */
#include "tests/levels/play.h"

PLAY(19, WhatComesTooEarlyKeepsItsHint) {
  player.Swipe("deskCover", Way::Up);
  player.Tap("cage");
  player.Tap("minus");
  player.Tap("greenCell");
  player.Use(19003, "greenBay");
  EXPECT(!player.IsDone("MixMask") && !player.IsDone("Platform") && player.Has(19003));
  player.Swipe("deskCover", Way::Right);
  player.Use(19003, "orangeBay");
  // Neither bay may take the cell at this stage, and a refused one has to stay in hand.
  EXPECT(player.Has(19003) && !player.Shows("greenButton") && !player.Shows("orangeButton"));
  player.WinsByHints();
}

PLAY(19, TheVolumeStopsAtBothEnds) {
  player.FollowHintsThrough("Platform");
  WAIT_UNTIL(player.IsDead("guard"));
  player.FollowHintsThrough("UseSoundAdd");
  player.Tap("minus", 5);
  EXPECT(!player.Shows("bar1") && !player.Shows("waves"));
  player.Tap("plus", 4);
  // Surplus taps at the bottom are not saved up: after five down, four up show bar4 and the fifth
  // reaches bar5, where a later minus changes nothing.
  EXPECT(player.Shows("bar4") && !player.IsDone("SoundAdd"));
  player.Tap("plus");
  player.Tap("minus");
  EXPECT(player.Shows("bar5"));
  player.Wins();
  EXPECT(player.Kills() == 11);
}

PLAY(19, TheFanPacesAndTheDrumHidesAPiece) {
  EXPECT(!player.Shows("piece"));
  player.Swipe("drum", Way::Up);
  player.Tap("photo");
  player.Use(19005, "fan");
  player.WaitUntilAt("fan", "leftPos");
  player.WaitUntilAt("fan", "rightPos");
  player.Tap("bone");
  player.Tap("piece");
  player.WinsByHints();
}
