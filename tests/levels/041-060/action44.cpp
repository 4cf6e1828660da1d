/*
 * Plays level 44, where the control button hoists the load and a cut rope drops it: the right rope
 * into the lamp, which wins, the left one into the mirror, which loses. The cases cut at several
 * links and moments, and check that gestures elsewhere cut nothing.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
void HoistAndCut(LevelPlayer& player, const std::string& rope, int link) {
  player.FollowHintsThrough("ClickControlBtn");
  player.Wait(0.5f);
  // Links are named after their rope and number, so "Line_Right" and 13 cut "Line_Right_13".
  player.Cut(rope + "_" + std::to_string(link));
}

void IntoTheLamp(LevelPlayer& player, int link) {
  HoistAndCut(player, "Line_Right", link);
  player.Wins();
}

void IntoTheMirror(LevelPlayer& player, int link) {
  HoistAndCut(player, "Line_Left", link);
  player.Loses();
  EXPECT(player.IsDead("dancer") && player.Kills() == 1);
}
}  // namespace

// The same outcome is checked at 13, the first link that takes a cut, and at two farther along.
PLAY(44, RightLink13) { IntoTheLamp(player, 13); }
PLAY(44, RightLink25) { IntoTheLamp(player, 25); }
PLAY(44, RightLink36) { IntoTheLamp(player, 36); }
PLAY(44, LeftLink13) { IntoTheMirror(player, 13); }
PLAY(44, LeftLink25) { IntoTheMirror(player, 25); }
PLAY(44, LeftLink36) { IntoTheMirror(player, 36); }

PLAY(44, AnEarlyCutScaresBothOff) {
  player.Cut("Line_Left", 0.7f);
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(44, SheFallsOffTheLowCloud) {
  player.FollowHintsThrough("UseCameraItem");
  player.Wait(3);
  player.Cut("Line_Right", 0.7f);
  player.Loses();
  EXPECT(player.IsDead("dancer") && player.Kills() == 1);
}

PLAY(44, WhatComesTooEarlyKeepsItsHint) {
  player.Swipe("rightCloth", Way::Right);
  player.Swipe("rightCloth", Way::Right);
  player.Tap("controlBtn");
  player.Wait(1);
  player.FollowHintsThrough("UseCameraItem");
  player.Wait(0.8f);
  // The button was tapped before its time, so the cut comes without a hoist and neither step may
  // count.
  player.Cut("Line_Right", 0.7f);
  EXPECT(!player.IsDone("ClickControlBtn") && !player.IsDone("CutLine"));
  player.WinsByHints();
}

PLAY(44, TheAnchorTakesNoCut) {
  player.FollowHintsThrough("ClickControlBtn");
  player.Wait(0.5f);
  EXPECT(!player.CanTouch("Line_Right_12") && player.CanTouch("Line_Right_13"));
}

PLAY(44, PullingAtAClothOrAtSomebodyCutsNoRope) {
  player.Swipe("leftCloth", Way::Right);
  player.Swipe("rightCloth", Way::Left);
  // These drags run a long way down the picture, so they could pass over a rope, but they start on
  // a person.
  for (const char* person : {"dancer", "photographer"}) player.Drag(person, {0, -380});
  EXPECT(!player.IsDone("CutLine"));
  player.WinsByHints();
}
