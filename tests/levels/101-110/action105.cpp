/*
 * Tests level 105, where two wheels are hung on numbered points and the tourists are moved by a
 * rod and a magnet. TakeBothWheels solves the box and takes both wheels, and the plays then choose
 * the points and the moment. Points 2 and 3 can drop something on the tourists, while 1 and 4 do
 * nothing.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
void TakeBothWheels(LevelPlayer& player) {
  player.Tap("box");
  player.Wait(0.5f);
  // Ten turns in all, 2 + 1 + 4 + 3, each followed by 0.4 seconds, so the box takes about 4
  // seconds of waiting.
  for (const auto& [wheel, way, times] : {std::tuple{"wheel1", Way::Up, 2},
                                          {"wheel2", Way::Down, 1},
                                          {"wheel3", Way::Up, 4},
                                          {"wheel4", Way::Down, 3}})
    for (int turn = 0; turn < times; ++turn) {
      player.Swipe(wheel, way);
      player.Wait(0.4f);
    }
  player.Tap("Wheel2Item");
  player.Tap("Wheel1Item");
}
}  // namespace

PLAY(105, LostWhileTheTouristsStandAside) {
  TakeBothWheels(player);
  player.Use(105003, "Point2");
  player.Use(105002, "Point3");
  player.Wait(0.1f);
  // No help is left a tenth of a second after the second wheel is hung, well before the loss
  // itself.
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(105, OtherPointsDropNothing) {
  TakeBothWheels(player);
  player.Use(105003, "Point1");
  player.Use(105002, "Point4");
  player.Wait(3);
  EXPECT(player.Kills() == 0);
  player.WinsByHints();
}

PLAY(105, TheLastHintWaitsForTheTourists) {
  TakeBothWheels(player);
  player.Use(105003, "Point3");
  player.WinsByHints();
}

PLAY(105, APullWithoutTheMagnetKeepsItsHint) {
  player.Swipe("rod", Way::Left);
  WAIT_UNTIL(player.CanTouch("rod"));
  EXPECT(!player.IsDone("SlidePullRod") && player.Shows("wish"));
  player.WinsByHints();
}

PLAY(105, TheMagnetCatchesASpinUnderWay) {
  player.Tap("magnet");
  // The rod is swiped before the magnet is on the turntable, so the magnet arrives during the
  // spin.
  player.Swipe("rod", Way::Down);
  player.Use(105001, "turntable");
  player.WaitUntilAt("tourist", "place2");
  player.WinsByHints();
}

PLAY(105, TheCuckooComesEveryTenSeconds) {
  player.Tap("cuckoo");
  EXPECT(player.ClipOf("cuckoo") == "motion");
  player.Wait(10);
  player.Tap("cuckoo");
  EXPECT(player.ClipOf("cuckoo") == "click");
}

PLAY(105, HintsBringBackAWheelThatWasMovedAgain) {
  player.FollowHintsThrough("UseWheel1");
  player.Tap("Wheel1Item");
  player.Use(105002, "Point1");
  // Both wheels now hang where they drop nothing, so the hints must have them moved again.
  player.Use(105003, "Point4");
  player.WinsByHints();
}

PLAY(105, TheClockStrikesTouristsOneStepShortOfTheirPlaces) {
  TakeBothWheels(player);
  player.Use(105003, "Point3");
  player.Tap("magnet");
  player.Use(105001, "turntable");
  player.Swipe("rod", Way::Down);
  // Waits for the wish to go and not for the tourists to arrive, so the last wheel is hung while
  // they are still on their way.
  WAIT_UNTIL(!player.Shows("wish"));
  player.Use(105002, "Point2");
  player.Wins();
}
