/*
 * Plays level 42, where the painter walks between shelves and lifts, a ball is dropped by swiping
 * the shelf up, the bird robs him of his hat and the torch burns shelves away. Who dies depends on
 * the order and spacing of these, so the waits between the steps are part of each case. Wins need
 * the pair and the painter both caught; losses check how many were.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
constexpr int torch = 42001;

void SendTheBird(LevelPlayer& player) {
  player.Swipe("window", Way::Right);
  player.Tap("birdWindow");
  player.Wait(4);
}

// Two rides bring the lift from the first floor to the third. Each gets 1.1 s, since a tap during
// a ride would come too soon.
void SendTheLiftUp(LevelPlayer& player) {
  for (int floor = 2; floor <= 3; ++floor) {
    player.Tap("switchLeft");
    player.Wait(1.1f);
  }
}
}  // namespace

PLAY(42, TheHardHatSavesHimOnce) {
  player.Swipe("dropShelf", Way::Up);
  player.Wait(4);
  EXPECT(player.Kills() == 0);
  // The same ball that did nothing to him before kills him once the bird has been.
  SendTheBird(player);
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.IsDead("painter") && player.Kills() == 1);
}

PLAY(42, HeFallsThroughTheUpperShelf) {
  player.FollowHintsThrough("GetFire");
  player.Use(torch, "shelfTop");
  player.Wait(1.2f);
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.IsDead("painter") && player.Kills() == 1);
}

PLAY(42, HeFleesUpstairsWhenThePairIsHit) {
  player.FollowHintsThrough("UseFire");
  // The shelf gets time to burn before the ball comes. A later case drops the ball at once and
  // must end the same way, with two kills.
  player.Wait(1.2f);
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(42, HeFleesDownstairsInHisHardHat) {
  player.FollowHintsThrough("UseFire");
  SendTheLiftUp(player);
  player.WaitUntilAt("painter", "peopleFloor1Pos");
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(42, TheUpperShelfDoesNotBurnWithoutHim) {
  player.FollowHintsThrough("BirdWindow");
  // He is not on the upper shelf at this point, so the torch is refused and stays in hand.
  player.Use(torch, "shelfTop");
  EXPECT(player.Has(torch));
  player.WinsByHints();
}

PLAY(42, TheUpperShelfDoesNotBurnWhenHeBoardsMeanwhile) {
  player.FollowHintsThrough("UseFire");
  SendTheLiftUp(player);
  player.Wait(0.4f);
  // He has begun to board by now, and burning the shelf behind him must not spoil the win.
  player.Use(torch, "shelfTop");
  player.WinsByHints();
}

PLAY(42, NoHintWhileTheBallThatWillKillHimRolls) {
  SendTheBird(player);
  player.Swipe("dropShelf", Way::Up);
  player.LosesBeyondHelp();
}

PLAY(42, TheBallTakesThePairFirst) {
  player.FollowHintsThrough("DropShelf");
  // Stops at the first kill to see whom the ball reached first; the rest of the win follows
  // afterwards.
  WAIT_UNTIL(player.Kills() > 0);
  EXPECT(player.IsDead("waiter") && !player.IsDead("painter"));
  player.Wins();
}

PLAY(42, WithoutHisHatHeNeedsNoLift) {
  player.FollowHintsThrough("UseFire");
  SendTheBird(player);
  // The bird has been, so this ball kills the painter where he stands, before it gets to the
  // waiter.
  player.Swipe("dropShelf", Way::Up);
  WAIT_UNTIL(player.Kills() > 0);
  EXPECT(player.IsDead("painter") && !player.IsDead("waiter"));
  player.Wins();
}

PLAY(42, HeFleesFromTheLiftWhenThePairIsHitMeanwhile) {
  player.FollowHintsThrough("UseFire");
  SendTheLiftUp(player);
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.Kills() == 2 && player.PlaceOf("painter").y < -500);
}

PLAY(42, NoHintSendsAwayALiftThatHasArrived) {
  // The right switch has already done its work here, so the hints must go on to the fire and not
  // ask for it.
  for (int ride = 0; ride < 2; ++ride) {
    player.Tap("switchRight");
    player.Wait(1.1f);
  }
  player.AskForHint();
  EXPECT(player.Hinted() == "GetFire");
  player.FollowHintsThrough("UseFire");
  SendTheLiftUp(player);
  player.AskForHint();
  EXPECT(player.Hinted() == "Window");
  player.WinsByHints();
}

PLAY(42, HeStopsAtTheEdgeWhenTheLiftIsCalledAway) {
  SendTheLiftUp(player);
  player.Wait(1.1f);
  // The lift leaves 1.1 s after it came, while he is on his way to it. He has to stop short of
  // -330, where the shaft begins.
  player.Tap("switchLeft");
  player.Wait(2);
  EXPECT(player.PlaceOf("painter").x > -330);
  player.WinsByHints();
}

PLAY(42, HeMissesTheLiftAndTakesTheNext) {
  SendTheLiftUp(player);
  // Without any wait the lift is gone sooner, so he must be found idle on the upper floor.
  player.Tap("switchLeft");
  player.Wait(3);
  EXPECT(player.PlaceOf("painter").y > 150 && player.ClipOf("painter") == "idle");
  player.WinsByHints();
}

PLAY(42, HeFleesUpstairsWhenHeMissesTheLift) {
  player.FollowHintsThrough("UseFire");
  player.Wait(1);
  player.Tap("switchLeft");
  player.Wait(1.1f);
  player.Swipe("dropShelf", Way::Up);
  player.Wait(0.9f);
  player.Tap("switchLeft");
  // Beyond -350 he is in the shaft. The next tap moves the lift again, and he has to be back on
  // the floor right of -280.
  WAIT_UNTIL(player.PlaceOf("painter").x < -350);
  player.Tap("switchLeft");
  player.Wait(0.7f);
  EXPECT(player.Kills() == 2 && player.PlaceOf("painter").x > -280);  // out of the shaft
  player.Loses();
}

PLAY(42, HeFightsOffTheBirdBeforeHeBoards) {
  player.Swipe("window", Way::Right);
  player.Tap("switchLeft");
  player.Wait(0.7f);
  player.Tap("birdWindow");
  player.Wait(0.4f);
  player.Tap("switchLeft");
  WAIT_UNTIL(player.ClipOf("painter") == "attack");
  // His place is kept from the moment he fights, so that the check half a second later shows he
  // has not walked on.
  const float stands = player.PlaceOf("painter").x;
  player.Wait(0.5f);
  EXPECT(std::abs(player.PlaceOf("painter").x - stands) < 5);
  player.WinsByHints();
}

PLAY(42, AStruckHatDoesNotMakeHimSlide) {
  player.Tap("switchLeft");
  player.Wait(1.1f);
  player.Swipe("dropShelf", Way::Up);
  player.Wait(0.3f);
  player.Tap("switchLeft");
  WAIT_UNTIL(player.PlaceOf("painter").x < -250);
  // He must run with his running clip although the ball has just struck his hat.
  EXPECT(player.ClipOf("painter") == "run2");
  player.WinsByHints();
}

PLAY(42, HeDoesNotFallBesideTheBurntShelf) {
  player.FollowHintsThrough("GetFire");
  player.Tap("switchLeft");
  player.Wait(1.1f);
  player.Tap("switchLeft");
  player.Wait(0.6f);
  player.Use(torch, "shelfTop");
  player.Wait(3);
  EXPECT(!player.IsDead("painter"));
  player.WinsByHints();
}

PLAY(42, TheBallFallsThroughAShelfThatHasJustCaughtFire) {
  // No wait here: the shelf has only just caught fire when the ball arrives.
  player.FollowHintsThrough("UseFire");
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(42, TheBallMissesThePairWhenTheUpperShelfBurnsToo) {
  player.FollowHintsThrough("UseFire");
  player.Wait(1.5f);
  // With both shelves burnt the ball has nothing to lead it to the pair, and only the painter is
  // killed.
  player.Use(torch, "shelfTop");
  player.Swipe("dropShelf", Way::Up);
  player.Loses();
  EXPECT(player.IsDead("painter") && player.Kills() == 1);
}
