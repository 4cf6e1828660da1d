/*
 * Tests level 106, where the blind, blower, fire box, nest and sign must come at the right
 * moments. The plays time themselves by the doll's clip or the boy's place, then tap the sign or
 * the nest early, late or in the usual order.
 */
#include "engine/animation/skeleton.h"
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

PLAY(106, LostWhileTheGuardKeepsHisPost) {
  player.Swipe("blind", Way::Up);
  player.Tap("blower");
  player.Use(106002, "blowerPlace");
  WAIT_UNTIL(player.ClipOf("doll") == "idle2");
  player.Tap("sign");
  player.Loses();
  // Four deaths are still a loss.
  EXPECT(player.Kills() == 4);
}

PLAY(106, TheLastHintWaitsForTheGuard) {
  player.Swipe("blind", Way::Up);
  player.WaitUntilAt("boy", "inDoll");
  player.Tap("blower");
  player.Use(106002, "blowerPlace");
  player.WinsByHints();
}

PLAY(106, WhatComesTooEarlyKeepsItsHint) {
  player.Hold("fireBox", 2);
  player.Tap("nest");
  player.Tap("bell");
  player.Tap("sign");
  player.Wait(2);
  for (const char* step : {"PressFireBox", "ClickNest", "ClickSign"}) EXPECT(!player.IsDone(step));
  player.WinsByHints();
}

PLAY(106, TheSignStrikesTheGuardOneStepShortOfHisPlace) {
  player.FollowHintsThrough("PressFireBox");
  player.Swipe("blind", Way::Up);
  player.Wait(4);
  player.Tap("blower");
  player.Use(106002, "blowerPlace");
  WAIT_UNTIL(player.ClipOf("doll") == "idle2");
  player.Tap("sign");
  player.Wait(0.3f);
  player.Tap("nest");
  player.Wins();
}

PLAY(106, AnEggInTheAirFallsOn) {
  player.Tap("nest");
  player.Wait(0.5f);
  player.Tap("nest");
  player.Wait(0.2f);
  // The waits add up to 0.7 seconds, so a clip that ran on is past 0.6; one begun again by the
  // second tap would be at about 0.2.
  EXPECT(Running::Level().node.Find("nest")->Get<Skeleton>()->Current()->time > 0.6f);
}

PLAY(106, AQuickTapOpensTheLooseFireBox) {
  player.FollowHintsThrough("UseWrench");
  player.Wait(3);
  // Once the wrench has been used, a tap does and no hold is needed.
  player.Tap("fireBox");
  EXPECT(player.IsDone("PressFireBox"));
}
