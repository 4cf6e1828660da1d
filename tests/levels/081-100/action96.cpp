/*
 * Tests level 96, whose outcome hangs on where the lodger and the fisherman are when the light is
 * swiped. WakeTheLodger sets the phone's time zone, which gets the lodger moving. A group of tests
 * swipes the light at successive points of his way, and the others check wine, bottles and time
 * zones that must not block the hints.
 */
#include "tests/levels/play.h"

namespace {
void WakeTheLodger(LevelPlayer& player) {
  player.Tap("phone");
  player.Wait(0.5f);
  player.Tap("earth");
  player.Tap("TimeArea_2");
}
}  // namespace

PLAY(96, LostWhileTheLodgerSleeps) {
  player.FollowHintsThrough("SlideHandle");
  player.Swipe("light", Way::Left);
  // The lodger was never woken, so the other two die without him.
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(96, LostWithoutStrongWine) {
  WakeTheLodger(player);
  player.WaitUntilAt("lodger", "landing");
  player.Swipe("light", Way::Right);
  player.Loses();
  // The lodger is up, but without the strong wine nobody dies.
  EXPECT(player.Kills() == 0);
}

PLAY(96, LostBeforeTheBucketHasFallen) {
  WakeTheLodger(player);
  player.FollowHintsThrough("UseStrongWine");
  player.WaitUntilAt("lodger", "landing");
  // The gauge shows before the bucket has fallen, which makes it the mark for swiping too soon.
  player.WaitFor("gauge");
  player.Swipe("light", Way::Right);
  player.Loses();
}

PLAY(96, LostWhileHeRidesTheLift) {
  player.FollowHintsThrough("ClickTimeArea");
  player.WaitUntilAt("lodger", "liftAbove");
  player.Swipe("light", Way::Right);
  player.Loses();
}

PLAY(96, LostOnHisLastSteps) {
  player.FollowHintsThrough("ClickTimeArea");
  WAIT_UNTIL(player.PlaceOf("lodger").y < -520);
  // Swiping the moment he passes -520 loses; 0.2 seconds more, as in a later test, wins.
  player.Swipe("light", Way::Right);
  player.Loses();
}

PLAY(96, ASecondSlideLeavesHimBelow) {
  player.FollowHintsThrough("ClickTimeArea");
  player.WaitUntilAt("lodger", "post");
  // Once he is at his post the handle is locked, so a second slide cannot fetch him up again.
  EXPECT(!player.CanTouch("handle"));
  player.WinsByHints();
}

PLAY(96, PlainWineAndAWrongAreaSpoilNothing) {
  player.Tap("tap");
  player.WaitUntilAt("fisherman", "cup2");
  // The fisherman has gone to the cup and come home, so the plain wine has run its course before
  // the phone is used.
  player.WaitUntilAt("fisherman", "home2");
  player.Tap("phone");
  player.Wait(0.5f);
  player.Tap("earth");
  player.Tap("TimeArea_2");
  // Choosing another zone replaces the right one, so after five seconds he still sleeps and the
  // page is still open.
  player.Tap("TimeArea_4");
  player.Wait(5);
  EXPECT(player.Shows("timerPage") && player.ClipOf("lodger") == "sleeping");
  player.WinsByHints();
}

PLAY(96, OnlyTheHintedBottleMoves) {
  player.AskForHint();
  const Vec2 home = player.PlaceOf("Blue_1");
  player.Drag("Blue_1", "Green_slot2");
  // The hint asks for another bottle, so this one springs back to within one unit and the hint
  // stays up.
  EXPECT(Distance(player.PlaceOf("Blue_1"), home) < 1 && player.Hinted() == "DragBottleInHelp");
  player.WinsByHints();
}

PLAY(96, LostBetweenThePailAndTheAlarm) {
  WakeTheLodger(player);
  player.FollowHintsThrough("ClickWineSwitch");
  // The handle becoming free marks the gap between the two events, when a swipe is still too
  // early.
  WAIT_UNTIL(player.CanTouch("handle"));
  player.Swipe("light", Way::Left);
  player.Loses();
}

PLAY(96, TheFireReachesTheLodgerOneStepBeforeHisPost) {
  player.FollowHintsThrough("ClickTimeArea");
  WAIT_UNTIL(player.PlaceOf("lodger").y < -520);
  // He is still short of his post, but the fire needs time as well and reaches him there.
  player.Wait(0.2f);
  player.Swipe("light", Way::Right);
  player.Wins();
}

PLAY(96, AZoneThatIsHeldUntilThePageTurnsIsNotChosen) {
  player.Tap("phone");
  player.Wait(1);
  player.Tap("earth");
  player.Tap("TimeArea_2");
  player.Wait(2);
  // The press on zone 0 comes two seconds after zone 2 was chosen and must not replace that
  // choice.
  player.Hold("TimeArea_0", 0.8f);
  player.WinsByHints();
}
