/*
 * Times the drink, the ribbon and the oil of level 49 against each other, since the outcome hangs
 * on how late each one comes. Items 49001 and 49002 are used on oilRect and airConditioner.
 */
#include "tests/levels/play.h"

PLAY(49, LostWithAnEmptyBottle) {
  player.Tap("drink");
  player.Tap("ribbon");
  player.Use(49002, "airConditioner");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(49, NoOilOnceTheCatIsOnItsWay) {
  player.Tap("drink");
  player.Tap("door");
  player.Wait(0.6f);
  player.Tap("oil");
  player.Tap("ribbon");
  player.Use(49002, "airConditioner");
  player.Wait(1.5f);
  player.Use(49001, "oilRect");
  // The oil comes too late to be poured, so it must still be in hand.
  EXPECT(player.Has(49001));
  player.Loses();
}

PLAY(49, LostOnADryFloor) {
  player.FollowHintsThrough("UseOil");
  player.Tap("ribbon");
  player.Use(49002, "airConditioner");
  player.Loses();
  EXPECT(player.IsDead("grandfather") && player.Kills() == 1);
}

PLAY(49, TheDrinkSpillsWhenItHasShatteredAndStillInTime) {
  player.FollowHintsThrough("UseOil");
  player.Tap("ribbon");
  player.Use(49002, "airConditioner");
  player.Wait(3.2f);
  player.Tap("drink");
  EXPECT(!player.Shows("puddle"));
  // No puddle may show at 3.2 seconds, when the drink is tapped, but one must by 4.0.
  player.Wait(0.8f);
  EXPECT(player.Shows("puddle") && !player.CanTouch("drink"));
  player.Wins();
}
