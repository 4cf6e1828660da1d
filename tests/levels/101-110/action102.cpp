/*
 * Tests level 102, where a boat, a lake scan and a shrine with four slots depend on each other.
 * CutHimLoose and DropHimOnTheWay set up the losses after the rope is cut, and ScanTheLake makes
 * the blip appear. The other plays change the order in which the crew, the slots and the boat's
 * control are used.
 */
#include "tests/levels/play.h"

namespace {
void CutHimLoose(LevelPlayer& player) {
  player.FollowHintsThrough("BoatHook");
  // The cut is timed by the angler's clip and not by a fixed wait, so the plays that build on it
  // start from the same moment.
  WAIT_UNTIL(player.ClipOf("angler") == "Hold_on");
  player.Use(102001, {"tackle", {0, -300}});
}

/// The boat has only just set off for the octopus when the rope parts.
void DropHimOnTheWay(LevelPlayer& player) {
  CutHimLoose(player);
  player.Wait(0.8f);
  player.Swipe("control", Way::Left);
}

void ScanTheLake(LevelPlayer& player) {
  player.Tap("radar");
  player.Wait(0.5f);
  player.Circle("sweep", 215);
  EXPECT(player.Shows("blip"));
}
}  // namespace

PLAY(102, LostByACutOnTheRight) {
  CutHimLoose(player);
  player.Loses();
  // With no swipe of the control after the cut, he must end on the far right, and alive.
  EXPECT(player.PlaceOf("diver").x > 700 && player.Kills() == 0);
}

PLAY(102, LostWhenHeMissesTheOctopus) {
  DropHimOnTheWay(player);
  player.Loses();
  EXPECT(player.ClipOf("diver") == "idle_water");
}

PLAY(102, LostTooWithTheCrewInTheWater) {
  player.Tap("hatchSwitch");
  ScanTheLake(player);
  player.WaitUntilAt("swimmer", "wait2");
  DropHimOnTheWay(player);
  player.Loses();
}

PLAY(102, TheCrewWaitsForTheHatch) {
  ScanTheLake(player);
  player.Wait(5);
  // The scan alone is not enough: with the hatch switch untouched, the sailor must still be up on
  // deck height after five seconds.
  EXPECT(player.PlaceOf("sailor").y > 400);
  player.WinsByHints();
}

PLAY(102, ScissorsAndBoulderKeepTheirHints) {
  player.Tap("scissors");
  player.Use(102001, "hook");
  player.Swipe("control", Way::Left);
  player.Wait(1);
  player.Swipe("boulder", Way::Right);
  EXPECT(player.Has(102001) && !player.IsDone("StoneBig"));
  player.WinsByHints();
}

PLAY(102, AHintPutsTheScrollAway) {
  player.FollowHintsThrough("GetRedscale");
  player.Wait(1.5f);
  player.Tap("scroll");
  player.Wait(1);
  EXPECT(player.Shows("chart"));
  player.WinsByHints();
}

PLAY(102, WhoJumpsLateSwimsStraightToTheEel) {
  player.FollowHintsThrough("RadarScan");
  player.Wait(2);
  player.Tap("shipDoor");
  player.Tap("fork");
  player.Use(102002, "forkSlot");
  player.Use(102003, "flowerSlot");
  player.Use(102004, "goldSlot");
  player.Tap("hatchSwitch");
  // The scale goes in right after the hatch switch, so the swimmer is awaited on the plank only
  // when all four slots are filled.
  player.Use(102005, "scaleSlot");
  player.WaitUntilAt("swimmer", "plank");
  player.Wins();
}

PLAY(102, TheJewelSendsTheCrewOverboard) {
  player.FollowHintsThrough("GetBlueFlower");
  player.Swipe("control", Way::Right);
  player.Wait(0.7f);
  player.Tap("shipDoor");
  player.Tap("fork");
  player.Use(102002, "forkSlot");
  player.Use(102003, "flowerSlot");
  player.Use(102004, "goldSlot");
  player.Use(102005, "scaleSlot");
  for (const char* hunter : {"sailor", "swimmer"}) player.WaitUntilAt(hunter, "plunge");
  player.Wins();
}

PLAY(102, TheFishWaitsWithTheHintedFlower) {
  player.FollowHintsThrough("GetGold");
  player.AskForHint();
  // Checked once a second and not just at the end, since a fish that swam off and came back would
  // pass a single check.
  for (int second = 0; second < 8; ++second) {
    player.Wait(1);
    EXPECT(player.Hinted() == "GetBlueFlower" && player.CanTouch("flower"));
  }
  player.WinsByHints();
}

PLAY(102, TheViewStaysWithTheOpenShrine) {
  player.FollowHintsThrough("GetFork");
  player.Use(102003, "flowerSlot");
  player.Use(102004, "goldSlot");
  player.Use(102005, "scaleSlot");
  player.Swipe("control", Way::Left);
  player.Wait(1);
  player.Use(102002, "forkSlot");
  // The check precedes the swipe, so the first round tests the view after the last piece and the
  // second tests it after a swipe to the left.
  for (int time = 0; time < 2; ++time) {
    player.Wait(1);
    EXPECT(player.PlaceOf("forkSlot").x < 200);
    player.Swipe("control", Way::Left);
  }
  player.Wins();
}
