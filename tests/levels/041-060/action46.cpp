/*
 * Drives level 46 by touches on named nodes and reads back clips, visibility, deaths and finished
 * hints. Several runs let the hints bring the level to a chosen step, leave the hinted order
 * there, and then check how it ends. Others err first and finish with the hints, which must still
 * lead to a win.
 */
#include "tests/levels/play.h"

PLAY(46, LostThroughADoorThatIsOnlyShut) {
  player.Swipe("door", Way::Right);
  player.Swipe("thermostat", Way::Down);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(46, LostThroughADoorThatIsChainedTooLate) {
  player.FollowHintsThrough("GetChain");
  player.Wait(0.6f);
  player.Swipe("thermostat", Way::Down);
  player.Use(46002, "doorway");
  EXPECT(player.Shows("chainLock"));
  player.Loses();
  // The lock must have shown before the loss and be gone after it; this check alone would also
  // pass if the chain had never been put on.
  EXPECT(!player.Shows("chainLock"));
}

PLAY(46, SwipesTheWrongWayKeepTheirHints) {
  player.Swipe("door", Way::Left);
  player.Swipe("thermostat", Way::Up);
  EXPECT(!player.IsDone("Door") && !player.IsDone("temDrag"));
  player.WinsByHints();
}

PLAY(46, WireKeepsOffKnifeAndFingers) {
  player.Tap("knife");
  // The pair is an offset from fish3, so the knife lands away from the node's origin.
  player.Use(46001, {"fish3", {30, -160}});
  EXPECT(!player.IsDone("UseKnife"));
  for (int pull = 0; pull < 3; ++pull) player.Swipe("pullRod", Way::Right);
  EXPECT(player.ClipOf("pullRod") == "idle_R_f");
  player.Wait(1);
  player.Tap({"chain", {0, 0}});
  EXPECT(!player.IsDone("GetChain"));
  player.WinsByHints();
}

PLAY(46, TheKeyIsTakenWhileTheKnifeIsOut) {
  player.Swipe("door", Way::Right);
  player.FollowHintsThrough("UseKnife");
  player.Tap("key");
  player.WinsByHints();
}

PLAY(46, AnotherFishHoldsTheBone) {
  player.Tap("knife");
  player.Use(46001, {"fish4", {0, -160}});
  // Once the bone shows, the knife has clearly taken effect, so UseKnife staying open means that
  // fish4 was not the hinted target.
  player.WaitFor("boneInside");
  EXPECT(!player.IsDone("UseKnife"));
  player.WinsByHints();
}

PLAY(46, TheColdIsTurnedUpOnce) {
  player.FollowHintsThrough("UseChain");
  player.Swipe("thermostat", Way::Down);
  EXPECT(!player.CanTouch("thermostat"));
  player.Wins();
}

PLAY(46, ASecondSwipeFreezesBehindALateChain) {
  player.FollowHintsThrough("GetChain");
  player.Wait(0.6f);
  player.Swipe("thermostat", Way::Down);
  player.Use(46002, "doorway");
  // Stored after the first swipe, so the exact comparison right after the second shows any jump.
  const Vec2 down = player.PlaceOf("slider");
  player.Swipe("thermostat", Way::Down);
  EXPECT(player.PlaceOf("slider") == down);  // it does not leap up first
  player.Wins();
}
