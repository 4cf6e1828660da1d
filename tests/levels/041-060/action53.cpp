/*
 * Moves the kite, the drone's console and the football of level 53 early, back and forth, or too
 * late, and checks that the hints recover or that the drone no longer obeys.
 */
#include "tests/levels/play.h"

PLAY(53, LostByAnEarlyCrash) {
  player.Swipe("kite", Way::Right);
  player.Swipe("console", Way::Right);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 2);
}

PLAY(53, BallAndDroneGoToAndFro) {
  player.Tap("leftPlayer");
  // The offset of 60 to the left picks the left one of the arrows.
  player.Tap({"consoleArrows", {-60, 0}});
  EXPECT(player.ClipOf("console") == "idle_left");
  player.Swipe("console", Way::Right);
  player.Wait(2);
  player.Tap("ballAtRight");
  player.Tap({"consoleArrows", {-60, 0}});
  player.Wait(2);
  EXPECT(player.ClipOf("football") == "open_1" && player.ClipOf("console") == "idle_left");
  player.WinsByHints();
}

PLAY(53, TheShockedDroneObeysNoMore) {
  player.Swipe("console", Way::Right);
  player.FollowHintsThrough("SlideKiteRope");
  player.WaitFor("droneSparks");
  player.Swipe("console", Way::Left);
  player.Wait(1);
  // The console was swiped right at the start, so idle_right means that the later left swipe was
  // ignored.
  EXPECT(player.ClipOf("console") == "idle_right");
  player.Wins();
}
