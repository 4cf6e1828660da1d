/*
 * Tests level 109, where a cord, a knife and two hooks on chains lead to a pair of spies being
 * winched up. FollowHintsThrough brings each play to a chosen step, and the waits let a spy reach
 * his place before a hook is dragged. Most of the rest is about how hooks and chains move, and
 * about tools used too early or on another target.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

PLAY(109, LostWithoutTheRing) {
  player.FollowHintsThrough("UseKnife");
  WAIT_UNTIL(player.CanTouch("hookRight"));
  player.Wait(2);
  player.Drag("hookLeft", "winchRect");
  // Hooking the left one first must lock the right one and leave no help.
  EXPECT(!player.CanTouch("hookRight") && !Running::Hints().Help());
  player.Loses();
}

PLAY(109, LostWhileOneIsStillChained) {
  player.FollowHintsThrough("UseKnife");
  WAIT_UNTIL(player.CanTouch("hookLeft"));
  player.Wait(1);
  player.Drag("hookLeft", "winchRect");
  player.Loses();
}

PLAY(109, TheKnifeAndTheBowlMayComeFirst) {
  player.Tap("bowl");
  player.Use(109004, "scalesRect");
  player.Tap("knife");
  player.Use(109002, "spyNow");
  EXPECT(player.Has(109002));  // he still hangs
  player.Swipe("cord", Way::Down);
  player.WaitUntilAt("spy", "leftPos");
  // The same knife on the same target as before, but he has come down and reached his place, so
  // this time it can be used.
  player.Use(109002, "spyNow");
  player.FollowHintsThrough("GetMagnet");
  player.Use(109001, {"key", {0, 0}});
  EXPECT(player.IsDone("UseMagnet"));
  player.WinsByHints();
}

PLAY(109, TheCordAndFixedHooksActOnce) {
  player.FollowHintsThrough("hookRight");
  EXPECT(!player.CanTouch("cord") && !player.CanTouch("hookRight"));
  player.Drag("hookLeft", {0, -200});
  player.Wait(3);
  EXPECT(player.PlaceOf("hookLeft").x < -150);  // it has swung back
  player.FollowHintsThrough("hookLeft");
  EXPECT(!player.CanTouch("hookLeft"));
  player.WinsByHints();
}

PLAY(109, AChainSagsAndHoldsItsHook) {
  player.FollowHintsThrough("UseKnife");
  WAIT_UNTIL(player.CanTouch("hookRight"));
  player.Wait(2);
  const Vec2 wheel = player.PlaceOf("wheelLeft");
  player.Down("hookLeft");
  player.MoveTo({80, -650});
  // At rest the hook hangs 480 below the wheel, as the last check shows, so 485 lets the chain
  // stretch by less than 5 however far it is pulled.
  EXPECT(Distance(player.PlaceOf("hookLeft"), wheel) < 485);
  player.MoveTo({-20, -120});
  player.Wait(2);
  // With the hook held near the wheel the chain is slack, and its link must hang more than 80
  // below the hook.
  EXPECT(player.PlaceOf("chainLeft_4").y < player.PlaceOf("hookLeft").y - 80);
  player.Up();
  player.Wait(4);
  EXPECT(Distance(player.PlaceOf("hookLeft"), wheel + Vec2{0, -480}) < 25);
  player.WinsByHints();
}

PLAY(109, TheTapeWaitsUntilBothAreUpstairs) {
  player.FollowHintsThrough("hookLeft");
  player.Tap("tape");
  player.Use(109003, "radioRect");
  // Only one of the two hooks' steps may be behind us here; the tape has to wait and stay in hand.
  EXPECT(player.Has(109003) && !player.IsDone("UseTape"));
  player.WinsByHints();
}

PLAY(109, BothEndInThePump) {
  player.FollowHintsThrough("UseSaw");
  WAIT_UNTIL(player.Kills() == 2);
  player.Wait(1);
  // Each must end in his own mouth of the pump, the spy in the first and his partner in the
  // second.
  EXPECT(Distance(player.PlaceOf("spy"), player.PlaceOf("mouth1")) < 5);
  EXPECT(Distance(player.PlaceOf("partner"), player.PlaceOf("mouth2")) < 5);
}

PLAY(109, AHintBringsAHookOutFromBehindASpy) {
  player.FollowHintsThrough("UseKnife");
  player.WaitUntilAt("spy", "wait1");
  player.Drag("hookRight", {320, -530});
  player.WinsByHints();
}

PLAY(109, TheThoughtOfTheToolsTakesThem) {
  player.FollowHintsThrough("GetKnife");
  player.WaitUntilAt("spy", "leftPos");
  // The knife is dropped on the thought bubble instead of the spy, and that must count just the
  // same.
  player.Use(109002, {"wish", {42, -4}});
  EXPECT(player.IsDone("UseKnife"));
  player.WinsByHints();
}
