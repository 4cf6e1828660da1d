/*
 * Plays level 50 with the light, the cloth and the items out of turn. It asks the running hints
 * directly whether they have help to offer, because they must fall silent both when the level is
 * lost and when a step has to wait.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int apple = 50001, clockItem = 50002;

PLAY(50, LostByAnEarlyLight) {
  player.Swipe("light", Way::Left);
  // Checked before the loss has played out: the hints must give up at once.
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(50, TheFleeingOfficerGivesNoChase) {
  player.FollowHintsThrough("ClickControlBtn");
  player.Wait(7);
  player.Swipe("light", Way::Left);
  player.Wait(1.2f);
  player.Swipe("cloth", Way::Down);
  player.Loses();
}

PLAY(50, AfterAnEarlyClothHeComesToLookAtHisWork) {
  player.FollowHintsThrough("ClickControlBtn");
  player.Swipe("cloth", Way::Down);
  WAIT_UNTIL(player.Kills() == 3);
  EXPECT(!Running::Hints().Help());  // the light would miss him
  player.WaitUntilAt("officer", "shootingPlace");
  player.WinsByHints();
}

PLAY(50, TheCameraGoesRound) {
  player.Swipe("pullRod", Way::Left);
  // Going left to screen 3 and then right to screen 1 shows that the round closes.
  WAIT_UNTIL(player.ClipOf("screen") == "3");
  player.Swipe("pullRod", Way::Right);
  WAIT_UNTIL(player.ClipOf("screen") == "1");
}

PLAY(50, AFullSlotGivesWayOnlyToAHint) {
  player.Tap("clock");
  player.Use(clockItem, "ItemPos_5");
  player.Tap("apple");
  player.Use(apple, "ItemPos_5");
  EXPECT(player.Has(apple) && !player.IsDone("UseApple"));
  player.FollowHintsThrough("UseApple");
  // The hint may clear the slot, but the clock it held has to come back to hand.
  WAIT_UNTIL(player.Has(clockItem));
  player.Tap("apple");
  player.WinsByHints();
}
