/*
 * Tests level 94, in which a cannon on a rail is aimed in steps and fired at ledges and ice.
 * AimAtTheIce prepares everything except the treasure, so its tests depend only on when the
 * treasure is set down. The others fire too low, too soon or at the wrong ledge.
 */
#include "tests/levels/play.h"

namespace {
void Fire(LevelPlayer& player) {
  player.Tap("button");
  // The pause lets a shot play out before the rail is moved or anything is checked.
  player.Wait(1.6f);
}

/// All is ready but the treasure, which is in the bar.
void AimAtTheIce(LevelPlayer& player) {
  player.FollowHintsThrough("GetBox");
  player.Swipe("sail", Way::Up);
  player.Wait(2);
  player.Tap("stick");
  player.Use(94002, "ice");
  for (int i = 0; i < 3; ++i) player.Swipe("rail", Way::Up);
}
}  // namespace

PLAY(94, LostWithTheExplorerStillAtTheBow) {
  player.FollowHintsThrough("UseShell");
  player.Swipe("sail", Way::Up);
  player.Wait(2);
  player.Tap("stick");
  player.Use(94002, "ice");
  player.Swipe("rail", Way::Up);
  player.Swipe("rail", Way::Right);
  player.Tap("button");
  player.Loses();
  EXPECT(player.Kills() == 1 && player.IsDead("sailor"));
}

PLAY(94, ShotsAtTheOtherLedgesFreeTheBoneAndSpoilNothing) {
  // At the start none of these can be reached, so the cannon cannot be fired unloaded.
  EXPECT(!player.CanTouch("button") && !player.CanTouch("shell") && !player.CanTouch("chest"));
  player.FollowHintsThrough("UseShell");
  Fire(player);
  player.Swipe("rail", Way::Up);
  Fire(player);
  EXPECT(player.CanTouch("bone"));
  // With the single step before, this makes three steps up. That is as high as AimAtTheIce goes,
  // but the ice has not been prepared.
  for (int i = 0; i < 2; ++i) player.Swipe("rail", Way::Up);
  Fire(player);
  EXPECT(player.ClipOf("cannon") == "kaipao_4" && player.Kills() == 0 && !player.CanTouch("chest"));
  player.WinsByHints();
}

PLAY(94, LostWithTheTreasureSetDownTooLate) {
  AimAtTheIce(player);
  player.Tap("button");
  // The shot is already on its way, so the treasure no longer draws the explorer to safety in time
  // for a win.
  player.Use(94001, "chestMark");
  player.Loses();
  EXPECT(!player.IsDead("explorer") && player.IsDead("sailor"));
}

PLAY(94, TheIceStrikesTheExplorerOneStepBeforeTheChest) {
  AimAtTheIce(player);
  player.Use(94001, "chestMark");
  // A lead of 0.2 seconds is enough, although the explorer has not quite arrived.
  player.Wait(0.2f);
  player.Tap("button");
  player.Wins();
}

PLAY(94, ATapOnTheMarkBelowLowersTheCannon) {
  player.Tap({"carriage", {12, -12}});
  EXPECT(player.ClipOf("cannon") == "kaipao_2_1");
}
