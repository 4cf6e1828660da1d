/*
 * Tests level 103, which ends in a choice between scars. WakeTheScars follows the hints to that
 * choice, and the plays then tap the head, tail, rib or leg. Grind taps the dragon's head a given
 * number of times, for the play that counts how long a find takes.
 */
#include "tests/levels/play.h"

namespace {
void WakeTheScars(LevelPlayer& player) {
  player.FollowHintsThrough("UsePowder");
  player.Wait(4.6f);
}

void Grind(LevelPlayer& player, int times) {
  while (times-- > 0) {
    player.Tap("dragonHead");
    player.Wait(0.6f);
  }
}
}  // namespace

PLAY(103, LostByTheHead) {
  WakeTheScars(player);
  player.Tap("headScar");
  // The leg wins when it is tapped first, but after the head it comes too late.
  player.Tap("legScar");
  player.Loses();
  EXPECT(player.Kills() == 2 && !player.IsDead("digger"));
}

PLAY(103, LostByTheTail) {
  WakeTheScars(player);
  player.Tap("tailScar");
  player.Loses();
  EXPECT(player.Kills() == 1 && player.IsDead("digger"));
}

PLAY(103, AnEarlyTapAndTheRibsLeaveTheChoice) {
  player.Tap("legScar");
  WakeTheScars(player);
  player.Tap("ribScar");
  player.Wait(1);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(103, ALateFindIsGroundByItself) {
  player.FollowHintsThrough("UseBone2");
  Grind(player, 4);
  player.Use(103003, "dragonHead");
  Grind(player, 2);
  // The four taps before 103003 went in do not count for it: after two more the step is still
  // open, and the third completes it.
  EXPECT(!player.IsDone("ClickDragonHead"));
  Grind(player, 1);
  EXPECT(player.IsDone("ClickDragonHead"));
  player.WinsByHints();
}

PLAY(103, WaterGoesOnTheOpenBookOnly) {
  player.Tap("cup");
  player.Use(103005, "cupPlace");
  player.Tap("camera");
  player.Swipe("skull2", Way::Down);
  player.Swipe("skull3", Way::Down);
  player.Tap("eggLeft");
  player.Use(103006, "book");
  player.Wait(0.5f);
  EXPECT(player.Has(103006));
  player.Tap("book");
  player.Wait(1);
  // On the closed book the water was refused; now it is open, and the same item is aimed at a
  // fixed point and used up.
  player.Use(103006, {200, 0});
  player.Wait(3);
  EXPECT(!player.Has(103006) && player.IsDone("UseWaterBook"));
  player.WinsByHints();
}

PLAY(103, AWorkingMillGrindsAllThreeFinds, "Action/Action103/WorkingMill") {
  player.FollowHintsThrough("GetOldStone");
  player.Use(103001, "mill");
  player.Use(103002, "mill");
  player.Tap("mill");
  // With only two finds put in, the mill just rattles; the third makes it play loadamber.
  EXPECT(player.ClipOf("mill") == "rattle");
  player.Use(103003, "mill");
  EXPECT(player.ClipOf("mill") == "loadamber");
  player.Tap("mill");
  player.Use(103004, "heart");
  player.Wait(4.6f);
  player.Tap("legScar");
  player.Wins();
}
