/*
 * Plays level 97 through its button: holds of 0.8 and 4.2 seconds miss and one of 1.5 counts,
 * while a hint asked for first, or a valve tried dry, must leave the level winnable.
 */
#include "tests/levels/play.h"

PLAY(97, OnlyAPressOfOneToTwoSecondsStrikesOil) {
  for (const auto& [seconds, depth] : {std::pair{0.8f, "tooHigh"}, {4.2f, "deepest"}}) {
    player.Hold("button", seconds);
    EXPECT(player.Shows("miss") && !player.CanTouch("button") && !player.IsDone("PressBtn"));
    EXPECT(Distance(player.PlaceOf("miss"), player.PlaceOf(depth)) < 1);
  }
  player.Hold("button", 1.5f);
  EXPECT(player.IsDone("PressBtn"));
  player.WinsByHints();
}

PLAY(97, UnderItsHintNoPressIsTooLong) {
  player.AskForHint();
  // Without the hint 4.2 seconds is a miss; with it 4 must do.
  player.Hold("button", 4);
  EXPECT(player.IsDone("PressBtn"));
}

PLAY(97, ADryValveKeepsItsHint) {
  player.Tap("oilBox");
  player.Wait(1.5f);
  player.Tap("wrench");
  player.Use(97001, "fixing");
  player.Wait(3.5f);
  player.Tap("wheel");
  player.Use(97002, "seat");
  player.Tap(player.PlaceOf("seat"));
  EXPECT(!player.IsDone("ClickValve"));
  player.WinsByHints();
}
