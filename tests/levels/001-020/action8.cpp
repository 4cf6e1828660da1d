/*
 * Plays level 8, where a curtain is torn down, hung on a fence and a rope is cut to let the cows
 * loose. Cutting first loses with one kill. The other cases use the wrong curtain, swipe in the
 * wrong direction or set off the side gags, and all of these must leave the level winnable.
 */
#include "tests/levels/play.h"

PLAY(8, LostByCuttingTheRopeFirst) {
  player.Cut("rope");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1);
}

PLAY(8, WhomTheCowsCatchFleesNoFurther) {
  player.FollowHintsThrough("UseWindowRed");
  player.Cut("rope", 1);
  WAIT_UNTIL(player.ClipOf("salesman") == "run2");
  player.Wins();
}

PLAY(8, TheWhiteCurtainComesBackFromTheFence) {
  player.FollowHintsThrough("GetWindowPart");
  for (int time = 0; time < 2; ++time) {
    player.Use(8001, "fence");
    player.Wait(1);
    EXPECT(player.Shows("windowPartFence") && !player.Has(8001));
    // The hint takes the white curtain back off the fence, without which the second round would
    // have nothing to hang.
    player.FollowHint();
  }
  player.WinsByHints();
}

PLAY(8, AnOpenCurtainDoesNotTear) {
  player.Swipe("curtain", Way::Right);
  player.Swipe("curtain", Way::Down);
  player.Wait(1);
  // The swipe to the right opened the curtain, so the pull downwards must no longer tear it.
  EXPECT(!player.Shows("windowPart") && !player.IsDone("Window"));
  player.WinsByHints();
}

PLAY(8, TheSideGagsChangeNothing) {
  for (const char* thing : {"tree", "shed", "horseshoe", "bucket", "rightWindow", "bone"}) player.Tap(thing);
  player.Cut("horseLine");
  player.Wait(2);
  EXPECT(player.PlaceOf("horseshoe").y < -100 && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(8, TheWhiteCurtainOnTheFenceIsAskedForAgain) {
  player.FollowHintsThrough("GetWindowPart");
  player.AskForHint();
  player.Use(8001, "fence");
  player.Wait(0.5f);
  // The hint was asked for before the curtain went up and must change without being asked again.
  EXPECT(player.Hinted() == "GetWindowPart");
  player.WinsByHints();
}

PLAY(8, UnderItsHintTheCurtainIsOnlyTornDown) {
  player.AskForHint();
  player.Swipe("curtain", Way::Right);
  player.WinsByHints();
}
