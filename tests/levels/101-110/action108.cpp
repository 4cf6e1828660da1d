/*
 * Tests level 108, where five coloured bars tapped in the right order bring a car, and spikes, a
 * barrier or a blast decide its fate. TapBars taps the bars in the given order, and BlowUpTheCar
 * runs the whole chain from the ruler to the hose. Two plays reach into the running level itself,
 * to ask whether help is left or to let the guard die.
 */
#include "levelkit/people/people.h"
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
void TapBars(LevelPlayer& player, std::initializer_list<const char*> bars) {
  for (const char* bar : bars) player.Tap({bar, {0, 0}});
}

/// The money first: the blast comes with the first drop.
void BlowUpTheCar(LevelPlayer& player) {
  player.Tap("ruler");
  player.Use(108003, "rulerRect");
  for (const char* thing : {"money", "lighter", "cover", "hose"}) player.Tap(thing);
  player.Use(108004, "moneyRect");
  player.Wait(3.5f);
  EXPECT(player.Shows("yellowCar"));
  player.Use(108002, "hoseRect");
}
}  // namespace

PLAY(108, LostWithSpikesThatComeTooLate) {
  player.Tap("spikes");
  // Yellow and Red may change places: the car comes with this order as well as with Red before
  // Yellow.
  TapBars(player, {"Blue", "Green", "Yellow", "Red", "Purple"});
  player.WaitUntilAt("car", "atBarrier");
  player.Tap("barrier");
  WAIT_UNTIL(player.PlaceOf("car").x < -350);
  // Once the car is past -350 the spikes are refused, and hints can no longer save the level.
  EXPECT(!Running::Hints().Help());
  player.Use(108001, "spikesRect");
  EXPECT(player.Has(108001));
  player.Loses();
}

PLAY(108, LostByAnEarlyBlast) {
  TapBars(player, {"Blue", "Green", "Red", "Yellow", "Purple"});
  BlowUpTheCar(player);
  player.LosesBeyondHelp();
}

PLAY(108, LostWhenOnlyTheGuardDies) {
  TapBars(player, {"Blue", "Green", "Red", "Yellow", "Purple"});
  // Kills the guard directly, so that the blast finds him already dead.
  Running::Level().node.Find("guard")->Get<People>()->Die();
  BlowUpTheCar(player);
  player.Loses();
}

PLAY(108, ABarTakesAlongThoseThatLieOverIt) {
  TapBars(player, {"Red", "Blue", "Green", "Yellow", "Red"});
  player.Wait(2);
  EXPECT(player.ClipOf("Blue") == "fall");
  EXPECT(player.ClipOf("Red") == "up" && player.ClipOf("Green") == "action2" &&
         player.ClipOf("Yellow") == "up");
  // The second tap on Red took Red, Green and Yellow up while Blue stayed. Green, Red, Yellow and
  // Purple after it complete the right order.
  TapBars(player, {"Green", "Red", "Yellow", "Purple"});
  EXPECT(player.IsDone("ClickBar"));
}

PLAY(108, HintsGoOnFromRightBarsAndClearWrongOnes) {
  player.FollowHintsThrough("UseSpine");
  TapBars(player, {"Blue", "Green", "Purple", "Red", "Yellow"});
  player.AskForHint();
  EXPECT(player.Hinted() == "Blue" && player.ClipOf("Purple") == "idle0");
  TapBars(player, {"Red", "Blue"});
  // Red came before its turn and went back to idle_0, while Blue counted, so the hint moves on to
  // Green.
  EXPECT(player.Hinted() == "Green" && player.ClipOf("Red") == "idle_0");
  player.WinsByHints();
}

PLAY(108, ToolsThatComeTooEarlyGoBack) {
  player.Tap({"ruler", {0, 0}});
  player.Tap("hose");
  player.Use(108002, "hoseRect");
  EXPECT(!player.IsDone("GetRuler") && !player.IsDone("UsePipe") && player.Has(108002));
}
