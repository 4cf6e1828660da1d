/*
 * Plays level 75, in which the ball has to reach the hollow in time once the axe is used on the
 * bar. The other cases cover a locked ball, a window turned wrongly and a pillar that moves around
 * a fox.
 */
#include "tests/levels/play.h"

PLAY(75, LostWithoutTheBall) {
  player.FollowHintsThrough("WindowRight");
  player.Tap("axe");
  player.Use(75002, "bar");
  player.LosesBeyondHelp();
}

PLAY(75, TheLockedBallKeepsItsHint) {
  player.Tap("lightBall");
  EXPECT(!player.IsDone("GetLightBall"));
  player.WinsByHints();
}

PLAY(75, AWindowTurnedAwayIsHintedAgain) {
  player.Tap("windowUp", 3);
  EXPECT(player.IsDone("WindowUp"));
  player.FollowHintsThrough("WindowRight");
  player.AskForHint();
  // WindowUp was done before, yet it is hinted again, so a done step can reopen.
  EXPECT(player.Hinted() == "WindowUp");
  player.WinsByHints();
}

PLAY(75, TheBallIsStillInTimeAfterTheAxe) {
  player.FollowHintsThrough("GetLightBall");
  player.Tap("windowLeft");
  player.Tap("axe");
  player.Use(75002, "bar");
  player.Use(75001, "hollow");
  player.Wins();
}

PLAY(75, ThePillarMovesOnceTheFoxHasGone) {
  player.Tap("fox");
  player.Swipe("pillar", Way::Left);
  player.Tap("bird");
  player.WaitUntilAt("fox", "foxPos");
  player.Swipe("pillar", Way::Right);
  player.Wait(1);
  // Pushed back to the right, the pillar puts the bone out of reach.
  EXPECT(!player.CanTouch("bone"));
  player.Swipe("pillar", Way::Left);
  player.Tap("bone");
  player.Tap("bird");  // the fox comes again
  player.Wait(1);
  EXPECT(!player.Shows("pillarArrow"));
}
