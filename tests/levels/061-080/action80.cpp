/*
 * Plays level 80, where a rifle with few shots must burst a pipe and can hit other things. Shoot
 * needs the sight open, so a tap on the rifle comes before it, and BurstThePipe joins that tap
 * with the two shots the pipe takes. The cases waste shots, act out of order or close the sight
 * early, and hints must still win in all but the lost one.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
void Shoot(LevelPlayer& player, const Spot& target) {
  player.Wait(0.8f);
  // No tap follows: dragging the crosshair onto the target and letting go is the shot.
  player.Drag("crosshair", target, 0.2f);
}

void BurstThePipe(LevelPlayer& player) {
  player.Tap("rifle");
  Shoot(player, "pipe");
  Shoot(player, "pipe");
}
}  // namespace

PLAY(80, LostToAnUnarmedStatue) {
  player.FollowHintsThrough("UseBullet");
  player.Swipe("painting", Way::Left);
  BurstThePipe(player);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 2 && !player.IsDead("guard"));
}

PLAY(80, TheOneCartridgeLeavesTheSightShutUntilItIsLoaded) {
  player.Tap("rifle");
  Shoot(player, "pipe");
  Shoot(player, "pipe");
  EXPECT(player.Kills() == 0);
  WAIT_UNTIL(player.ClipOf("shell4") == "idle_red");
  player.Tap("cross");
  player.Wait(0.5f);
  player.Tap("rifle");
  EXPECT(!player.Shows("sight"));
  player.WinsByHints();
}

PLAY(80, TheMagazineRefillsAfterFourShots) {
  player.FollowHintsThrough("UseBullet");
  player.Tap("rifle");
  for (const char* target : {"mirror", "duck", "towel", "screen"}) Shoot(player, target);
  EXPECT(player.ClipOf("duck") == "death" && player.ClipOf("towel") == "sheji");
  // This fifth shot comes from the refilled magazine; it is one hit against the two of
  // BurstThePipe, so Gunsight stays undone.
  Shoot(player, "pipe");
  EXPECT(!player.IsDone("Gunsight"));
  player.WinsByHints();
}

PLAY(80, WrongDoorsBricksAndWaysKeepTheirHints) {
  player.Tap("curDoorEvent1");
  player.Swipe("painting", Way::Right);
  EXPECT(!player.IsDone("CubDoor") && !player.IsDone("Pic"));
  player.FollowHintsThrough("GetHummer");
  EXPECT(!player.CanTouch("bone"));
  player.Use(80001, "leftNiche");
  player.Wait(1.5f);
  EXPECT(player.CanTouch("bone"));
  EXPECT(!player.IsDone("UseHummer") && !player.CanTouch("bullets") && player.Has(80001));
  player.WinsByHints();
}

PLAY(80, TheWindowShattersOnce) {
  player.FollowHintsThrough("UseGun");
  BurstThePipe(player);
  player.WaitUntilAt("thief", "indoors");
  player.Tap("rifle");
  player.Tap("cross");
  player.Wait(0.6f);
  EXPECT(player.ClipOf("thief") == "idle");
  player.WinsByHints();
}
