/*
 * Plays level 34 and its twin, where turned panels make the bridge, the keypad frees the button
 * and the button sends the car. The cases vary which of these is done, and when the gun is tapped.
 */
#include "tests/levels/play.h"

namespace {
void Unlock(LevelPlayer& player) {
  player.Tap("keypad");
  player.Wait(0.5f);
  for (const char* key : {"key7", "key2", "key6"}) player.Tap(key);
  player.Wait(1.2f);
}

// Turns the panel first, since the car needs someone in it: without that the button does nothing.
void StartOverTheWholeBridge(LevelPlayer& player) {
  player.Tap("panelBl", 3);
  Unlock(player);
  player.Wait(3);
  player.Tap("button");
}
}  // namespace

PLAY(34, LostOverTheWholeBridge) {
  StartOverTheWholeBridge(player);
  player.LosesBeyondHelp();
}

PLAY(34, ALateShotDoesNotStopTheHunter) {
  StartOverTheWholeBridge(player);
  // By the time the hunter runs, a shot changes nothing. In the last case the gun is tapped 2.6 s
  // before the button, and that wins.
  WAIT_UNTIL(player.ClipOf("hunter") == "run2");
  player.Tap("gun");
  player.Loses();
}

PLAY(34, PanelsThatStandRightDoNotTurn) {
  for (const char* panel : {"panelTl", "panelTr", "panelBr"}) player.Tap(panel);
  player.WinsByHints();
}

PLAY(34, AnEmptyCarDoesNotStart) {
  Unlock(player);
  player.Tap("button");
  player.Wait(3);
  EXPECT(player.PlaceOf("car").x < 0 && !player.IsDone("ClickControlBtn"));
  player.WinsByHints();
}

PLAY(34, Twin, "Action/Action34") {
  player.Tap("panelBl", 3);
  player.Tap("panelTr", 3);
  player.Wait(2);
  EXPECT(player.PlaceOf("teenager").x < -300);
  player.WinsByHints();
}

PLAY(34, TheAnvilMayStrikeWhileTheCarIsOnItsWay) {
  player.Tap("panelBl", 3);
  Unlock(player);
  player.Wait(3);
  player.Tap("gun");
  player.Wait(2.6f);
  player.Tap("button");
  player.Wins();
}
