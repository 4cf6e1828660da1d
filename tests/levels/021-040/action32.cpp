/*
 * Plays level 32 in two layouts: with the frayed rope the alarm alone wins, while the twin needs
 * the pliers first.
 */
#include "tests/levels/play.h"

namespace {
void SoundTheAlarm(LevelPlayer& player) {
  player.Circle("dial", 200);
  player.Wait(1);
  player.Tap("alarm");
}
}  // namespace

PLAY(32, TheFrayedRopeNeedsNoPliers) {
  player.Tap("bone");
  player.Tap("photo");
  // A turn of 90 does not open the safe; the helper's further 200 does.
  player.Circle("dial", 90);
  EXPECT(!player.IsDone("ScrollSafeBox"));
  SoundTheAlarm(player);
  player.Wins();
}

PLAY(32, TheFrayedRopeIsNotHinted) {
  player.AskForHint();
  EXPECT(player.Hinted() == "ScrollSafeBox");
}

PLAY(32, Twin, "Action/Action32_TestB") { player.WinsByHints(); }

PLAY(32, TwinLostWithAWholeRope, "Action/Action32_TestB") {
  player.Tap("pliers");
  SoundTheAlarm(player);
  // Once the alarm has sounded, the pliers no longer count.
  player.Use(32001, "ropeRect");
  EXPECT(!player.IsDone("UsePliers"));
  player.Loses();
  EXPECT(player.Kills() == 0);
}
