#include "tests/levels/play.h"

PLAY(25, LostWhenTheLiftStillHangs) {
  player.FollowHintsThrough("GetPick");
  while (player.Shows("partTopL") || player.Shows("whole")) player.Rub(25001, "damTop");
  player.Loses();
}

PLAY(25, TheWaterRunsOutWithoutTheFootOfTheDam) {
  player.FollowHintsThrough("UsePliers");
  for (int round = 0; round < 3; ++round) player.Rub(25001, "dam");
  EXPECT(!player.Shows("partLowL") && !player.Shows("partLowR"));
  player.Wins();
}

PLAY(25, TheHintsGoOnOnceThePliersAreTaken) {
  player.Tap("stone");
  EXPECT(player.Shows("fissure") && !player.IsDone("Stone1"));
  player.FollowHintsThrough("GetPick");
  EXPECT(!player.CanTouch("pliers"));
  while (!player.IsDone("UsePick")) player.Rub(25001, "roofRock");
  player.Wait(1.5f);
  player.Tap("pliers");
  player.Use(25002, {-100, 500});
  EXPECT(player.Has(25001) && player.Has(25002));
  player.WinsByHints();
}
