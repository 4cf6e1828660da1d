/*
 * Plays level 65 with potions given to the wrong plants or in a wrong order, and checks that a
 * refused potion can be used again and that the hints still win.
 */
#include "tests/levels/play.h"

PLAY(65, LostPastABareCactus) {
  player.FollowHintsThrough("GetRedBottle");
  player.Use(65001, "flowerRect");
  player.LosesBeyondHelp();
}

PLAY(65, WrongPotionsAreNotWasted) {
  player.FollowHintsThrough("GetGreenBottle");
  for (const char* plant : {"flowerRect", "cirrusRect"}) {
    player.Use(65002, plant);
    // The pause lets the refused potion come back, since the next plant needs the same item.
    player.Wait(2);
  }
  EXPECT(player.ClipOf("cirrus") == "1-1a" && !player.IsDone("UseGreenBottle"));
  player.WinsByHints();
}

PLAY(65, OnlyOneBlueBottleCanBeTaken) {
  player.FollowHintsThrough("GetBlueBottle");
  player.Tap("blue1");
  player.Wait(1);
  // One blue bottle is held already, so this one must stay on show.
  EXPECT(player.Shows("blue1"));
  player.WinsByHints();
}

PLAY(65, TheClipboardOpens) {
  player.Tap("clipboard");
  player.WaitFor("orderMenu");
  player.Wait(1);
  player.WinsByHints();
}

PLAY(65, TheManEaterEatsBeforeItBlossoms) {
  player.FollowHintsThrough("UseGreenBottle");
  player.Wait(2);
  player.Use(65001, "flowerRect");
  player.Wait(0.22f);
  // Given 0.22 seconds after the first potion, the second must wait: the flower eats first and
  // turns to 1a_idle afterwards.
  player.Use(65002, "flowerRect");
  WAIT_UNTIL(player.IsDead("scientist"));
  EXPECT(player.ClipOf("flower") == "1eat");
  WAIT_UNTIL(player.ClipOf("flower") == "1a_idle");
  player.WinsByHints();
}

PLAY(65, TheSlideCountsOnceAllItsGermsShow) {
  player.Tap("microscope");
  player.Wait(0.8f);
  player.Drag({100, 0}, {-115, 155});
  EXPECT(player.IsDone("MicroscopeDrag"));
}
