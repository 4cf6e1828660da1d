/*
 * Plays level 9 to check that a tapped bucket holds still while a hint shows and rattles
 * otherwise.
 */
#include "tests/levels/play.h"

PLAY(9, TheBinRattlesUnlessAHintShows) {
  player.AskForHint();
  player.Tap("bucket");
  EXPECT(player.ClipOf("bucket") != "idle2" && player.Hinted() == "Board");
  player.Tap("boardSpine");
  player.Tap("bucket");
  EXPECT(player.ClipOf("bucket") == "idle2" && !player.CanTouch("boardSpine"));
  player.Wins();
}
