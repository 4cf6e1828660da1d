/*
 * Tests level 84 with the loads on the board, the two windows, the safe and the bird box. Each
 * test puts one of them in an awkward state, checks that nothing is lost by it, and finishes by
 * hints.
 */
#include "tests/levels/play.h"

PLAY(84, TheBoardBearsThreeLoadsAndTheCatIsTooMuch) {
  player.Cut("rightRope");
  player.Tap("flower");
  player.Use(84001, "flowerRect");
  player.Tap("window2/left");
  player.Tap("safe");
  player.Wait(0.5f);
  for (const char* key : {"key6", "key9", "key2", "key5"}) player.Tap(key);
  player.Tap("goldTouch");
  player.Wait(4);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(84, AnOpenShutterCoversTheHook) {
  player.Tap("priceList");
  player.Tap("prices/cross");
  player.Tap("seal");
  player.FollowHintsThrough("GetBirdBox");
  player.Use(84002, "hookRect");
  // A refused item stays in hand and its step stays open.
  EXPECT(player.Has(84002) && !player.IsDone("UseBirdBox"));
  player.WinsByHints();
}

PLAY(84, HintsOpenAWindowThatWasShutAgain) {
  player.FollowHintsThrough("Input0");
  player.Tap("window2/right");
  player.Wait(1.5f);
  // CloseWindow2 remains done although the gold is covered again, so the hints must reopen the
  // window.
  EXPECT(player.IsDone("CloseWindow2") && !player.CanTouch("goldTouch"));
  player.WinsByHints();
}

PLAY(84, TheBirdBoxKeepsTheShutterShut) {
  player.FollowHintsThrough("UseBirdBox");
  player.Tap({"window1", {40, 0}});
  EXPECT(!player.IsDone("ClickWindow1"));
  player.WinsByHints();
}
