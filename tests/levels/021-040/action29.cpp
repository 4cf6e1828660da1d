/*
 * Plays level 29, where the turn of the clock brings the train and the machine draws the
 * businessman. The cases shift these two against each other, or take steps too early, and check
 * who dies or whether the hints still lead to the win.
 */
#include "tests/levels/play.h"

PLAY(29, LostByAnEarlyTrain) {
  player.FollowHintsThrough("UsePointer");
  player.Circle("clock", -360);
  player.Wait(1.5f);
  player.Tap("machine");  // the drink does not call him back from his flight
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(29, LostWhenTheTrainComesBeforeTheHelpers) {
  player.FollowHintsThrough("ClickGarbage");
  player.Circle("clock", -330);
  player.Tap("machine");
  // The turns of -330 and -30 add up to the full -360, so the last one sets the moment of the
  // train. Here it comes 1.7 s after the drink; the case with 3.45 s has one kill as well as the
  // loss.
  player.Wait(1.7f);
  player.Circle("clock", -30);
  player.Loses();
  EXPECT(player.IsDead("businessman"));
}

PLAY(29, APeelThatFallsLateTripsHimOnTheWayBack) {
  player.Tap("machine");
  player.WaitUntilAt("businessman", "beforeBin");
  player.Tap("bin");
  WAIT_UNTIL(player.ClipOf("businessman") == "slip2");
  player.WinsByHints();
}

PLAY(29, StepsThatCameTooEarlyKeepTheirHints) {
  player.Tap("minuteHand");
  EXPECT(!player.IsDone("GetPointer"));
  player.Tap("machine");
  player.WaitUntilAt("businessman", "beforeMachine");
  player.WaitUntilAt("businessman", "waitingPlace");
  player.WinsByHints();
}

PLAY(29, TheHintsLeadBackFromAWrongHour) {
  player.FollowHintsThrough("UsePointer");
  player.Circle("clock", 500);
  EXPECT(!player.IsDone("AdjustClock"));
  player.WinsByHints();
}

PLAY(29, NobodyJumpsInFrontOfTheLeavingTrain) {
  player.FollowHintsThrough("ClickGarbage");
  player.Circle("clock", -330);
  player.Tap("machine");
  player.Wait(3.45f);
  player.Circle("clock", -30);
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(29, TheLooseArrowPointsAtTheFinger) {
  player.Drag("wayOut", {"wayOut", {0, -150}});
  // The finger ends 150 below the sign, so the tip must lie 70 below it, give or take 5.
  EXPECT((player.PlaceOf("tip") - player.PlaceOf("wayOut") - Vec2{0, -70}).Length() < 5);
}

PLAY(29, WhatFallsStaysInReach) {
  player.Tap("firebox");
  player.Wait(3);
  player.FollowHintsThrough("UsePliers");
  player.Wait(4);
  EXPECT(player.PlaceOf("minuteHand").y > 130);
  player.WinsByHints();
}
