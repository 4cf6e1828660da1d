/*
 * Plays level 1005 around its timing: when the fish is lit, when the bell rings and when she is
 * watered. WaitUntilAt ties touches to where the figures are, not to the clock, so a play meets
 * the same moment however long the way there took. Some wrong moments must lose; the others must
 * leave a way to win.
 */
#include "tests/levels/play.h"

namespace {
constexpr int can = 1005002, scissors = 1005003, torch = 1005005;

void LightTheFish(LevelPlayer& player) {
  player.WaitUntilAt("painter", "beforePainting");
  player.Tap("torch");
  player.Use(torch, "nook");
}
}  // namespace

PLAY(1005, LostOnTheCatFood) {
  player.FollowHintsThrough("UseSkeleton");
  player.Tap("bell");
  LightTheFish(player);
  player.Loses();
}

PLAY(1005, WateredTooLateSheStillRunsOff) {
  player.FollowHintsThrough("GetPot");
  LightTheFish(player);
  player.Tap("bell");
  player.Use(can, "swingRect");
  player.Loses();
}

PLAY(1005, WhatComesTooEarlyKeepsItsHint) {
  for (const char* thing : {"box", "bell", "swing", "bone", "can", "torch"}) player.Tap(thing);
  player.Use(torch, "nook");
  player.Use(can, "flower");
  EXPECT(!player.IsDone("Box") && !player.IsDone("Bell") && !player.IsDone("UsePot") &&
         !player.Shows("fishLight"));
  player.FollowHintsThrough("GetCut");
  // A spot without a name counts from the middle of the scene, so this is 60 units above it, and
  // the scissors must come back to the bar.
  player.Use(scissors, {0, 60});
  EXPECT(player.Has(scissors));
  player.WinsByHints();
}

PLAY(1005, TheBellHintWaitsForTheModelWhenTheFishIsLit) {
  player.FollowHintsThrough("UseSkeleton");
  LightTheFish(player);
  EXPECT(player.Shows("fishLight"));
  player.WinsByHints();
}

PLAY(1005, RingingOnDoesNotBreakTheJumps) {
  player.FollowHintsThrough("UsePot");
  LightTheFish(player);
  player.WaitUntilAt("model", "middle");
  player.Tap("bell");
  player.WaitUntilAt("cat", "catMid");
  for (int ring = 0; ring < 6; ++ring) player.Tap("bell");
  player.Wins();
}

PLAY(1005, CalledDownAgainTheCatStillLeaps) {
  player.FollowHintsThrough("Bell");
  player.WaitUntilAt("cat", "catHigh");
  player.Wait(0.3f);
  player.Tap("bell");
  player.Wait(3);
  // Within 1 unit, finer than the 12 that satisfy WaitUntilAt: the cat must have landed, not be
  // passing by.
  EXPECT(Distance(player.PlaceOf("cat"), player.PlaceOf("catMid")) < 1 && player.ClipOf("cat") == "playing");
  player.WinsByHints();
}
