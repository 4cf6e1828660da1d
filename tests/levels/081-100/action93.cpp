/*
 * Tests level 93, which joins a punching machine, a dial telephone and a film projector. Punch
 * takes the time the handle is held, and the machine must be loose and have its battery before a
 * full punch counts. The dial is turned by two helpers because a far hole needs more than half a
 * turn. The number 5, 2, 7, 3 recurs in the telephone tests, and dialling it unaided settles the
 * film steps as well.
 */
#include "tests/levels/play.h"

namespace {
constexpr float weak = 1.2f, middling = 1.55f, full = 1.8f;  // seconds for which the handle is held

void Punch(LevelPlayer& player, float seconds) {
  player.Down("handle");
  player.MoveTo({"handle", {140, 0}}, 0.1f);
  // The 0.1 second pull comes first, and half of it is taken off here. With 1.2 that is a wait of
  // 1.15, so the hold is 1.2 seconds from the middle of the pull and 1.25 from the press.
  player.Wait(seconds - 0.05f);
  player.Up();
  player.Wait(0.9f);
}

void CutChain(LevelPlayer& player) {
  player.Tap("jack");
  player.Tap("cutters");
  player.Use(93001, "machine");
  player.Wait(1);
}

void FitBattery(LevelPlayer& player) {
  player.Tap("hammer");
  // The battery cannot be touched until the hammer has been used on the fence.
  player.Use(93003, "fence");
  player.Tap("battery");
  player.Use(93004, "machine");
}

/// From the hole to a little behind the stop; a half turn at most.
void DialDigit(LevelPlayer& player, const char* hole) {
  player.Circle("dial", hole, "dialMark");
  player.Wait(0.6f);
}

/// More than half a turn, point by point.
void DialFarDigit(LevelPlayer& player, const char* hole) {
  player.Down(hole);
  // The points lie about 205 from the dial's middle and run from its left over the top to the
  // right, so the finger keeps turning the same way.
  for (const Vec2 at :
       {Vec2{-200, 60}, Vec2{-140, 150}, Vec2{0, 205}, Vec2{140, 150}, Vec2{200, 30}, Vec2{190, -80}})
    player.MoveTo({"dial", at}, 0.2f);
  player.MoveTo("dialMark", 0.2f);
  player.Up();
  player.Wait(1);
}
}  // namespace

PLAY(93, OnlyAFullPunchOfTheLooseMachineWithItsBatteryDropsIt) {
  Punch(player, weak);
  EXPECT(player.ClipOf("machine") == "3_q");
  EXPECT(!player.CanTouch("battery"));
  FitBattery(player);
  Punch(player, full);
  EXPECT(player.ClipOf("machine") == "5_z");
  CutChain(player);
  // The machine is loose and powered by now, so the middling strength is the one thing missing.
  Punch(player, middling);
  EXPECT(player.ClipOf("machine") == "10_jdlc_z" && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(93, TheDirectorComesLateAndRunsIntoTheGlove) {
  CutChain(player);
  FitBattery(player);
  Punch(player, full);
  player.Wait(3);
  // Two are dead and the director is still to come. The handle is out of reach, yet the hints must
  // be able to finish.
  EXPECT(player.Kills() == 2 && !player.IsDead("director") && !player.CanTouch("handle"));
  player.WinsByHints();
}

PLAY(93, TheHintsOutlastWrongDigits) {
  player.Tap("phone");
  player.Wait(0.5f);
  for (const char* hole : {"hole3", "hole2", "hole1", "hole3"}) DialDigit(player, hole);
  // Four digits were dialled, but 3, 2, 1, 3 is not the number, so the later step stays open.
  EXPECT(player.IsDone("PhoneNum1") && !player.IsDone("PhoneNum3"));
  player.FollowHintsThrough("PhoneNum5");
  player.FollowHint();
  player.WinsByHints();
}

PLAY(93, AFingerThatStaysAtTheStopDialsOnce) {
  player.Tap("phone");
  player.Wait(0.5f);
  DialFarDigit(player, "hole5");
  player.Down("hole2");
  player.MoveTo("dialMark", 0.5f);
  // If the resting finger dialled 2 a second time, the digits would no longer be 5, 2, 7, 3 and
  // the wait at the end would fail.
  player.Wait(2);
  player.Up();
  DialFarDigit(player, "hole7");
  DialDigit(player, "hole3");
  WAIT_UNTIL(player.IsDone("PhoneNum3"));
}

PLAY(93, AHolePressedWhileTheDialReturnsStartsFromRest) {
  player.Tap("phone");
  player.Wait(0.5f);
  const Vec2 rest = player.PlaceOf("hole1");
  player.Circle("dial", "hole4", {"dial", {228, 0}});
  player.Down("hole9");
  // The dial keeps turning back under the new finger. Hole 1 must be within one unit of its
  // resting place, and the interrupted turn must not count as another digit.
  player.Wait(0.6f);
  EXPECT(Distance(player.PlaceOf("hole1"), rest) < 1 && !player.IsDone("PhoneNum4"));
  player.Up();
}

PLAY(93, TheHandleStartsNoPunchUnderAnotherHint) {
  player.AskForHint();
  Punch(player, full);
  player.WinsByHints();
}

PLAY(93, TheThreeFilmsShowOnceTheReelIsIn) {
  player.Swipe("screen", Way::Down);
  player.Wait(1.3f);
  EXPECT(!player.Shows("films"));
  player.Tap("reel");
  player.Use(93002, "projector");
  player.WaitFor("films");
  const float second = player.PlaceOf("strip").y;
  // Each pair is a swipe and the strip's expected offset from the second film, where it starts.
  // Films lie 200 apart, and the repeated Up and Down show that the strip stops at both ends.
  for (const auto& [way, shift] :
       {std::pair{Way::Up, 200}, {Way::Up, 200}, {Way::Down, 0}, {Way::Down, -200}, {Way::Down, -200}}) {
    player.Wait(0.5f);
    player.Swipe("screen", way);
    player.Wait(0.5f);
    EXPECT(std::abs(player.PlaceOf("strip").y - second - shift) < 1);
  }
}

PLAY(93, WhoKnowsTheNumberIsNotSentToTheFilms) {
  player.Tap("phone");
  player.Wait(0.5f);
  DialFarDigit(player, "hole5");
  DialDigit(player, "hole2");
  DialFarDigit(player, "hole7");
  DialDigit(player, "hole3");
  WAIT_UNTIL(player.IsDone("PhoneNum3"));
  // Steps that would have led to the number count as done once it has been dialled.
  EXPECT(player.IsDone("Screen") && player.IsDone("GetMovieWheel") && player.IsDone("UseMovieWheel"));
  player.WinsByHints();
}
