/*
 * Plays level 22, where a spanner loosens a wheel, a bottle of air shoots it off and a crane drops
 * a car. The cases change the order of the bottle, the fan and the crane lever, as well as the
 * delay between them. The driver can be hit while he runs but not once he has left.
 */
#include "tests/levels/play.h"

namespace {
void StartTheFan(LevelPlayer& player) {
  player.Tap("tyres");
  player.Tap("switch");
}
}  // namespace

PLAY(22, LostWhenTheTyreBursts) {
  player.FollowHintsThrough("GetSpner");
  player.Tap("bottle");
  player.Use(22001, "axle");
  // The tyre is gone, so the spanner finds nothing to loosen and stays in hand.
  EXPECT(player.Has(22001) && !player.IsDone("UseSpner"));
  player.LosesBeyondHelp();
}

PLAY(22, LostWhenTheCarFallsFirst) {
  StartTheFan(player);
  player.Swipe("lever", Way::Left);
  player.LosesBeyondHelp();
  EXPECT(player.IsDead("mechanic"));
}

PLAY(22, TheWheelCatchesTheDriverAsHeRuns) {
  player.FollowHintsThrough("UseSpner");
  player.Tap("bottle");
  // The wheel is still being loosened, so this tap must neither burst the tyre nor use up the
  // bottle.
  EXPECT(player.Has(22001) && !player.IsDone("AirBottle"));
  StartTheFan(player);
  player.Swipe("lever", Way::Left);
  player.Wait(2);
  player.Tap("bottle");
  WAIT_UNTIL(player.ClipOf("driver") == "run2");
  player.Wins();
}

PLAY(22, TheWheelMissesADriverOutOfThePicture) {
  player.FollowHintsThrough("UseSpner");
  player.Wait(2.2f);
  StartTheFan(player);
  player.Swipe("lever", Way::Left);
  WAIT_UNTIL(player.IsDead("mechanic"));
  player.Wait(1.3f);
  player.Tap("bottle");
  player.Loses();
}

PLAY(22, AFanThatStartsLateNeedsTheCraneAgain) {
  player.Swipe("lever", Way::Left);
  player.Wait(2);
  StartTheFan(player);
  player.Wait(3);
  // Nobody has died and the hitch still holds, so the crane can be used a second time.
  EXPECT(player.Shows("hitch") && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(22, AShortFlickOfTheSwitchIsNoTapAsWell) {
  player.Tap("tyres");
  const Vec2 at = player.PlaceOf("switch");
  player.Down(at);
  player.MoveTo(at + Vec2{0, 15}, 0.1f);
  player.Up();
  // A move of 15 units could pass for a swipe and for a tap; if both counted, the switch would be
  // thrown and thrown back.
  EXPECT(player.ClipOf("switch") == "open");
}
