/*
 * Plays level 30 out of its hinted order: a code typed without having been shown, a brush used
 * dry, and a bowl lifted under a hint. The hints must neither demand steps that no longer matter
 * nor count ones that did nothing.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

PLAY(30, TheHammerWaitsForTheRightCode) {
  EXPECT(!player.CanTouch("hammer"));
  player.Tap("door");
  player.Wait(0.5f);
  for (const char* key : {"key7", "key5", "key2"}) player.Tap(key);
  player.Wait(1);
  EXPECT(player.Shows("pad") && !player.IsDone("Password1"));
  // After the wrong 7, 5, 2 the pad stays open, and 7, 2, 5 can follow at once.
  for (const char* key : {"key7", "key2", "key5"}) player.Tap(key);
  player.FollowHintsThrough("GetHummer");
  EXPECT(!player.Has(30001));  // no hint led to the code any more
  player.Use(30003, "wedge");
  EXPECT(!Running::Hints().Help());
  player.Wins();
}

PLAY(30, OnlyABrushWithPaintShowsTheCode) {
  player.Tap("brush");
  player.Use(30001, "canvas");
  player.Use(30001, "paint");
  player.Use(30002, "king");
  EXPECT(!player.IsDone("UseBlueBrush"));
  player.Rub(30002, "canvas");
  WAIT_UNTIL(player.IsDone("UseBlueBrush") && player.Has(30002));
  player.WinsByHints();
}

PLAY(30, TheBowlCanBeLiftedWhileAHintShows) {
  player.AskForHint();
  player.Tap("bowl");
  EXPECT(player.Shows("underBowl"));
  player.WinsByHints();
}
