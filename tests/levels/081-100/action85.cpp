/*
 * Tests level 85 by changing when the clock is swiped, the music box falls and the tape is used.
 */
#include "tests/levels/play.h"

PLAY(85, TheWaterSparesThemUntilTheClockLeadsItToTheBox) {
  player.FollowHintsThrough("ClickAppIcon");
  player.Wait(9);
  // Nine seconds are long enough for the box to reach this clip, yet nobody may be hurt.
  EXPECT(player.ClipOf("musicBox") == "3_dao" && player.Kills() == 0);
  player.Swipe("clock", Way::Left);
  player.Wait(4);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(85, TheWaterIsHarmlessUntilTheBoxFalls) {
  player.Swipe("clock", Way::Right);
  player.FollowHintsThrough("UseFingerTape");
  player.Wait(2);
  EXPECT(player.Kills() == 0 && !player.CanTouch("clock"));
  player.WinsByHints();
}

PLAY(85, TapeFindsNoPrintBeforeTheCoffee) {
  player.Tap("tablet");
  player.Tap("sensor");
  player.Tap("screen/cross");
  player.FollowHintsThrough("GetTape");
  player.Use(85001, "cupRect");
  player.Use(85001, "keeper");
  // Neither the cup nor the keeper takes the tape before the coffee, so it stays in hand.
  EXPECT(player.Has(85001) && player.ClipOf("keeper") == "lookup");
  player.WinsByHints();
}
