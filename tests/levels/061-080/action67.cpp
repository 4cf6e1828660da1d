/*
 * Plays level 67 to its losses and past harmless mistakes. FetchOil is the shared way to the oil;
 * the two runs that lose with it differ in whether the frozen fish follows, which costs one life
 * instead of none.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int fish = 67001, frozenFish = 67002, oil = 67003;

static void FetchOil(LevelPlayer& player) {
  player.Tap("doorSwitch");
  player.Hold("rollButton", 2.8f);
  player.Wait(2.5f);
  player.Tap("oil");
}

PLAY(67, LostWhenTheMowerStartsTooEarly) {
  FetchOil(player);
  player.Use(oil, "mower");
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(67, WhoFleesDoesNotTurnBackForTheCook) {
  FetchOil(player);
  player.FollowHintsThrough("GetFishFrozen");
  player.Use(oil, "mower");
  player.Wait(1);
  player.Use(frozenFish, "hookPlace");
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(67, WhatDoesNothingKeepsItsHint) {
  player.Swipe("power", Way::Down);
  player.Tap("doorSwitch");
  player.Hold("rollButton", 1.5f);
  player.Wait(0.5f);
  // The two holds make 3 s together, more than the single 2.8 s in FetchOil, yet the step must
  // stay undone: holding time does not add up across a release.
  player.Hold("rollButton", 1.5f);
  EXPECT(!player.IsDone("Eicom") && !player.IsDone("RollingDoorGame"));
  player.WinsByHints();
}

PLAY(67, TheFishFreezesOnlyBelowAndWithPower) {
  for (const char* shelf : {"upperShelf", "freezer"}) {
    player.Tap("fridgeFront");
    player.Tap("fish");
    player.Use(fish, shelf);
    player.Wait(1);
    EXPECT(!player.Shows("frozenFish"));
  }
  // The fish still lies in the freezer from the last pass, so power is all it lacks.
  player.Swipe("power", Way::Up);
  player.WaitFor("frozenFish");
  player.WinsByHints();
}
