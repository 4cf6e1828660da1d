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
  player.Swipe("menu", Way::Left);  // back to the burger before the kitchen has looked
  player.WaitFor("hamburger");
  player.Wait(5);
  EXPECT(!player.Shows("drinkDesk") && !player.IsDone("Ling"));
  player.WinsByHints();
}

PLAY(13, ASecondDrinkStaysOnTheCounter) {
  player.FollowHintsThrough("UseDrinking");
  player.Tap("bell");
  player.Tap("drinkDesk");
  player.Wait(1);
  EXPECT(player.Shows("drinkDesk") && !player.Has(13001));
  player.WinsByHints();
}

PLAY(13, TheSkeletonHoldsUpTheFinds) {
  player.Tap("dino");
  EXPECT(!player.Shows("piece"));
  player.Tap("skeletonProp");
  player.Wait(1);
  player.Tap("piece");
  player.WinsByHints();
}
