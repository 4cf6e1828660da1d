/*
 * Tests level 95, where a flood must catch three musicians who have been drawn to the right places
 * by a bell and a radio. Flood takes the gate and sets it in the right slot, which starts the
 * water at once. The tests leave out one lure, flood early, put the gate back, or play the string
 * tune wrongly first.
 */
#include "tests/levels/play.h"

namespace {
void Flood(LevelPlayer& player) {
  player.Tap("gate");
  player.Use(95003, "rightSlot");
}
}  // namespace

PLAY(95, LostWithNobodyOnTheDrains) {
  player.Tap("bell");
  player.WaitUntilAt("guitarist", "underBell");
  Flood(player);
  player.Loses();
  // The bell lured the guitarist alone, so the other two survive.
  EXPECT(!player.IsDead("singer") && !player.IsDead("drummer"));
}

PLAY(95, LostWithoutTheBell) {
  player.FollowHintsThrough("UseRadio");
  player.WaitUntilAt("drummer", "drain2");
  Flood(player);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(95, TheGateCanGoBackAndBeTakenAgain) {
  player.Tap("gate");
  player.Use(95003, "leftSlot");
  // The left slot takes the gate back without counting as its use, and it can be taken again
  // later.
  EXPECT(!player.Has(95003) && !player.IsDone("UseWaterDoor") && player.ClipOf("pipe") == "3_suohui");
  player.WinsByHints();
}

PLAY(95, ANoteCountsOnceAndAWrongTuneIsForgotten) {
  player.Tap("frame");
  player.Wait(0.6f);
  for (const Way way : {Way::Up, Way::Down, Way::Down, Way::Down}) {
    player.Swipe("photos", way);
    player.Wait(0.6f);
  }
  // After one Up and three Downs the album is back at its starting height, so the extra Downs do
  // not push it beyond the end.
  EXPECT(std::abs(player.PlaceOf("album").y) < 1);
  player.Tap("photoPanel/cross");
  player.Tap("chime");
  player.Wait(0.6f);
  for (const char* string : {"string7", "string1", "string6", "string3"}) player.Tap(string);
  player.Wait(0.6f);
  EXPECT(!player.IsDone("Input1"));
  // The tune is 3, 6, 3, 1, 7, and the four wrong notes before it must not spoil it.
  for (const char* string : {"string3", "string6", "string3", "string1", "string7"}) player.Tap(string);
  player.WaitFor("tape");
  EXPECT(!player.CanTouch("frame") && !player.CanTouch("chime") && !player.CanTouch("radio"));
}

PLAY(95, TheJetsThrowUpWhoIsOneStepShort) {
  player.FollowHintsThrough("GetRadio");
  player.Tap("bell");
  player.Wait(5);
  player.Use(95002, "loudspeaker");
  player.Tap("gate");
  // This wait and the one after the bell time the flood so that someone is still a step away from
  // his place, which must be enough.
  player.Wait(1.5f);
  player.Use(95003, "rightSlot");
  player.Wins();
}

PLAY(95, ThePhotosDoNotHideTheFlood) {
  player.Tap("gate");
  player.Tap("frame");
  player.Wait(0.5f);
  player.Use(95003, "rightSlot");
  player.Wait(0.5f);
  // The flood closes the open panel within half a second and keeps the frame from being tapped
  // again.
  EXPECT(!player.Shows("photoPanel") && !player.CanTouch("frame"));
  player.Loses();
}
