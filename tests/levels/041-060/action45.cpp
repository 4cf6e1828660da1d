/*
 * Plays level 45, where the statues pass a beam on. Both cases turn them out of order and check
 * that the gem stays out of reach too early.
 */
#include "tests/levels/play.h"

PLAY(45, TheThirdStatueNeedsTheFire) {
  player.Tap("figure2");
  player.Tap("figure1");
  player.Tap({"figure1", {0, 150}});
  player.Tap({"figure3", {0, 150}});
  player.Wait(5);
  EXPECT(player.Shows("beam2") && !player.Shows("beam3") && !player.CanTouch("gem"));
  player.WinsByHints();
}

PLAY(45, TheGemWaitsForTheStoneToRoll) {
  player.FollowHintsThrough("UseMatch");
  player.Swipe("figure1", Way::Right);  // as one pushes a mirror to its outline
  player.Swipe("figure3", Way::Left);
  player.Swipe("figure2", Way::Right);
  player.Wait(2.5f);
  // Even with the last beam lit, the gem is not free yet.
  EXPECT(player.Shows("beam1") && player.Shows("beam3") && !player.CanTouch("gem"));
  player.WinsByHints();
}
