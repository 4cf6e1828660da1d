/*
 * Plays level 78, in which a burning board is dragged to a sack while a camper, called by the
 * radio, is on his way. LightTheBoard must run before DragTheBoard, since it puts the board into
 * the campfire. Whether the sack has its wine and where the camper stands when it burns decide the
 * ending, so several cases differ only in a wait or in the order of radio and board.
 */
#include "tests/levels/play.h"

namespace {
void LightTheBoard(LevelPlayer& player) {
  player.Tap("barrier");
  player.Wait(1.5f);
  EXPECT(std::abs(player.PlaceOf("barrier").y - 95) < 10);  // it lies on the road
  // The first tap only drops the barrier; this second one takes it up as item 78001.
  player.Tap("barrier");
  player.Use(78001, "campfire");
  player.Wait(1.1f);
}

// The drag starts 25 to the right of the campfire's own place and 8 below it, where the board is
// grabbed.
void DragTheBoard(LevelPlayer& player, const Spot& to) { player.Drag({"campfire", {25, -8}}, to); }

/// So long after the radio has called him.
void BurnTheSackWhileHeWalks(LevelPlayer& player, float seconds) {
  player.FollowHintsThrough("ClickCocoTree");
  LightTheBoard(player);
  player.Tap("radio");
  player.Wait(seconds);
  DragTheBoard(player, "sack");
}
}  // namespace

PLAY(78, LostWithADrySackWhateverTheRadioPlays) {
  LightTheBoard(player);
  DragTheBoard(player, "sack");
  player.Wait(1.2f);
  player.Tap("radio");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(78, LostWithTheCamperOnTheStairs) {
  BurnTheSackWhileHeWalks(player, 1.5f);
  WAIT_UNTIL(player.IsDead("cook"));
  player.WaitUntilAt("camper", "stairTop");
  player.Loses();
}

PLAY(78, LostFromTheBeach) {
  player.Tap("radio");
  player.WaitUntilAt("camper", "bySack");
  LightTheBoard(player);
  DragTheBoard(player, "sack");
  player.WaitUntilAt("camper", "beachExit");
  player.Loses();
}

PLAY(78, ABurningBoardThatMissesGoesBackIntoTheFire) {
  LightTheBoard(player);
  DragTheBoard(player, {0, 500});
  player.WinsByHints();
}

PLAY(78, TheSpiltWineBurnsFromWhereItIsLit) {
  player.FollowHintsThrough("UseBoard");
  player.WaitUntilAt("camper", "bySack");
  player.Wait(2);
  // From {25, -8} to {60, -8} the board moves only 35 sideways, which is not enough to light the
  // wine.
  DragTheBoard(player, {"campfire", {60, -8}});
  EXPECT(!player.IsDone("UseBoard2"));
  DragTheBoard(player, {-100, -620});
  player.Wins();
}

PLAY(78, CoconutsThatMissTheBottleKeepTheHint) {
  player.Tap({"palm", {-228, 960}}, 3);
  WAIT_UNTIL(player.ClipOf("parasol") == "open");
  player.Wait(1);
  player.Swipe("parasol", Way::Right);
  player.Tap({"palm", {-228, 960}});
  player.Wait(2);
  EXPECT(!player.IsDone("ClickCocoTree"));
  player.WinsByHints();
}

PLAY(78, ClosingThePadEndsItsErrorLight) {
  const auto light = [&](std::initializer_list<const char*> keys) {
    player.Wait(0.5f);
    for (const char* key : keys) player.Tap(key);
  };
  player.Tap("safe");
  light({"key1", "key2", "key3"});
  EXPECT(!player.Shows("lit1") && player.ClipOf("errorLight") == "wrong");
  light({"key9"});
  // Keys stay dark while the error light is on; closing the pad and opening it again clears it.
  EXPECT(!player.Shows("lit9"));
  player.Tap("cross");
  player.Tap("safe");
  light({"key9", "key2", "key2", "key4"});
  EXPECT(player.IsDone("Input1") && player.ClipOf("errorLight") == "idle");
}

PLAY(78, ANutMayFallBeforeTheBottleStands) {
  player.FollowHintsThrough("GetWine");
  player.Swipe("parasol", Way::Right);
  player.Wait(1);
  player.Tap({"palm", {-228, 960}});
  player.Use(78002, "stand");
  WAIT_UNTIL(player.IsDone("ClickCocoTree"));
  player.WinsByHints();
}

PLAY(78, TheBoardWaitsForTheWine) {
  player.Tap("radio");
  LightTheBoard(player);
  player.FollowHintsThrough("SlideSan");
  player.Tap({"palm", {-228, 960}});
  DragTheBoard(player, "sack");
  EXPECT(!player.IsDone("UseBoard2"));
  player.WinsByHints();
}

PLAY(78, TheCamperStopsShortOfTheFire) {
  // With 3.1 s of walking he halts above y -450 and lives; the next case gives him 0.25 s more,
  // and he walks into the fire.
  BurnTheSackWhileHeWalks(player, 3.1f);
  WAIT_UNTIL(player.IsDead("cook"));
  EXPECT(player.PlaceOf("camper").y > -450);
  player.Loses();
}

PLAY(78, WhoHasWalkedIntoTheFireDies) {
  BurnTheSackWhileHeWalks(player, 3.35f);
  player.Wins();
}
