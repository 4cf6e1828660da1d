/*
 * Checks in level 36 that a step tried too early changes nothing: the item stays where it was, and
 * its hint stays open.
 */
#include "tests/levels/play.h"

constexpr int stone = 36001, hatchet = 36005;

PLAY(36, NoGrindingUnderTheRoof) {
  player.Tap("stone");
  player.Use(stone, "gearRect");
  EXPECT(player.Has(stone) && !player.IsDone("UseStone"));
  player.WinsByHints();
}

PLAY(36, AnUnfinishedHatchetKeepsItsHint) {
  player.FollowHintsThrough("UseNeedleStone");
  player.Tap("hatchet");
  player.Wait(1);
  EXPECT(!player.Has(hatchet) && !player.IsDone("GetHatChet"));
  player.WinsByHints();
}
