/*
 * Plays level 59 by changing what the cannon fires and when, while the tourist is or is not on his
 * way to the grill. RaiseTheWreck leads to the sailfish shell, item 59004, without the hints; the
 * coconut is item 59005. The runs check who dies, which shell comes back, and that a frightened
 * tourist keeps to the ground.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
// The palm is tapped only after item 59002 lies beneath it, and the closing pause lets the
// sailfish arrive before a caller loads it.
void RaiseTheWreck(LevelPlayer& player) {
  player.Tap("pail");
  player.Use(59002, "underThePalm");
  player.Tap("palm");
  player.Wait(2);
  player.Tap("knife");
  player.Use(59003, "net");
  player.Tap("sailfish");
  player.Wait(1.5f);
}

/// Fires so many seconds after the fish was laid on the grill, while the tourist is on his way to it.
void ScareTheTouristOnHisWay(LevelPlayer& player, float seconds) {
  player.FollowHintsThrough("GetFish");
  RaiseTheWreck(player);
  player.Use(59004, "cannon");
  player.Use(59001, "grill");
  player.Wait(seconds);
  player.Tap("cannon");
  const Vec2 top = player.PlaceOf("topOfTheStairs"), foot = player.PlaceOf("atTheGrill");
  for (; !player.IsOver(); player.Wait(0.1f)) {
    const Vec2 at = player.PlaceOf("tourist");
    // The height of the stairs below him, in proportion to his way across: a quarter of the way
    // from foot to top gives a quarter of the rise. The two places must differ in x.
    const float stair = Lerp(foot.y, top.y, (at.x - foot.x) / (top.x - foot.x));
    const auto standsAt = [&](float y) { return std::abs(at.y - y) < 10; };
    // From the top of the stairs onward his height is free; before it he must be within 10 of the
    // cliff, the stair line or the grill's ground.
    EXPECT(at.x >= top.x - 1 || standsAt(top.y) || standsAt(stair) || standsAt(foot.y));
  }
  player.Loses();
}
}  // namespace

PLAY(59, LostWithoutTheLure) {
  RaiseTheWreck(player);
  EXPECT(!player.Shows("outline"));
  player.Use(59004, "cannon");
  player.Tap("cannon");
  EXPECT(!Running::Hints().Help());
  WAIT_UNTIL(player.IsDead("cook"));
  EXPECT(!player.Shows("thought"));
  player.Loses();
  EXPECT(player.IsDead("cook") && !player.IsDead("tourist"));
}

PLAY(59, LostByFiringTheCoconut) {
  player.FollowHintsThrough("UseFlagFish");
  player.Tap("fallenCoconut");
  player.Use(59005, "cannon");
  player.Tap("cannon");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(59, TheLureCallsNobodyBack) {
  player.FollowHintsThrough("GetFish");
  RaiseTheWreck(player);
  player.Use(59004, "cannon");
  player.Use(59001, "grill");
  player.Tap("cannon");
  player.Loses();
}

// Three seconds catch him on the cliff and 4.5 on the stairs, so both parts of the ground check
// are put to use.
PLAY(59, ScaredOnTheCliffHeKeepsToTheGround) { ScareTheTouristOnHisWay(player, 3); }
PLAY(59, ScaredOnTheStairsHeKeepsToThem) { ScareTheTouristOnHisWay(player, 4.5f); }

PLAY(59, ASecondShellReturnsTheFirst) {
  player.Tap("cannon");
  player.Tap("palm");
  player.Wait(2);
  player.Tap("fallenCoconut");
  player.FollowHintsThrough("UseFlagFish");
  player.Use(59005, "cannon");
  player.Wait(1);
  // Loading the coconut must push out the sailfish that the hints had loaded.
  EXPECT(player.Has(59004) && !player.Has(59005));
  player.WinsByHints();
}

PLAY(59, TheSailfishStrikesTheTouristOnTheStairs) {
  player.FollowHintsThrough("GetFish");
  RaiseTheWreck(player);
  player.Use(59004, "cannon");
  player.Use(59001, "grill");
  // After 6.5 seconds the shot wins, where 3 and 4.5 seconds lose.
  player.Wait(6.5f);
  player.Tap("cannon");
  player.Wins();
  EXPECT(player.PlaceOf("tourist").y < player.PlaceOf("atTheGrill").y + 5);  // not in the air
}

PLAY(59, TheFiredCannonTakesNoSecondShell) {
  RaiseTheWreck(player);
  player.Tap("fallenCoconut");
  player.Use(59004, "cannon");
  player.Tap("cannon");
  player.Wait(1);
  player.Use(59005, "cannon");
  player.Wait(0.7f);
  // The fired shell is spent, and the refused coconut returns to hand.
  EXPECT(player.Has(59005) && !player.Has(59004));
  player.Loses();
}
