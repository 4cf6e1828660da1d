/*
 * Tests level 87, in which a signal sets off a throw and buttons choose where it goes. Detours
 * with missed throws, a missing dummy box or the wrong swipe must all leave the hints able to win.
 */
#include "tests/levels/play.h"

PLAY(87, LostWithARealBombAtTheCrate) {
  player.FollowHintsThrough("UseRealBombBox");
  player.Wait(1);
  player.Tap("signal");
  player.Loses();
}

PLAY(87, ThrowsThatMissTheCrateKeepItsHint) {
  player.Tap("signal");
  player.Wait(3);
  EXPECT(player.ClipOf("bomb") == "Throw_b1");
  player.Tap("rightButton");
  player.Wait(1);
  player.Tap("signal");
  // The first left tap undoes the earlier right one and the second goes a place further, so this
  // throw misses on the other side.
  for (int place = 0; place < 2; ++place) {  // he aims only when he throws
    player.Tap("leftButton");
    player.Wait(0.5f);
  }
  WAIT_UNTIL(player.ClipOf("recruit") == "startle");
  EXPECT(!player.Shows("knife") && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(87, HintsPutTheDummiesBack) {
  player.Tap("dummyBox");
  player.Tap("signal");
  player.Wait(2);
  EXPECT(!player.Shows("bomb"));
  player.WinsByHints();
}

PLAY(87, TheBoardSlidesOnlyDown) {
  player.FollowHintsThrough("UseKnife");
  player.Swipe("board", Way::Up);
  EXPECT(!player.IsDone("SlideBoard"));
  player.WinsByHints();
}

PLAY(87, TheRealBoxGoesInOverTheDummies) {
  player.FollowHintsThrough("GetRealBombBox");
  player.Use(87002, "bay");
  for (int tap = 0; tap < 3; ++tap) {
    // With the real box in the bay, three taps on its middle must not hand out 87003.
    player.Tap({"bay", {0, 0}});
    player.Wait(0.5f);
  }
  EXPECT(!player.Has(87003));
  player.WinsByHints();
}
