/*
 * Plays level 20, where skateboards, fruit and a parked cart have to be ready before the customer
 * arrives. The cases change the order of these three and check that a wrong order either loses
 * beyond help or leaves the level open for the hints.
 */
#include "tests/levels/play.h"

PLAY(20, LostWithoutTheCart) {
  player.Tap("skidShelf");
  player.Tap("fruit");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1);
}

PLAY(20, ACartThatComesAfterHerStaysWhereItIs) {
  player.Tap("cart");
  player.Tap("skidShelf");
  player.Tap("fruit");
  // The wait places the cart after her death, when parking it can no longer help.
  WAIT_UNTIL(player.IsDead("customer"));
  player.Use(20001, "parking");
  player.LosesBeyondHelp();
}

PLAY(20, WithoutSkateboardsSheComesBack) {
  // Fruit before skateboards is the reverse of the losing cases: she returns, and neither step may
  // count as done.
  player.Tap("fruit");
  player.Tap("skidShelf");
  player.WaitUntilAt("customer", "atFruit");
  EXPECT(!player.IsDone("FruitShelf") && !player.IsDone("SkideShelf") && !player.Shows("skids"));
  player.WinsByHints();
}

PLAY(20, ACartThatMissesGoesBack) {
  player.Tap("cart");
  player.Use(20001, {0, 400});
  EXPECT(player.Has(20001) && !player.IsDone("UseShopCar"));
  player.WinsByHints();
}

PLAY(20, TheBottlesStayInTheirCabinet) {
  for (const char* bottle : {"redBottle", "bottle", "greenBottle"}) {
    player.Tap(bottle, 8);
    // Eight taps may shake a bottle but not drop it below this height.
    EXPECT(player.PlaceOf(bottle).y > 446);
  }
  player.Tap("bone");
  WAIT_UNTIL(!player.Shows("bone"));
  player.WinsByHints();
}

PLAY(20, Twin, "Action/Action20") { player.WinsByHints(); }

PLAY(20, TwinLostAtTheDoor, "Action/Action20") {
  player.Tap("fruit", 3);
  player.Loses();
  EXPECT(player.Kills() == 0 && !player.Shows("customer"));
}
