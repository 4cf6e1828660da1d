/*
 * Tests level 104 by using its wands, spells and animals in unusual orders or on unusual targets.
 * Some plays then let the hints finish the level, others only check the state they have reached.
 */
#include "tests/levels/play.h"

PLAY(104, TheCatMayComeBeforeTheBroom) {
  player.FollowHintsThrough("GetWand");
  player.Use(104002, "birdRect");
  player.WaitFor("cat");
  player.Wait(3);
  // The cat has come, yet UseWand is still open, and the hints must carry on from there.
  EXPECT(!player.Shows("oldWand") && !player.IsDone("UseWand"));
  player.WinsByHints();
}

PLAY(104, TheNewWandLeavesTheDragonAsleep) {
  player.FollowHintsThrough("GetWand");
  player.Use(104002, "dragonRect");
  player.Wait(6);
  // Six seconds give a late effect time to show; the wand must still be in hand.
  EXPECT(player.Kills() == 1 && player.Has(104002));
  player.WinsByHints();
}

PLAY(104, TheSpellsGoRoundWithoutAMirror) {
  player.Tap("book");
  player.Wait(2);
  player.Tap("cross");
  player.WaitFor("cake");
  player.WaitFor("apple");
  EXPECT(player.Kills() == 0);
}

PLAY(104, TheFirefliesElope) {
  player.Drag({-530, 220}, {-370, 220}, 0.2f);
  player.Tap("fallenGift");
  player.Tap("firefly");
  player.Use(104006, "lanternRect");
  player.Wait(3);
  EXPECT(!player.Shows("light") && !player.Has(104006));
}

PLAY(104, TheBookDoesNotHideTheFire) {
  player.FollowHintsThrough("GetOldWand");
  player.Tap("book");
  player.Wait(0.5f);
  player.Use(104005, {"dragonRect", {0, -150}});
  player.Wait(0.5f);
  // Using the old wand while the book is open must also put the page away and lock the book.
  EXPECT(player.IsDone("UseOldWand") && !player.Shows("page") && !player.CanTouch("book"));
  player.Wins();
}

PLAY(104, TheVineTakesTheSquirrelAndTheWishTheBroom) {
  player.FollowHintsThrough("GetAnimal");
  player.Use(104003, "vine");
  player.Tap("broom");
  player.Use(104004, {"wish", {0, 30}});
  EXPECT(player.IsDone("UseBroom"));
}
