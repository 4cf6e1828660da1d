/*
 * Plays level 6, where gas poured into a funnel reaches the floors whose air units are on. The
 * camera has to be dealt with before the shutter goes up, and a pizza gets the chemist to take off
 * his mask. Most cases shift one of these steps before or after the gas, then count the dead and
 * check whether the level is lost, won or still open.
 */
#include "tests/levels/play.h"

PLAY(6, LostWhenTheGuardSeesTheCanister) {
  player.Swipe("shutter", Way::Up);
  player.LosesBeyondHelp();
}

PLAY(6, LostWhenTheGasMeetsTheMask) {
  player.Tap("lens", 3);
  player.Tap("unit3");
  player.Swipe("shutter", Way::Up);
  player.Tap("canister");
  player.Use(6002, "funnel");
  player.LosesBeyondHelp();
  // No pizza was laid out, so the mask stays on and the gas gets just two.
  EXPECT(player.Kills() == 2);
}

PLAY(6, ACameraThatWasTurnedOnIsHintedAgain) {
  player.FollowHintsThrough("AirCondition3");
  player.Tap("lens");
  player.AskForHint();
  // Camera was done on the way to AirCondition3, and the extra tap on the lens must bring its hint
  // back.
  EXPECT(player.Hinted() == "Camera");
  player.WinsByHints();
}

PLAY(6, ThePizzaStopsTheChemistsFlight) {
  player.FollowHintsThrough("GetPizzaItem");
  player.Tap("unit3");
  player.Swipe("shutter", Way::Up);
  player.Tap("canister");
  player.Use(6002, "funnel");
  // The pizza comes after the gas has been poured and must still cost the chemist his life.
  player.Use(6001, "pizzaPlace");
  WAIT_UNTIL(player.IsDead("chemist"));
  player.Tap("unit2");  // switched on late, it gasses its floor at once
  player.Wins();
}

PLAY(6, ThePizzaCanBeHandedToTheChemistHimself) {
  player.Tap("pizza");
  player.Use(6001, "chemist");
  EXPECT(player.IsDone("UsePizzaItem"));
}

PLAY(6, TheChemistCountsOnce) {
  player.FollowHintsThrough("GetPizzaItem");
  player.Swipe("shutter", Way::Up);
  player.Tap("canister");
  player.Use(6002, "funnel");
  player.Use(6001, "pizzaPlace");
  player.Wait(1.9f);
  player.Tap("unit3");  // the mask is off before this gas strikes
  player.Wait(3);
  // Unit 3 comes on 1.9 seconds after the pizza, so two causes could strike the chemist; a second
  // count for him would make four here.
  EXPECT(player.Kills() == 3 && !player.IsOver());
  player.WinsByHints();
}

PLAY(6, TheGasOvertakesThoseWhoRun) {
  player.Tap("pizza");
  player.Use(6001, "pizzaPlace");
  player.Swipe("shutter", Way::Up);
  player.Tap("canister");
  player.Use(6002, "funnel");
  player.Wait(8);
  // No unit was switched on, so two are dead and the others must stay within reach of the hints
  // that follow.
  EXPECT(player.Kills() == 2 && !player.IsOver());
  EXPECT(player.Shows("guard/Move") && player.Shows("chemist/Move"));  // the gas must still find them
  player.WinsByHints();
}

PLAY(6, TheComputerFallsAndTheBoneLiesOnTheStairs) {
  const float onDesk = player.PlaceOf("computer").y;
  player.Tap("computer", 4);
  WAIT_UNTIL(player.PlaceOf("computer").y < onDesk - 10);
  // The leaf lies over the bone, which cannot be touched until the leaf has been tapped.
  EXPECT(!player.CanTouch("bone"));
  player.Tap("floor3/leaf");
  player.Tap("bone");
  WAIT_UNTIL(!player.Shows("bone"));
  player.WinsByHints();
}

PLAY(6, NoHintHelpsOnceTheBossIsWarned) {
  player.FollowHintsThrough("AirCondition3");
  player.Tap("lens");
  player.Swipe("shutter", Way::Up);
  player.LosesBeyondHelp();
  EXPECT(player.Shows("clerk/Move"));  // the gas could still find him in the doorway
}

PLAY(6, TheGasSparesTheBossWhoGotAway) {
  player.Tap("pizza");
  player.Use(6001, "pizzaPlace");
  player.Tap("unit2");
  player.Tap("unit3");
  player.Wait(3);
  player.Swipe("shutter", Way::Up);
  player.Tap("canister");
  // The gas waits until the boss has had 5.2 seconds to leave, so pouring it must not kill him
  // from afar.
  player.Wait(5.2f);
  player.Use(6002, "funnel");
  player.Loses();
  EXPECT(player.Kills() == 3 && !player.IsDead("boss"));
}
