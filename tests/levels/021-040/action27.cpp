/*
 * Plays level 27, where a downward swipe of the switch strikes. Most cases turn on when the strike
 * comes, the others on the piano tune and on things that hide something.
 */
#include "tests/levels/play.h"

namespace {
void StrikeWithoutTheKnife(LevelPlayer& player) {
  player.FollowHintsThrough("GetKnife");
  player.Wait(4.6f);
  player.Swipe("switch", Way::Down);
}
}  // namespace

PLAY(27, LostWithoutTheKnife) {
  player.FollowHintsThrough("UseRedGem");
  player.Wait(4.6f);
  player.Swipe("switch", Way::Down);
  player.LosesBeyondHelp();
}

PLAY(27, ASecondStrikeCatchesThoseWhoRun) {
  StrikeWithoutTheKnife(player);
  // At 1.6 s after the strike the knife is refused and stays in hand; at 1.9 s it is used, and the
  // second strike wins. At 3.4 s, in the next case, that strike catches nobody more.
  player.Wait(1.6f);
  player.Use(27001, "knightRect");  // who is still at the other end
  EXPECT(player.Has(27001));
  player.Wait(0.3f);
  player.Use(27001, "knightRect");
  player.Swipe("switch", Way::Down);
  player.Wins();
}

PLAY(27, ASecondStrikeMissesWhoIsOutOfThePicture) {
  StrikeWithoutTheKnife(player);
  player.Wait(3.4f);
  player.Use(27001, "knightRect");
  player.Swipe("switch", Way::Down);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(27, AWrongTuneStartsAnew) {
  player.Tap("piano");
  player.Wait(0.5f);
  for (const char* key : {"key5", "key2", "key1", "key7"}) player.Tap(key);
  EXPECT(!player.Shows("gem"));
  player.WinsByHints();
}

PLAY(27, TheTuneCountsAfterAStrayNote) {
  player.Tap("piano");
  player.Wait(0.5f);
  // The stray key1 comes before 5, 2, 7 and does no harm. In the case above it falls between 2 and
  // 7, and no gem shows.
  for (const char* key : {"key1", "key5", "key2", "key7"}) player.Tap(key);
  player.Tap("gem");
  player.WinsByHints();
}

PLAY(27, TheSwitchKeepsItsHintWhileTheGargoyleMoves) {
  player.FollowHintsThrough("UseRedGem");
  player.Wait(2);
  player.Swipe("switch", Way::Down);
  EXPECT(!player.IsDone("Swich"));
  player.WinsByHints();
}

PLAY(27, ShutterAndBoardHideSomething) {
  player.Swipe("shutter", Way::Right);
  player.Tap("board");
  player.Wait(1);
  EXPECT(player.CanTouch("bone") && player.CanTouch("piece"));
  player.WinsByHints();
}
