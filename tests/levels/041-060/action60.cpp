/*
 * Plays level 60, where the lucky seat brings the fan down and the ball can go to him or to the
 * pro. DrawTheLuckySeat replaces the hints for that part, so that runs can vary whether the ball
 * is pumped up, whether the trampoline is ready and who gets the ball first.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
// Each wheel is turned two places, with a pause so that the turns count singly. It returns only
// when the fan has had half a second at his place, because callers aim at him next.
void DrawTheLuckySeat(LevelPlayer& player) {
  player.Swipe("switch", Way::Down);
  player.Wait(1);
  for (int turn = 0; turn < 2; ++turn) {
    player.Swipe("letterWheel", Way::Down);
    player.Swipe("digitWheel", Way::Up);
    player.Wait(0.7f);
  }
  player.WaitUntilAt("fan", "fanPlace");
  player.Wait(0.5f);
}
}  // namespace

PLAY(60, LostWhenTheFanDunksFirst) {
  player.FollowHintsThrough("GetBall");
  DrawTheLuckySeat(player);
  player.Use(60003, "fanNow");
  player.WaitFor("shot");
  EXPECT(!Running::Hints().Help());
  WAIT_UNTIL(player.Kills() > 0);
  // Looks at the moment of the first death; the second comes later and brings the count to two.
  EXPECT(player.IsDead("fan") && !player.IsDead("photographer"));  // the backboard reaches him first
  player.Loses();
  EXPECT(player.Kills() == 2 && !player.IsDead("pro"));
}

PLAY(60, PlainShotsAreHarmlessAndTheHintsGoOn) {
  player.FollowHintsThrough("UseInflator");
  DrawTheLuckySeat(player);
  player.Tap("flatBall");
  player.Use(60003, "proNow");
  player.Tap("proBall");
  player.Use(60003, "fanNow");
  player.WaitFor("fanBall");
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(60, AFlatBallAndADarkScreenDoNothing) {
  player.Tap("flatBall");
  EXPECT(!player.CanTouch("letterWheel"));
  player.Wait(1);
  // An unpumped ball must not be picked up, even a second after the tap.
  EXPECT(!player.Has(60003));
  player.WinsByHints();
}

PLAY(60, ABallThatLiesOnBothIsForTheNearer) {
  player.FollowHintsThrough("UseInflator");
  DrawTheLuckySeat(player);
  player.Tap("flatBall");
  player.Use(60003, "fanNow");
  // The ball is taken back from where the fan's shot left it and offered again as the same item.
  player.Tap("fanBall");
  player.Use(60003, "proNow");  // the fan still stands before him
  player.WaitFor("proBall");
}

PLAY(60, TheTrampolineHintWaitsForTheFan) {
  player.FollowHintsThrough("GetJumpBed");
  DrawTheLuckySeat(player);
  player.Tap("flatBall");
  player.Use(60003, "fanNow");
  player.WinsByHints();
}

PLAY(60, TheScreenTakesTapsOnItsSignAndItsArrows) {
  player.Tap("numClose", 2);
  player.Wait(1.5f);
  for (int turn = 0; turn < 2; ++turn) {
    // Tapping 160 below the letters and 160 above the digits stands for the swipes down and up in
    // DrawTheLuckySeat.
    player.Tap({"letterWheel", {0, -160}});
    player.Tap({"digitWheel", {0, 160}});
    player.Wait(0.7f);
  }
  player.WaitUntilAt("fan", "fanPlace");
}
