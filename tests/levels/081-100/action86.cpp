/*
 * Tests level 86, where a bridge, a ferry call and a vending machine have to come together in
 * time. CallTheFerry starts the crossing by putting the clock in its slot, and LoosenTheNut works
 * on the bridge beforehand. The tests leave out or delay one of these, or open a menu or move the
 * view during the crossing, and check who falls and what can still be touched.
 */
#include "tests/levels/play.h"

namespace {
void CallTheFerry(LevelPlayer& player) {
  player.Tap("purple");
  player.Wait(1);
  player.Tap("purpleOpen/cross");
  player.Drag("time1", "shipSlot");
}

void LoosenTheNut(LevelPlayer& player) {
  player.Swipe("bucket", Way::Right);
  player.Tap("flap");
  player.Wait(1);
  player.Tap("spanner");
  // The nut is worked on with the car swiped right, and the car is sent left again afterwards.
  // Each 1.2 second wait lets the move end before the next action.
  player.Swipe("car", Way::Right);
  player.Wait(1.2f);
  player.Use(86002, "nutRect");
  player.Swipe("car", Way::Left);
  player.Wait(1.2f);
}
}  // namespace

PLAY(86, LostOverAWholeBridge) {
  player.FollowHintsThrough("VendingMachineBiscuit");
  player.Wait(5);
  CallTheFerry(player);
  player.Loses();
}

PLAY(86, LostWhenTheTicketLightsAClockThatIsInPlace) {
  player.Drag("time1", "shipSlot");
  // The clock lies in its slot but does not count before the ticket; tapping purple now is enough
  // to lose.
  EXPECT(!player.IsDone("Time1"));
  player.Tap("purple");
  player.Loses();
}

PLAY(86, LostWithoutTheDocker) {
  player.Swipe("car", Way::Right);
  player.Wait(1.2f);
  // A swipe at the very start must not carry the car past the flap, so that LoosenTheNut can still
  // run as usual.
  EXPECT(player.PlaceOf("car").x < player.PlaceOf("flap").x);
  LoosenTheNut(player);
  CallTheFerry(player);
  player.Loses();
  EXPECT(player.Kills() == 3);
}

PLAY(86, AMenuClosedAtOnceAndWrongGoodsBlockNothing) {
  player.Swipe("bucket", Way::Left);
  EXPECT(!player.IsDone("Bucket"));
  player.FollowHintsThrough("UseMonty");
  player.Tap("vending");
  // This tap comes before the menu has opened; a second later the goods must not show.
  player.Tap({0, 650});
  player.Wait(1);
  EXPECT(!player.Shows("duck"));
  player.Tap("vending");
  player.Tap("duck");
  player.Tap("biscuit");
  WAIT_UNTIL(player.ClipOf("vending") == "85wanju_dc7");
  player.WinsByHints();
}

PLAY(86, ACasePulledAlongOpensNoMoreAndSendsNobodyBack) {
  player.FollowHintsThrough("Time1");
  player.Wait(1.5f);
  player.Tap("purple");
  player.Wait(0.4f);
  const float x = player.PlaceOf("traveller").x;
  player.Wait(0.8f);
  // Tapping the case during the crossing neither opens it nor stops the traveller, who gains over
  // 100 units in 0.8 seconds.
  EXPECT(player.PlaceOf("traveller").x > x + 100);
  EXPECT(!player.Shows("purpleOpen"));
  player.Wins();
}

PLAY(86, ADockerOnTheFirstPlankFallsToo) {
  player.FollowHintsThrough("UseMonty");
  LoosenTheNut(player);
  CallTheFerry(player);
  player.Tap("vending");
  player.Tap("biscuit");
  player.Wins();
}

PLAY(86, TheNutStaysOnOnceTheyCross) {
  player.FollowHintsThrough("Car");
  player.Wait(2);
  player.Swipe("car", Way::Left);
  player.Wait(2);
  CallTheFerry(player);
  // Both have to be far enough along before the nut is tried; the spanner is then refused and
  // stays in hand.
  WAIT_UNTIL(player.PlaceOf("traveller").x > -50 && player.PlaceOf("port").x < -900);
  player.Wait(0.2f);
  player.Use(86002, "nutRect");
  EXPECT(player.Has(86002));
  player.Loses();
}

PLAY(86, TheViewStaysOnTheBridgeThatIsToFall) {
  player.FollowHintsThrough("VendingMachineBiscuit");
  LoosenTheNut(player);
  CallTheFerry(player);
  player.Swipe("car", Way::Right);
  // Comparing the two positions cancels any shift they share, so this measures the walk itself.
  WAIT_UNTIL(player.PlaceOf("traveller").x - player.PlaceOf("port").x > 500);
  EXPECT(!player.CanTouch("car"));
  player.Wins();
}

PLAY(86, TheMenuDoesNotHideTheFall) {
  player.FollowHintsThrough("UseMonty");
  LoosenTheNut(player);
  CallTheFerry(player);
  player.Tap("vending");
  player.WaitFor("duck");
  WAIT_UNTIL(player.Kills() > 0);
  // The open menu must be gone by the time the first victim falls.
  EXPECT(!player.Shows("duck"));
  player.Loses();
}

PLAY(86, TheClothesOnTheNoteCanBeLaidBesideIt) {
  player.Tap("yellow");
  player.Wait(1);
  EXPECT(!player.CanTouch("money"));
  // The clothes cover the money. Dropped beside the note, still near the heap, they must count as
  // cleared away.
  player.Drag("shirt", {"heap", {-160, 50}});
  player.Drag("trousers", {"heap", {220, -150}});
  EXPECT(!player.Shows("shirt") && !player.Shows("trousers"));
  player.Tap("money");
  WAIT_UNTIL(player.Has(86001));
}
