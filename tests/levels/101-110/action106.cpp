#include "tests/levels/play.h"

PLAY(106, LostWhileTheGuardKeepsHisPost) {
  player.Swipe("blind", Way::Up);
  player.Tap("blower");
  player.Use(106002, "blowerPlace");
  WAIT_UNTIL(player.ClipOf("doll") == "idle2");
  player.Tap("sign");
  player.Loses();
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
