/*
 * Tests level 82 through two shared helpers, one nested in the other: the slingshot gives access
 * to the key, and the key then goes into the van's ignition. The tests vary what has happened to
 * the lock by the time the gear is swiped, or try the steps out of order.
 */
#include "tests/levels/play.h"

namespace {
constexpr int hammer = 82002, slingshot = 82003, key = 82004;

void FetchTheKey(LevelPlayer& player) {
  player.Swipe("slingshot", Way::Down);
  player.Wait(1);
  player.Tap("slingshot");
  player.Use(slingshot, "perch");
  // The window takes a touch some time after the shot, so this polls instead of counting on a
  // fixed pause.
  WAIT_UNTIL(player.CanTouch("keyWindow"));
  player.Swipe("keyWindow", Way::Right);
  player.Tap("key");
}

void StartTheVan(LevelPlayer& player) {
  FetchTheKey(player);
  player.Tap("vanDoor");
  player.Wait(0.5f);
  player.Use(key, "ignition");
}
}  // namespace

PLAY(82, LostWithTheLockWhole) {
  StartTheVan(player);
  player.Swipe("gear", Way::Left);
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(82, LostWhileTheHammerStillSwings) {
  player.FollowHintsThrough("GetHammer");
  StartTheVan(player);
  player.Use(hammer, "lockRect");
  // No wait follows the hammer, so the gear moves before the blow can count.
  player.Swipe("gear", Way::Left);
  player.Loses();
  EXPECT(player.PlaceOf("pipes").x < -720);
}

PLAY(82, TheKeyFitsNeitherTheLockNorAShutVan) {
  FetchTheKey(player);
  player.Use(key, "lockRect");
  EXPECT(player.ClipOf("lock") == "01_dksb");
  player.Use(key, "ignition");
  // The ignition was tried before this tap, so the key must still be in hand and the gear swipe
  // must do nothing.
  player.Tap("vanDoor");
  player.Swipe("gear", Way::Left);
  EXPECT(player.Has(key) && !player.IsDone("UseKey") && !player.IsDone("SlideGear"));
  player.WinsByHints();
}

PLAY(82, TheOtherWindowsAndTheTree) {
  EXPECT(!player.CanTouch("bone"));
  for (const char* window : {"window1", "window3", "window4", "window5"}) player.Swipe(window, Way::Right);
  player.Tap("tree");
  EXPECT(!player.CanTouch("window5") && !player.CanTouch("keyWindow"));
  // Just after the tap on the tree window5 is out of reach; 1.1 seconds later it can be touched
  // again, and so can bone.
  player.Wait(1.1f);
  EXPECT(player.CanTouch("window5") && !player.CanTouch("window1") && player.CanTouch("bone"));
}
