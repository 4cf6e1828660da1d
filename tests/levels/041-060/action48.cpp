/*
 * Cuts the rope of level 48 after none, one, two and three of the hinted switches, and checks who
 * alone dies at each stage. The last run sets switches wrong before and after the Light step and
 * leaves the hints to mend them.
 */
#include "tests/levels/play.h"

namespace {
/// Cuts the rope over a course that is not ready, and sees who is struck.
void LosesWithOnly(LevelPlayer& player, const char* struck) {
  player.Tap("rope");
  player.LosesBeyondHelp();
  // The count of one beside the named death is what proves that nobody else was struck.
  EXPECT(player.IsDead(struck) && player.Kills() == 1);
}
}  // namespace

PLAY(48, LostAtTheTopSwitch) { LosesWithOnly(player, "explorer"); }

PLAY(48, LostAtTheMiddleSwitch) {
  player.FollowHintsThrough("SwichTop");
  LosesWithOnly(player, "explorer");
}

PLAY(48, LostAtTheLeftSwitch) {
  player.FollowHintsThrough("SwichMid");
  LosesWithOnly(player, "businessman");
}

PLAY(48, LostAtTheGate) {
  player.FollowHintsThrough("SwichLeft");
  LosesWithOnly(player, "explorer");
}

PLAY(48, HintsMendSwitchesThatAreSetWrong) {
  player.Swipe("switchMid", Way::Left);
  EXPECT(!player.IsDone("SwichMid"));
  player.FollowHintsThrough("Light");
  player.Swipe("switchTop", Way::Right);
  player.Swipe("switchMid", Way::Left);
  player.Swipe("switchLeft", Way::Right);
  player.WinsByHints();
}
