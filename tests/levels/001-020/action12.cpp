/*
 * Tries different moments and places for cutting the line in level 12, then the same level number
 * with another prefab.
 */
#include "tests/levels/play.h"

namespace {
// Cuts only after the puddle has been there for 3 s. The part runs from 0 at the low end to 1 at
// the high end.
void CutOverTheFuel(LevelPlayer& player, float part) {
  player.FollowHintsThrough("UseKey");
  player.WaitFor("puddle");
  player.Wait(3);
  EXPECT(player.Kills() == 0);
  player.Cut("line", part);
  player.Wins();
}
}  // namespace

PLAY(12, CutAtItsLowEnd) { CutOverTheFuel(player, 0); }
PLAY(12, CutWhereItsPartsAreShortest) { CutOverTheFuel(player, 0.8f); }
PLAY(12, CutAtItsHighEnd) { CutOverTheFuel(player, 1); }

PLAY(12, CutBeforeTheFuelFlows) {
  player.Cut("line");
  player.FollowHintsThrough("UseKey");
  player.WaitFor("puddle");
  player.Wait(1.5f);
  EXPECT(player.Kills() == 0);
  // No further touch is needed: the early cut wins here, whereas in the twin below it loses.
  player.Wins();
}

PLAY(12, TheBannerHidesOneKeyOnly) {
  player.FollowHintsThrough("GetKey");
  player.Wait(2);
  player.Tap("banner");
  player.Tap("flag");
  player.Tap("padlock");
  player.Use(12001, "car");
  // The key is still held after being tried on the car.
  EXPECT(!player.Shows("key") && player.Has(12001));
  player.WinsByHints();
}

PLAY(12, Twin, "ActionTestB/Action12") { player.WinsByHints(); }

PLAY(12, TwinLostByAnEarlyCut, "ActionTestB/Action12") {
  player.Cut("line");
  player.Loses();
}
