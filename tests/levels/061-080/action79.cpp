/*
 * Plays level 79 by lighting rockets with the lamp, filling a basket and turning an exhibit in its
 * case. The rocket runs are lost because something is not ready: the extinguisher is whole, or the
 * customers are upstairs or still walking. TakeEverything prepares the basket runs, which press
 * the button and put cheap things in. The others check that the showcase, the price list and the
 * lamp come back to a usable state.
 */
#include "tests/levels/play.h"

namespace {
constexpr int flower = 79003, towel = 79004;

/// With the claw mounted, the flower and the towel in the bar.
void TakeEverything(LevelPlayer& player) {
  player.Tap("flower");
  player.Tap("caseDoor");
  player.Tap("exhibit");
  player.FollowHintsThrough("UseArm");
}

// Here y grows upwards, so the lamp is brought to a point 70 above the rockets.
void LightTheFire(LevelPlayer& player) { player.Drag("lamp", {"rockets", {0, 70}}); }
}  // namespace

PLAY(79, LostToAWholeExtinguisher) {
  player.FollowHintsThrough("ClickBtn");
  player.WaitUntilAt("grandpa", "spot2");
  LightTheFire(player);
  player.Loses();
  EXPECT(!player.Shows("fire") && player.Kills() == 0);
}

PLAY(79, LostWithTheCustomersUpstairs) {
  player.Tap("lockerDoor");
  player.Tap("hammer");
  player.Use(79002, "bracket");
  LightTheFire(player);
  player.Loses();
  EXPECT(!player.IsDead("grandpa"));
}

PLAY(79, CustomersOnTheirWayFleeAlongTheLowerFloor) {
  player.FollowHintsThrough("ClickBtn");
  WAIT_UNTIL(player.PlaceOf("grandpa").y < -500 && player.PlaceOf("grandpa").x < 300);
  LightTheFire(player);
  player.Loses();
  EXPECT(player.PlaceOf("grandpa").y < -500);
}

PLAY(79, CheapThingsAreTippedBackOnce) {
  TakeEverything(player);
  player.Tap("button");
  player.Wait(3);
  player.Use(flower, "basket");
  player.Use(towel, "basket");
  // The basket first passes -280 on the left, then comes back past 100; waiting for both in turn
  // proves that it made the trip.
  WAIT_UNTIL(player.PlaceOf("basket").x < -280);
  WAIT_UNTIL(player.PlaceOf("basket").x > 100);
  player.Wait(1);
  // A second later the basket is still beyond 100, so it has not set off again.
  EXPECT(player.PlaceOf("basket").x > 100 && player.PlaceOf("Towel").y < 340 && player.Shows("equals"));
  player.WinsByHints();
}

PLAY(79, ACatchForAFullBasketFallsBack) {
  TakeEverything(player);
  player.Use(flower, "basket");
  player.Tap("button");
  player.Tap("button");
  player.Use(towel, "basket");
  player.Wait(6);
  player.WinsByHints();
}

PLAY(79, TheDisplayGoesRoundAndTheHintLeadsBackToTheArm) {
  player.Tap("caseDoor");
  // Each clip starts with the number the last one ended on, 02 to 01, 01 to 04, 04 to 03, so three
  // swipes one way lead round the display.
  for (const char* turn : {"02_01_1", "01_04_1", "04_03_1"}) {
    player.Swipe("exhibit", Way::Right);
    EXPECT(player.ClipOf("shown") == turn);
    player.Wait(0.8f);
  }
  player.AskForHint();
  EXPECT(player.Hinted() == "SlideChest");
  player.WinsByHints();
}

PLAY(79, ThePriceListMakesWayForAHint) {
  player.Tap("priceTag");
  player.Wait(0.6f);
  EXPECT(player.Shows("prices") && !player.CanTouch("caseDoor"));
  player.FollowHint();
  EXPECT(player.IsDone("ClickChestDoor") && !player.Shows("prices"));
}

PLAY(79, TheLampSwingsHome) {
  const Vec2 home = player.PlaceOf("lamp");
  player.Down("lamp");
  player.MoveTo({-500, 300});
  // The pull aims at y 300, but the lamp must not rise above its home.
  EXPECT(player.PlaceOf("lamp").y <= home.y);
  player.Up();
  WAIT_UNTIL(Distance(player.PlaceOf("lamp"), home) < 0.1f);
}

PLAY(79, NothingIsTakenFromTheDisplayWhileItTurns) {
  player.Tap("caseDoor");
  player.Tap("exhibit");
  player.Swipe("display", Way::Right);
  player.Swipe("display", Way::Left);
  player.Tap({"exhibit", {0, 0}});  // the towel's place, which is empty
  player.WinsByHints();
}

PLAY(79, ATapOnItsMarksTurnsTheShowcase) {
  player.FollowHintsThrough("ClickChestDoor");
  for (int turn = 0; turn < 2; ++turn) {
    player.Wait(1);
    player.Tap({"display", {110, 0}});
  }
  EXPECT(player.IsDone("SlideChest"));
  player.WinsByHints();
}

PLAY(79, APullUpStillTakesTheExhibit) {
  player.Tap("caseDoor");
  const Vec2 at = player.PlaceOf("exhibit");
  player.Down("exhibit");
  player.MoveTo(at + Vec2{0, 40}, 0.1f);
  player.Up();
  WAIT_UNTIL(player.Has(towel));
}
