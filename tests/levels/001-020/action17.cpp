/*
 * Plays level 17, where cards are dragged to change places, the bell sends for a needle and the
 * needle is used on the patient. The monkey's clip shows what a needle did. The cases try the
 * other needles first, act before the jar has come, swap cards back and ring twice, and nearly all
 * must still end in a win.
 */
#include "tests/levels/play.h"

PLAY(17, TheOtherMedicinesWearOff) {
  player.Swipe("shutter", Way::Up);
  player.Tap("bell");
  player.Tap("cureNeedle");
  player.Drag("cureCard", "quietCard");
  player.Use(17002, "patient");
  WAIT_UNTIL(player.ClipOf("monkey") == "xxx_zhiyu");
  player.Tap("bell");
  player.Tap("quietNeedle");
  player.Use(17003, "patient");
  WAIT_UNTIL(player.ClipOf("monkey") == "xxx_shuizhao_2_xunhuan");
  // Both waits are needed: the first sees the needle take hold, and without it this one could pass
  // at once on the clip from before.
  WAIT_UNTIL(player.ClipOf("monkey") == "xxx_daiji");
  EXPECT(player.Kills() == 0 && !player.IsDone("Swich"));
  player.WinsByHints();
}

PLAY(17, HeFetchesNoSecondNeedleOfAKind) {
  player.Swipe("shutter", Way::Up);
  player.Tap("bell");
  player.Tap("cureNeedle");
  player.Tap("bell");
  player.Wait(7);
  EXPECT(!player.Shows("cureNeedle"));
  player.WinsByHints();
}

PLAY(17, NothingCountsBeforeTheJarHasCome) {
  EXPECT(!player.CanTouch("bell"));
  player.Swipe("lever", Way::Up);
  player.Drag("cureCard", "firstLabel");
  player.Drag("cureCard", player.PlaceOf("powerCard"));
  // Neither drag may count yet, whether it ends on a label or on the bare place of a card.
  EXPECT(!player.IsDone("Trolley") && !player.IsDone("cureChange"));
  player.WinsByHints();
}

PLAY(17, ACardLaidOnAJarChangesPlacesThere) {
  player.FollowHintsThrough("Trolley");
  player.Wait(1.4f);
  player.Drag("cureCard", {"firstLabel", {0, 160}});
  EXPECT(player.IsDone("cureChange"));
}

PLAY(17, TheHintFollowsCardsThatAreSwappedBack) {
  player.FollowHintsThrough("DragSwichMask");
  player.AskForHint();
  player.Drag("powerCard", "cureCard");
  // No new hint is asked for after the swap, so the one on show must change by itself.
  EXPECT(player.Hinted() == "cureChange");
  player.WinsByHints();
}

PLAY(17, TheApeFindsTheChemistOnAnErrand) {
  player.FollowHintsThrough("GetPower");
  player.Tap("bell");
  player.Use(17001, "patient");
  player.Wins();
  EXPECT(player.PlaceOf("monkey").x < 0);
}
