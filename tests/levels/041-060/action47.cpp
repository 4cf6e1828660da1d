#include "tests/levels/play.h"

// Drives level 47 with the light, the well, the lodger and the items at odds with the hinted
// order. Some runs end in a loss with a fixed number of deaths; others check that the hints still
// win after the lodger has shut the well or died.
PLAY(47, LostByFloodingWithPlainWater) {
  player.FollowHintsThrough("UseStick");
  player.Tap("switch3");
  player.Swipe("well", Way::Up);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(47, LostByAnEarlyBlastThoughHeWasToWalkBack) {
  player.Tap("cupboard");
  player.Tap("shears");
  player.Use(47002, "heaterDown");
  player.Swipe("well", Way::Up);
  // The stove is lit only once he stands at the well, which fixes where the blast finds him.
  player.WaitUntilAt("lodger", "wellPos");
  player.Tap("stove");
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(47, InTheLightHeShutsTheWell) {
  player.Swipe("well", Way::Up);
  WAIT_UNTIL(player.ClipOf("well") == "on-off");
  player.WaitUntilAt("lodger", "beginPos");
  EXPECT(!player.Shows("leak"));
  player.WinsByHints();
}

PLAY(47, HeShutsTheWellWhenTheLightGoesOn) {
  player.FollowHintsThrough("UseStick");
  player.Tap("switch3");
  player.Swipe("well", Way::Up);
  player.Wait(1);
  player.Tap("switch3");
  WAIT_UNTIL(player.ClipOf("well") == "on-off");
  player.WinsByHints();
}

PLAY(47, HintsGoOnWhenHeDiesOnHisWayToTheWell) {
  player.FollowHintsThrough("UseShear");
  // No single round is relied on to kill him: up to ten are played, with five seconds between the
  // two taps on switch3, and the check below tells a death from ten vain rounds.
  for (int round = 0; round < 10 && !player.IsDead("lodger"); ++round) {
    player.Swipe("well", Way::Up);
    player.Tap("switch3");
    player.Wait(5);
    player.Tap("switch3");
  }
  EXPECT(player.IsDead("lodger") && player.ClipOf("well") == "off-on");
  player.WinsByHints();
}

PLAY(47, WhatCannotBeSeenCannotBeUsed) {
  player.Tap("stick");
  player.Tap("switch3");
  player.Swipe("well", Way::Up);
  player.Tap({"shears", {0, 0}});
  EXPECT(!player.IsDone("GetStick") && !player.IsDone("WellSwich") && !player.IsDone("GetShear"));
  player.WinsByHints();
}

PLAY(47, TheTelevisionHasFourChannels) {
  // In a round of four the fifth tap lands where the first did, since 5 mod 4 is 1.
  player.Tap("tv", 5);
  EXPECT(player.ClipOf("tv") == "TV_1");
}
