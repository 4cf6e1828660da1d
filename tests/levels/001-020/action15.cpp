/*
 * Plays level 15, where wine burns in a cupboard and the open vent lets the smoke into the room. A
 * shared helper runs that far and returns at the third kill, so its callers differ just in when
 * they tap the cup: at once wins, 1.6 seconds later or not at all loses. The remaining cases check
 * refused wine and what the hints say at awkward moments.
 */
#include "tests/levels/play.h"

namespace {
constexpr int wine = 15001;

/// All but the cup, with the vent opened only once the fire burns.
void SmokeOutTheParty(LevelPlayer& player) {
  for (const char* thing : {"phone", "wine", "cupboard"}) player.Tap(thing);
  player.Use(wine, "cupboard");
  player.Tap("cupboard");
  player.WaitFor("chimneySmoke");
  player.Swipe("vent", Way::Down);
  player.Wait(1);
  // The downward swipe must keep the smoke out, which shows that the upward swipe below is what
  // lets it in.
  EXPECT(!player.Shows("roomSmoke"));
  player.Swipe("vent", Way::Up);
  WAIT_UNTIL(player.Kills() == 3);
  EXPECT(!player.Shows("chimneySmoke"));
}
}  // namespace

PLAY(15, LostWhileTheSocketIsDry) {
  SmokeOutTheParty(player);
  player.Loses();
}

PLAY(15, WaterStillGetsHerWhileSheStartles) {
  SmokeOutTheParty(player);
  player.Tap("cup");
  player.Wins();
}

PLAY(15, WaterComesTooLateOnceSheRuns) {
  SmokeOutTheParty(player);
  player.Wait(1.6f);
  player.Tap("cup");
  player.Loses();
}

PLAY(15, NoWineGoesInWhileSheWatches) {
  player.Tap("wine");
  player.Tap("cupboard");
  player.Use(wine, "cupboard");
  // Unlike in the helper, the phone was not tapped first, so the wine stays in hand.
  EXPECT(player.Has(wine) && !player.Shows("wineInside"));
  player.Swipe("vent", Way::Up);
  player.WinsByHints();
}

PLAY(15, NobodyIsToldToShutACupboardThatBurns) {
  for (const char* thing : {"phone", "cup", "wine", "cupboard"}) player.Tap(thing);
  player.Use(wine, "cupboard");
  player.Tap("cupboard");
  player.Wait(0.6f);
  player.Tap("cupboard");
  player.AskForHint();
  // The second tap on the cupboard comes 0.6 seconds after the first, yet the hint must move on to
  // the vent.
  EXPECT(player.Hinted() == "WindWindow");
  player.WinsByHints();
}

PLAY(15, TheHintForTheCupDoesNotComeTooLate) {
  for (const char* thing : {"phone", "wine", "cupboard"}) player.Tap(thing);
  player.Use(wine, "cupboard");
  player.Tap("cupboard");
  player.Swipe("vent", Way::Up);
  WAIT_UNTIL(player.ClipOf("singer") == "run2");
  player.LosesBeyondHelp();
}
