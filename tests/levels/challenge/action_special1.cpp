/*
 * Plays level 1001 out of the order its hints suggest: too early, too late, or at things off the
 * way. Each play makes its detour, checks what the level shows or counts as done, and then ends in
 * WinsByHints, so a detour that left no way to win would fail as well.
 */
#include "tests/levels/play.h"

namespace {
constexpr int potion = 1001005, bow = 1001006, leg = 1001003;

// Swipe returns one frame after the finger lifts, so the wait lets the planter arrive before the
// next touch.
void NextPlanter(LevelPlayer& player) {
  player.Swipe("switch", Way::Up);
  player.Wait(1.6f);
}
}  // namespace

PLAY(1001, TheSnakeGuardsItsRopes) {
  NextPlanter(player);
  NextPlanter(player);
  player.Tap("snakeHome");
  EXPECT(player.ClipOf("snake") == "attack" && !player.IsDone("GetSnake"));
  player.Cut("lineLeftPot3");
  player.Wait(3);
  EXPECT(player.Shows("load3") && !player.IsDone("CutLine3"));
  NextPlanter(player);
  EXPECT(player.Shows("flowerPot1"));
  player.WinsByHints();
}

PLAY(1001, TheSecondPlanterClearsTheShotToo) {
  player.FollowHintsThrough("GetBow");
  player.Use(bow, "bowRect");
  player.Use(leg, "bowRect");
  EXPECT(player.Has(bow) && player.Has(leg));
  NextPlanter(player);
  NextPlanter(player);
  player.Cut("lineRightPot2");
  player.Use(bow, "bowRect");
  NextPlanter(player);
  EXPECT(player.Shows("bowShoot") && player.Shows("flowerPot2"));
  player.WinsByHints();
}

PLAY(1001, NoBowWhileTheNextPlanterIsOnItsWay) {
  player.FollowHintsThrough("CutLine3");
  player.Swipe("switch", Way::Up);
  // Use slides for 0.4 s and then 0.1 s, so the bow is dropped about half a second after the
  // swipe, which must be too early.
  player.Use(bow, "bowRect");
  EXPECT(player.Has(bow) && player.Has(leg) && !player.IsDone("UseBow"));
  player.WinsByHints();
}

PLAY(1001, TheBowFitsAsSoonAsACutPlantersPlaceHasComeRound) {
  player.FollowHintsThrough("CutLine3");
  NextPlanter(player);
  NextPlanter(player);
  player.Swipe("switch", Way::Up);
  // With the half second inside Use, the drop comes about 1.1 s after the swipe.
  player.Wait(0.6f);
  player.Use(bow, "bowRect");
  EXPECT(player.IsDone("UseBow"));
  player.WinsByHints();
}

PLAY(1001, OnePotionServesBothIrons) {
  player.FollowHintsThrough("UseSnake");
  player.Use(potion, "ironAxeRect");
  WAIT_UNTIL(player.IsDead("thief"));
  player.AskForHint();
  EXPECT(player.Hinted() == "UseGreenWater");
  player.WinsByHints();
}

PLAY(1001, WhatLiesBesideTheWay) {
  for (const char* thing : {"wallLeft", "wallRight", "crocodile", "darkBox", "bone", "book"})
    player.Tap(thing);
  player.Wait(3);
  EXPECT(player.Shows("menu"));
  player.WinsByHints();
}
