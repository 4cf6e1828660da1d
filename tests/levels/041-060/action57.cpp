/*
 * Plays level 57 with buttons, screens and the lens used too early, twice or in a wrong order. The
 * tiles come before the buttons, so a press made before Use2 must leave nothing behind that spoils
 * the later try.
 */
#include "tests/levels/play.h"

PLAY(57, LockedButtonsAndAWrongSet) {
  for (const char* button : {"btn4", "btn8", "btn3"}) player.Tap(button);
  EXPECT(!player.IsDone("Btn1") && !player.Shows("red"));
  player.FollowHintsThrough("Use2");
  for (const char* button : {"btn4", "btn4", "btn8", "btn5"}) player.Tap(button);
  EXPECT(player.Shows("red"));
  player.Wait(1);
  // Here 3, 8, 4 wins, and in ATileClearsAHalfMadeTry 4, 8, 3 does, so the order of the presses is
  // free.
  for (const char* button : {"btn3", "btn8", "btn4"}) player.Tap(button);
  player.Wins();
}

PLAY(57, TheLensStaysOutWhenShownAgainAtOnce) {
  player.FollowHintsThrough("UseMagnifying");
  player.Wait(1);
  player.Tap({300, -200});
  // The holder is tapped right after the tap elsewhere, with no pause, so a hiding still under way
  // must not win.
  player.Tap({"holder", {0, 0}});
  player.Wait(1);
  EXPECT(player.Shows("lens"));
  player.WinsByHints();
}

PLAY(57, HintsSortScreensFromAnyOrder) {
  player.Tap("lowerDrawer");
  player.Swipe("screen1", Way::Right);
  player.Swipe("screen3", Way::Left);
  player.WinsByHints();
}

PLAY(57, TheSpeckIsFoundOnceUnderALingeringFinger) {
  player.FollowHintsThrough("UseMagnifying");
  player.Wait(1);
  EXPECT(!player.Shows("fittedGlass"));
  player.Down("lens");
  player.MoveTo({-430, 650});
  // The finger creeps only about 36 units in 1.4 seconds, long enough for a find to be counted
  // twice.
  player.MoveTo({-450, 680}, 1.4f);
  player.Up();
  player.Tap("tile1");
  player.Wait(2);
  EXPECT(player.Shows("fittedGlass"));
  player.WinsByHints();
}

PLAY(57, ATileClearsAHalfMadeTry) {
  // Were this press still counted, the three right buttons below would not make a clean set.
  player.Tap("btn2");
  player.FollowHintsThrough("Use2");
  player.Wait(0.5f);
  for (const char* button : {"btn4", "btn8", "btn3"}) player.Tap(button);
  player.Wins();
}
