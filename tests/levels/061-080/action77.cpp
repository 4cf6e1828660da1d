/*
 * Plays level 77, where six big lanterns are turned, a chain of items leads to the sign board, and
 * the bell is pulled once its clip is right. Most cases make a mistake or an early move first and
 * then let the hints carry the run to its end.
 */
#include "tests/levels/play.h"

namespace {
void Turn(LevelPlayer& player, const char* lantern, Way way, int times) {
  for (int turn = 0; turn < times; ++turn) {
    player.Swipe(lantern, way);
    // The pause after each swipe lets one turn end before the next begins.
    player.Wait(0.3f);
  }
}
}  // namespace

PLAY(77, WhatFindsNothingKeepsItsHint) {
  player.Swipe("curtain1", Way::Up);
  player.Tap("lantern2");
  player.Swipe("bell", Way::Down);
  player.Rub("paint");
  EXPECT(player.ClipOf("bell") == "01_yao");
  for (const char* step : {"Curtain", "SmallLantern", "Bell", "SmallBoard"}) EXPECT(!player.IsDone(step));
  player.Tap("piece");
  player.WinsByHints();
}

PLAY(77, TheFishNeedsABareBoard) {
  player.FollowHintsThrough("UseKey");
  player.Tap("lantern4");
  player.Tap("money");
  player.Use(77002, "boxer");
  player.Tap("fish");
  player.Use(77003, {"smallBoard", {}});
  EXPECT(player.Has(77003) && !player.IsDone("UseSignBoard"));
  player.WinsByHints();
}

PLAY(77, LanternsSetEarlyWaitForThePoster) {
  player.Tap("darkLantern");
  player.Use(77004, "emptyHook");
  Turn(player, "bigLantern0", Way::Left, 1);
  Turn(player, "bigLantern1", Way::Left, 1);
  Turn(player, "bigLantern2", Way::Right, 2);
  Turn(player, "bigLantern3", Way::Right, 1);
  Turn(player, "bigLantern4", Way::Left, 3);
  Turn(player, "bigLantern5", Way::Left, 2);
  // The lanterns are already right after ten turns, 1+1+2+1+3+2, but the bell reaches 04_xia only
  // when UseSignBoard is done too.
  EXPECT(player.ClipOf("bell") != "04_xia");
  player.FollowHintsThrough("UseSignBoard");
  WAIT_UNTIL(player.ClipOf("bell") == "04_xia");
  player.Swipe("bell", Way::Down);
  player.Wins();
}

PLAY(77, ALanternTurnedAwayIsHintedAgain) {
  player.FollowHintsThrough("BigLantern4");
  // One more turn undoes a lantern that was already right, and the hints must come back to it.
  Turn(player, "bigLantern1", Way::Left, 1);
  player.WinsByHints();
}

PLAY(77, AHintPutsThePosterAway) {
  player.FollowHintsThrough("Affiche");
  player.Wait(1);
  EXPECT(player.Shows("closeUp"));
  player.AskForHint();
  player.Wait(0.5f);
  EXPECT(!player.Shows("closeUp"));
}
