/*
 * Plays the orders of dishes, bell and hammer in level 13, mostly to see when the cup,
 * "drinkDesk", is left standing.
 */
#include "tests/levels/play.h"

PLAY(13, LostWithoutTheDrinkOnTheCar) {
  player.Tap("toolbox");
  player.Tap("hammer");
  player.Use(13002, "patch");
  player.LosesBeyondHelp();
  EXPECT(player.IsDead("customer") && player.Kills() == 1);
}

PLAY(13, ABurgerKeepsTheHintForTheBell) {
  player.Swipe("menu", Way::Left);
  player.Tap("bell");
  // The dish is read some time after the bell, so changing it back at once still brings the
  // burger.
  player.Swipe("menu", Way::Left);  // back to the burger before the kitchen has looked
  player.WaitFor("hamburger");
  player.Wait(5);
  EXPECT(!player.Shows("drinkDesk") && !player.IsDone("Ling"));
  player.WinsByHints();
}

PLAY(13, OnlyTheFirstDrinkLeavesACup) {
  player.FollowHintsThrough("UseDrinking");
  player.Tap("bell");
  player.Wait(7);
  EXPECT(!player.Shows("drinkDesk"));
  player.WinsByHints();
}

PLAY(13, ForABurgerHePutsTheCupDown) {
  player.FollowHintsThrough("Ling");
  // The bell has to ring while he is drinking, as only then does he have a cup to put down.
  WAIT_UNTIL(player.ClipOf("customer") == "sip");
  player.Tap("menu");
  player.Tap("bell");
  WAIT_UNTIL(player.ClipOf("customer") == "eat burger");
  EXPECT(player.Shows("drinkDesk"));
  player.WinsByHints();
}

PLAY(13, NoCupIsLeftByTheDead) {
  player.Tap("toolbox");
  player.Tap("hammer");
  player.Swipe("menu", Way::Left);
  // Unlike above, the menu gets time to settle before the bell, so the drink is what arrives.
  player.Wait(0.6f);
  player.Tap("bell");
  player.Use(13002, "hammerPlace");
  player.Wait(6);
  // The drink is there but its customer is dead, so no cup appears. The test ends here without a
  // win.
  EXPECT(player.IsDead("customer") && player.Shows("drinking") && !player.Shows("drinkDesk"));
}

PLAY(13, TheSkeletonHoldsUpTheFinds) {
  player.Tap("dino");
  // The piece stays hidden until the skeleton has been tapped, whatever is done to the dino
  // before.
  EXPECT(!player.Shows("piece"));
  player.Tap("skeletonProp");
  player.Wait(1);
  player.Tap("piece");
  player.WinsByHints();
}
