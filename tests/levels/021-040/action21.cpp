/*
 * Plays level 21, where a lever puts power on a net and three buttons open the cells. The
 * prisoners may reach the net before or after the power is on, and both must win. The twin scene
 * turns this round: there the same moves as in the second case lose.
 */
#include "tests/levels/play.h"

namespace {
void OpenTheCells(LevelPlayer& player) {
  for (const char* button : {"button3", "button1", "button2"}) player.Tap(button);
}
}  // namespace

PLAY(21, TheyWaitAtANetWithoutPower) {
  player.Swipe("lever", Way::Left);
  player.Wait(0.7f);
  // The lever goes left and back right, so the net is dead by the time the cells open.
  player.Swipe("lever", Way::Right);
  OpenTheCells(player);
  player.Wait(7);
  // Two have died, yet the rest must stand waiting so that the lever can still finish them.
  EXPECT(player.Kills() == 2 && player.ClipOf("runner2") == "open" && player.ClipOf("mate2") == "idle");
  player.Swipe("lever", Way::Left);
  player.Wins();
}

PLAY(21, TheyRunIntoANetWithPower) {
  player.Swipe("lever", Way::Left);
  OpenTheCells(player);
  player.Wins();
}

PLAY(21, TheHintsLeaveThePowerOn) {
  player.Swipe("lever", Way::Left);
  player.Tap("button1");
  player.Tap("button2");
  player.AskForHint();
  // Two of the three cells are open, so the hint must name the third and not the lever.
  EXPECT(player.Hinted() == "Swich3");
  player.WinsByHints();
}

PLAY(21, LuredGuardsAreStruckAllTheSame) {
  player.Tap("bin");
  player.Tap("sign");
  player.Wait(1);
  player.Tap("cheese");
  player.Tap("crowbar");
  player.Use(21001, "plate");
  player.Use(21002, "shade");
  player.WaitUntilAt("guard2", "atStool");
  player.WaitUntilAt("guard3", "underLamp");
  // The three waits make sure that the lures have worked before the hints go on with guards out of
  // place.
  player.WaitUntilAt("mouse", "inTheWall");
  player.WinsByHints();
}

PLAY(21, TwinHintsSwitchThePowerOffFirst, "Action/Action21_TestB") {
  player.Swipe("lever", Way::Left);
  player.WinsByHints();
}

PLAY(21, TwinLostThroughTheDoors, "Action/Action21_TestB") {
  player.Swipe("lever", Way::Left);
  OpenTheCells(player);
  player.Loses();
}
