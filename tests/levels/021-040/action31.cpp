/*
 * Plays level 31, where the nut starts the escape and the seal must be in place before they run.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

PLAY(31, LostThroughTheLeftDoor) {
  player.Tap("wrench");
  player.Use(31001, "nut");
  EXPECT(!Running::Hints().Help());  // to move the seal, which would come too late
  WAIT_UNTIL(player.ClipOf("leftDoor") == "open");
  player.Drag("seal", {-380, 300}, 0.2f);
  EXPECT(!player.IsDone("DragSeal") && player.ClipOf("seal") != "open");  // nobody came near it
  player.Loses();
}

PLAY(31, TheyRunThroughALateSeal) {
  player.Tap("wrench");
  player.Use(31001, "nut");
  // The seal is held over its place and let go only once the punk runs, which is later than the
  // startle that still wins in the last case.
  player.Down("seal");
  player.MoveTo("sealPlace");
  WAIT_UNTIL(player.ClipOf("punk") == "run2");
  player.Up();
  player.Tap("guitarist");
  WAIT_UNTIL(player.ClipOf("seal") == "open");
  EXPECT(!player.CanTouch("seal") && player.CanTouch("guitarist"));  // not what was touched last
  player.Loses();
}

PLAY(31, TheSealCountsUntilTheyRun) {
  player.Drag("seal", {0, -200});
  // A drag to the wrong spot leaves the seal up above 200, still to be placed.
  EXPECT(!player.IsDone("DragSeal") && player.PlaceOf("seal").y > 200);
  player.Tap("wrench");
  player.Use(31001, "nut");
  WAIT_UNTIL(player.ClipOf("guitarist") == "startle");
  player.Drag("seal", "sealPlace");
  player.Wins();
}
