/*
 * Plays level 51 with the pump, wrench and mirror in changed orders, where the air bed may get too
 * little air or two pushes close together. Items are taken by a tap and spent on a named
 * rectangle.
 */
#include "tests/levels/play.h"

constexpr int pump = 51001, wrench = 51002, mirror = 51003;

PLAY(51, OnePumpingIsNotEnough) {
  player.FollowHintsThrough("UsePump");
  player.Swipe("window3", Way::Down);
  player.Tap("mirror");
  player.Use(mirror, "mirrorRect");
  player.Swipe("window1", Way::Down);
  player.Tap("wrench");
  player.Use(wrench, "nail");
  player.Wait(8);
  // After eight seconds there is smoke but no death, so the second pumping still has time to win.
  EXPECT(player.Shows("smoke") && player.Kills() == 0);
  player.Use(pump, "pumpRect");
  player.Wins();
}

PLAY(51, TheBedBurstsOnce) {
  player.FollowHintsThrough("UsePump");
  player.Swipe("window1", Way::Down);
  player.Tap("wrench");
  player.Use(wrench, "nail");
  player.Swipe("window3", Way::Down);
  player.Tap("mirror");
  player.WaitFor("sunlight");
  player.Use(pump, "pumpRect");
  player.Wait(1.7f);
  // The mirror follows the pump by 1.7 seconds, so both act on the bed within one short span.
  player.Use(mirror, "mirrorRect");
  WAIT_UNTIL(player.ClipOf("airBed") == "death");
  player.Wait(2.6f);  // a second push would keep them in the air
  EXPECT(player.Kills() == 2);
}
