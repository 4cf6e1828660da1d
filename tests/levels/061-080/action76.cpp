/*
 * Plays level 76, where shooting the rope and cracking the safe bring on a thief and a falling
 * plane, and the preparations made before decide the ending. The helpers hold the shared moves:
 * OpenTheDial must come before Dial, because the dial counts only while its door is open, and
 * CrackTheSafe does both. Scenarios vary the wrench, the camera and the rope around these calls,
 * and several time their last act by the exhaust or the thief's clip.
 */
#include "tests/levels/play.h"

namespace {
void Dial(LevelPlayer& player, std::initializer_list<const char*> numbers) {
  for (const char* number : numbers) {
    // The number's place is looked up anew for each turn, since the numbers move with the dial.
    player.Circle("dial", player.PlaceOf(number), "mark");
    player.Wait(0.5f);
  }
}

void OpenTheDial(LevelPlayer& player) {
  player.Tap("safeDoor");
  player.Wait(0.6f);
}

void CrackTheSafe(LevelPlayer& player) {
  OpenTheDial(player);
  Dial(player, {"number10", "number3", "number7"});
}

void ShootTheRope(LevelPlayer& player) {
  player.Tap("backpack");
  player.Tap("hook");
  player.Use(76001, "muzzle");
  player.Tap("muzzle");
}
}  // namespace

PLAY(76, LostWithASoundPlane) {
  player.FollowHintsThrough("GetWrench");
  ShootTheRope(player);
  CrackTheSafe(player);
  player.WaitFor("exhaust");
  player.Use(76002, "nail");
  EXPECT(!player.IsDone("UseWrench"));
  player.Loses();
}

PLAY(76, LostWithTheGuardsIndoors) {
  player.FollowHintsThrough("UseWrench");
  ShootTheRope(player);
  CrackTheSafe(player);
  WAIT_UNTIL(player.IsDead("thief"));
  player.Tap("camera", 2);
  player.Loses();
}

PLAY(76, TheThiefWaitsForTheRope) {
  player.Tap("phone");
  player.Tap("muzzle");
  EXPECT(!player.IsDone("ClickHookSpawn"));
  CrackTheSafe(player);
  WAIT_UNTIL(player.ClipOf("thief") == "lookup");
  player.FollowHintsThrough("SlideCamera");
  WAIT_UNTIL(player.ClipOf("tv") == "idle_4");
  player.Swipe("camera", Way::Up);
  player.WinsByHints();
}

PLAY(76, ARepeatedNumberSpendsATry) {
  OpenTheDial(player);
  Dial(player, {"number3"});
  // Holding without turning enters number3 a second time, which lights lamp2.
  player.Hold("dial", 0.2f);
  EXPECT(player.Shows("lamp2"));
  Dial(player, {"number7"});
  // The third number ends the wrong try: lamp1 goes out and the dial brings number0 back to the
  // middle.
  EXPECT(!player.Shows("lamp1") && std::abs(player.PlaceOf("number0").x) < 1);
  Dial(player, {"number10"});
  EXPECT(!player.IsDone("ScrollPwdDoor"));
}

PLAY(76, TheDialCountsOnlyWhileItsDoorIsOpen) {
  player.Tap("safeDoor");
  // This tap comes before the door has opened, so it must light no lamp.
  player.Tap({"dial", {0, 100}});
  player.Wait(0.6f);
  EXPECT(!player.Shows("lamp1"));
  Dial(player, {"number3", "number7"});
  player.Circle("dial", player.PlaceOf("number10"), "mark");
  player.Tap({"dial", {0, 100}});
  player.WinsByHints();
}

PLAY(76, HintsGoOnFromAnyNumber) {
  player.FollowHintsThrough("ClickHookSpawn");
  OpenTheDial(player);
  Dial(player, {"number7"});
  player.WinsByHints();
}

PLAY(76, NoHintSendsTheGuardsOutUnderAFallingPlane) {
  player.FollowHintsThrough("UseWrench");
  ShootTheRope(player);
  CrackTheSafe(player);
  player.WaitFor("exhaust");
  player.Wait(4);
  player.LosesBeyondHelp();
}

PLAY(76, ThePlaneStrikesGuardsOnTheirLastStep) {
  player.FollowHintsThrough("UseWrench");
  ShootTheRope(player);
  player.Swipe("camera", Way::Up);
  player.Wait(1);
  CrackTheSafe(player);
  player.WaitFor("exhaust");
  // The wait is tuned: the guards must already be nearly out when the plane comes down, or the run
  // is not won.
  player.Wait(6.1f);
  player.Swipe("camera", Way::Up);
  player.Wins();
}

PLAY(76, LostWithTheWrenchInItsDrawer) {
  ShootTheRope(player);
  CrackTheSafe(player);
  WAIT_UNTIL(player.ClipOf("thief") == "slide");
  player.LosesBeyondHelp();
}

PLAY(76, AWrenchAtHandStillWinsWhileTheThiefSlides) {
  player.FollowHintsThrough("GetWrench");
  ShootTheRope(player);
  CrackTheSafe(player);
  WAIT_UNTIL(player.ClipOf("thief") == "slide");
  player.WinsByHints();
}
