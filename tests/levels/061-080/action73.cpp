/*
 * Plays level 73, with its board pulled by a handle, its cap and its candies, and checks positions
 * as well as hints. One case goes past the player and reads the physics bodies of the running
 * level, to follow each candy while the board returns.
 */
#include "engine/physics/body.h"
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int candies = 73001;

PLAY(73, LostWithTheCapOpen) {
  player.FollowHintsThrough("UseMentos");
  player.Wait(2);
  player.Drag("handle", {"handle", {-180, 0}});
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(73, TheBoardComesBackFromAsFarAsItGoes) {
  player.Drag("handle", {"handle", {-300, 0}});
  player.Wait(3);
  player.WinsByHints();
}

PLAY(73, TheReturningBoardFlicksNoCandyOut) {
  player.FollowHintsThrough("ClickCap");
  player.Down("handle");
  player.MoveTo({"handle", {-220, 0}}, 0.1f);
  player.Wait(0.1f);
  player.Up();
  for (int look = 0; look < 30; ++look) {
    player.Wait(0.04f);
    for (const Ref<Body>& candy : Running::Level().node.Find("mouth")->GetAllBelow<Body>())
      EXPECT(std::abs(Running::Level().node.ToLocal(candy->node.Position()).x - 230) < 90);
  }
  player.Wins();
}

PLAY(73, WhatComesTooEarlyCostsNothing) {
  player.Tap("screen");
  EXPECT(player.ClipOf("screen") == "wrong");
  player.Tap("minus1", 6);
  player.Tap("candyBag");
  player.Use(candies, "mentosRect");
  EXPECT(player.Has(candies));
  const float home = player.PlaceOf("board").x;
  player.Drag("handle", {"handle", {-90, 0}});
  player.Wait(2);
  // Two seconds after a pull of 90 the board must be back within 5 units of where it started.
  EXPECT(std::abs(player.PlaceOf("board").x - home) < 5);
  player.FollowHintsThrough("UseMentos");
  player.Tap("cap");
  EXPECT(player.ClipOf("cap") == "open");
  player.WinsByHints();
}

PLAY(73, TheCluesCanBeRead) {
  player.Tap("tornPage");
  player.Wait(1);
  player.Tap({0, -650});
  player.Tap("book");
  player.Wait(1);
  // The last entry repeats page3 because a third swipe finds no further leaf and stays there.
  for (const char* page : {"page2", "page3", "page3"}) {
    player.Swipe("leaves", Way::Left);
    player.Wait(0.7f);
    EXPECT(player.Shows(page) && !player.Shows("page1"));
  }
  player.WinsByHints();
}

PLAY(73, ADoubleTapInTheMiddleOfTheOpenCapShutsIt) {
  player.FollowHintsThrough("SlideCap");
  player.Wait(3);
  player.Tap({"cap", {154, 10}}, 2);
  player.Wait(0.5f);
  EXPECT(player.IsDone("ClickCap") && player.ClipOf("cap") == "idle_2");
}
