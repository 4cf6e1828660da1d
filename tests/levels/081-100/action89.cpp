/*
 * Tests level 89, where two dogs move along a route and stop at each obstacle until it is cleared.
 * The first test clears the route by hand in order, and the others try the plug, the clue panels
 * and the hints.
 */
#include "tests/levels/play.h"

PLAY(89, TheDogsWaitAtEachThingInTheirWay) {
  player.Tap("board");
  player.WaitUntilAt("dog2", "laundry2");
  player.Tap("alleyGate");
  player.Wait(0.5f);
  // Each pair is a wheel and its signed turns: above zero swipes up, below zero swipes down. Wheel
  // 5 with -3 is therefore swiped down three times.
  for (const auto& [wheel, turns] : {std::pair{1, 2}, {2, -2}, {3, 3}, {4, 1}, {5, -3}, {6, 4}})
    for (int turn = 0; turn < std::abs(turns); ++turn) {
      player.Swipe("wheel" + std::to_string(wheel), turns > 0 ? Way::Up : Way::Down);
      player.Wait(0.4f);
    }
  player.WaitUntilAt("dog2", "landing2");
  EXPECT(player.IsDone("Power") && player.IsDone("MarryChange"));  // no hints for the clues of an open lock
  player.Tap("washerR");
  player.Tap("key");
  player.Use(89002, "padlock");
  player.WaitUntilAt("dog1", "roof1");
  player.Wait(2);
  EXPECT(player.Kills() == 0);
  player.Swipe("sofa", Way::Right);
  EXPECT(!player.CanTouch("sofa"));
  player.Tap("hammer");
  player.Use(89001, "flagRect");
  player.Wins();
}

PLAY(89, APlugThatMissesFalls) {
  // The place is read anew at each call, so the lambda can serve as a polled condition.
  const auto liesOnTheFloor = [&] { return player.PlaceOf("plug").y < -590; };
  player.Drag("plug", {310, -420});
  WAIT_UNTIL(liesOnTheFloor());
  player.AskForHint();
  // Even a drag to the socket drops the plug at this point; following the hints through Power is
  // what connects it.
  player.Drag("plug", "socket");
  WAIT_UNTIL(liesOnTheFloor());
  EXPECT(!player.Shows("displayL"));
  player.FollowHintsThrough("Power");
  EXPECT(player.Shows("displayL") && !player.CanTouch("plug"));
}

PLAY(89, CluesOpenAndClose) {
  for (const auto& [thing, panel] :
       {std::pair{"note1", "message1"}, {"note2", "message2"}, {"photo", "marry"}}) {
    player.Tap(thing);
    player.Wait(1);
    EXPECT(player.Shows(panel));
    // A tap on empty space low on the screen closes whichever panel is open.
    player.Tap({0, -600});
    player.Wait(1);
    EXPECT(!player.Shows(panel));
  }
  player.Tap("washerL");
  player.WaitFor("bone");
}

PLAY(89, AHintForAWheelFollowsThePanelThatOpens) {
  player.FollowHintsThrough("MarryChange");
  player.Tap({0, -600});
  // Pressing and releasing without a move acts on the gate just before the hint is asked for.
  player.Down("alleyGate");
  player.Up();
  player.AskForHint();
  player.WinsByHints();
}
