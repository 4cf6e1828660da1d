/*
 * Plays level 25 along its hints up to a chosen step, then leaves them and checks how the level
 * ends. Where the number of strokes is not known, the cases rub or strike until the named parts
 * stop showing.
 */
#include "tests/levels/play.h"

PLAY(25, LostWhenTheLiftStillHangs) {
  player.FollowHintsThrough("GetPliers");
  while (!player.Shows("flood")) player.Rub(25001, "damTop");
  player.LosesBeyondHelp();
}

PLAY(25, TheDamFallsWithoutItsFoot) {
  player.FollowHintsThrough("UsePliers");
  // One pass strikes both spots before looking again, so the loop ends only once the whole dam and
  // both low parts are gone.
  while (player.Shows("whole") || player.Shows("partLowL") || player.Shows("partLowR"))
    for (const float x : {-330.0f, -200.0f}) player.Use(25001, {x, -150});
  EXPECT(!player.Shows("partTopL"));
  player.Wins();
}

PLAY(25, ThePliersComeFreeWithThePieceOverThem) {
  player.FollowHintsThrough("GetPick");
  while (player.Shows("roofRock/whole") || player.Shows("roofRock/partLowL"))
    player.Rub(25001, "roofRock/partLowL");
  EXPECT(player.CanTouch("pliers") && !player.Shows("roofRock/partTopL") &&
         !player.Shows("roofRock/partTopR"));
  player.WinsByHints();
}

PLAY(25, TheHintsGoOnOnceThePliersAreTaken) {
  player.Tap("stone");
  EXPECT(player.Shows("fissure") && !player.IsDone("Stone1"));
  player.FollowHintsThrough("GetPick");
  EXPECT(!player.CanTouch("pliers"));
  while (!player.IsDone("UsePick")) player.Rub(25001, "roofRock");
  player.Wait(1.5f);
  player.Tap("pliers");
  // This use must not spend 25002: it has to be in hand together with the pliers afterwards.
  player.Use(25002, {-100, 500});
  EXPECT(player.Has(25001) && player.Has(25002));
  player.WinsByHints();
}
