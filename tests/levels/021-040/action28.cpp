/*
 * Plays level 28 and its twin layout, moving the trolley by dragging the knob to a notch and
 * waiting for the matching stop.
 */
#include "tests/levels/play.h"

PLAY(28, TheNailKeepsTheSwitchFromItsEnd) {
  // Only the second push has to find the trolley at stop2 already, and it must change nothing.
  for (int push = 0; push < 2; ++push) {
    player.Drag("knob", "notch3");
    player.Wait(1.5f);
    player.WaitUntilAt("trolley", "stop2");
  }
  player.Drag("knob", "notch1");
  player.WaitUntilAt("trolley", "stop1");
  player.WinsByHints();
}

PLAY(28, AFingerDoesNotCutTheRope) {
  player.Cut("rope");
  player.Wait(2);
  EXPECT(player.IsDone("CutAnchor") && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(28, Twin, "Action/Action028/Twin") { player.WinsByHints(); }

PLAY(28, TwinLostBesideTheBed, "Action/Action028/Twin") {
  player.Cut("rope");
  player.Loses();
  EXPECT(player.Kills() == 1);
}
