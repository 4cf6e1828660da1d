/*
 * Plays level 64 with items given to the chest too early and the crank turned both ways, and
 * expects the hints to recover each time.
 */
#include "tests/levels/play.h"

PLAY(64, TheChestTurnsTheRabbitBack) {
  player.FollowHintsThrough("GetRabbit");
  player.Wait(1);
  player.Use(64002, "chest");
  player.WaitFor("madeBear");
  player.WinsByHints();
}

PLAY(64, AKeySpentTooEarlyComesRoundAgain) {
  player.FollowHintsThrough("GetKey");
  player.Wait(1);
  player.Use(64004, "chest");
  player.WaitFor("madeMatch");
  player.WinsByHints();
}

PLAY(64, OnlyATurnWithTheClockSpringsTheBox) {
  // A turn of 400 one way leaves SlideBox open, while 800 the other way springs the box.
  player.Circle("crank", 400);
  EXPECT(!player.IsDone("SlideBox"));
  player.Circle("crank", -800);
  player.WaitUntilAt("strongman", "afloat");
  player.Wait(3);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(64, TheRollShowsTheBone) {
  EXPECT(!player.Shows("poster"));
  player.Tap("roll");
  player.WaitFor("poster");
  player.Wait(1);
  EXPECT(player.CanTouch("bone"));
}

// Runs the hints from start to finish on a second level named by its path.
PLAY(64, Twin, "Action/Action64") { player.WinsByHints(); }
