/*
 * Plays level 14 by pouring flasks into the openings of a vessel, and checks whether the level is
 * then won, lost or still open. Hint names such as GetBlackWater double as progress marks: the
 * hints are followed up to one of them, and IsDone asks whether it has been reached. Three cases
 * lose by a wrong flask or pair, while the others leave the usual path and mostly end by winning.
 */
#include "tests/levels/play.h"

namespace {
constexpr int blue = 14001, black = 14002, green = 14003, yellow = 14004, scissors = 14006;
}

PLAY(14, LostWithAWrongFirstFlask) {
  player.Tap("blue");
  player.Use(blue, "rightOpening");
  player.LosesBeyondHelp();
}

PLAY(14, LostWithAWrongSecondFlask) {
  player.FollowHintsThrough("UseBlackWater");
  player.Tap("green");
  player.Use(green, "rightOpening");
  player.LosesBeyondHelp();
}

PLAY(14, LostWithAnotherPair) {
  for (const char* flask : {"blue", "black", "green"}) player.Tap(flask);
  player.Use(blue, "leftOpening");
  player.Use(black, "rightOpening");
  // The pause parts the first two pours from the third, so green is refused because of the count
  // and not because a pour is still under way.
  player.Wait(4.5f);
  player.Use(green, "leftOpening");
  EXPECT(player.Has(green));  // two is all that it takes
  player.LosesBeyondHelp();
}

PLAY(14, BothThroughOneOpening) {
  player.FollowHintsThrough("GetBlackWater");
  player.Use(yellow, "leftOpening");
  // Black follows yellow into the same opening with no pause and must stay in hand; the same use
  // is repeated six seconds later and then has to work.
  player.Use(black, "leftOpening");
  EXPECT(player.Has(black) && !player.IsDone("UseBlackWater"));
  player.Wait(6);
  player.Use(black, "leftOpening");
  WAIT_UNTIL(player.Kills() == 2);
  player.Wait(2);
  EXPECT(!player.IsOver());
  player.Cut("rope", 0);
  player.Wins();
}

PLAY(14, AFlaskOverTheMiddleOfTheVesselIsPouredIn) {
  player.FollowHintsThrough("GetBlackWater");
  player.Use(black, {-20, -400});
  EXPECT(player.IsDone("UseBlackWater"));
}

PLAY(14, YellowUnderTheChalkKeepsItsHint) {
  player.Tap({"yellow", {0, 45}});
  player.Wait(1);
  EXPECT(!player.Has(yellow) && !player.IsDone("GetYellowWater"));
  player.WinsByHints();
}

PLAY(14, TheScissorsCutTheRopeToo) {
  player.Tap("scissors");
  player.Use(scissors, "rope_6");
  WAIT_UNTIL(player.IsDead("professor"));
  // The cut by scissors has to tick off CutLine as well, or the hints below would ask for a rope
  // that is already cut.
  EXPECT(player.Kills() == 1 && player.IsDone("CutLine"));
  player.WinsByHints();
}

PLAY(14, AllSixToolsFitInTheBar) {
  for (const char* tool : {"scissors", "blue", "green"}) player.Tap(tool);
  player.WinsByHints();
}

PLAY(14, TheToysPlayAndOneHoldsThePiece) {
  for (const char* toy : {"mug", "beaker", "plant", "bear", "lolly", "ball"}) player.Tap(toy);
  EXPECT(!player.Shows("piece"));
  player.Tap("jack");
  player.Wait(2);
  EXPECT(player.Shows("piece") && player.ClipOf("plant") == "shirenhua_idle");
}
