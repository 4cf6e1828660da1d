#include "tests/levels/play.h"

PLAY(31, LostThroughTheLeftDoor) {
  player.Tap("wrench");
  player.Use(31001, "nut");
  WAIT_UNTIL(player.Kills() == 1);
  player.Tap("punk");
  WAIT_UNTIL(player.ClipOf("seal") == "open");
  EXPECT(!player.CanTouch("seal") && player.CanTouch("punk"));  // not what was touched last
  player.Loses();
}

PLAY(31, TheSealCountsUntilTheyRun) {
  player.Drag("seal", {0, -200});
  EXPECT(!player.IsDone("DragSeal") && player.PlaceOf("seal").y > 200);
  player.Tap("wrench");
  player.Use(31001, "nut");
  WAIT_UNTIL(player.ClipOf("thief") == "startle");
  player.Drag("seal", "sealPlace");
  player.Wins();
}
