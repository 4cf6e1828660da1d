#include "tests/levels/play.h"

PLAY(45, TheThirdStatueNeedsTheFire) {
  player.Swipe("figure2", Way::Right);
  player.Tap("figure1");
  player.Tap({"figure1", {0, 150}});
  player.Tap({"figure3", {0, 150}});
  player.Wait(5);
  EXPECT(player.Shows("beam2") && !player.Shows("beam3") && !player.CanTouch("gem"));
  player.WinsByHints();
}

PLAY(45, TheGemWaitsForTheStoneToRoll) {
  player.FollowHintsThrough("ClickPeople1");
  player.Tap("figure3");
  player.Swipe("figure2", Way::Right);
  player.Wait(2.5f);
  EXPECT(!player.CanTouch("gem"));
  player.WinsByHints();
}
