/*
 * Tests level 110, where a bell, a disc and a freed caveman bring dancers onto a floor. The plays
 * change the order of these events, check who stands where and that nobody dies too soon, then win
 * by hints.
 */
#include "tests/levels/play.h"

PLAY(110, TheBlackboardWaitsForTheBell) {
  player.Swipe("boardLeft", Way::Left);
  player.Tap({"disc", {0, 0}});
  EXPECT(!player.IsDone("BlackBoardL") && !player.IsDone("GetDisk"));
  player.Tap("bell");
  player.Swipe("boardRight", Way::Right);
  // The step bears the left board's name, but a swipe of the right one completes it once the bell
  // has rung.
  EXPECT(player.IsDone("BlackBoardL"));
  player.WinsByHints();
}

PLAY(110, TheFloorBearsFourDancers) {
  player.FollowHintsThrough("UseDisk");
  player.Wait(10);
  EXPECT(player.ClipOf("teacher") == "dancing" && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(110, FreedEarlyHePacesAndTheMusicComesLast) {
  player.Tap("cupboardDoor");
  player.Tap("stick");
  player.Use(110002, "pumpkinRect");
  player.Tap("key");
  player.Use(110003, "cageRect");
  player.WaitUntilAt("caveman", "pace2");
  player.Tap("bell");
  player.WaitUntilAt("caveman", "dance4");
  // The caveman has reached dance4, and six seconds there must do no harm yet.
  player.Wait(6);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(110, TheBallroomStandsOpenUntilAllAreThere) {
  player.Tap("cupboardDoor");
  player.Tap("stick");
  player.Use(110002, "pumpkinRect");
  player.Tap("key");
  player.Use(110003, "cageRect");
  player.Wait(1.9f);
  player.Tap("bell");
  WAIT_UNTIL(player.ClipOf("doorTop") == "close");
  // Checked at the moment the door closes: teacher and caveman must both be in place already.
  EXPECT(Distance(player.PlaceOf("teacher"), player.PlaceOf("dance0")) < 1);
  EXPECT(Distance(player.PlaceOf("caveman"), player.PlaceOf("dance4")) < 1);
  player.WinsByHints();
}
