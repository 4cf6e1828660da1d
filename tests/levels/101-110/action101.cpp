/*
 * Tests level 101 along two ways through its printed tools: plays that fetch the grapnel must be
 * able to lose with it or be led back by hints. The rest undo a step, drop the plug or press keys
 * in a wrong order, and check that the level can still be won.
 */
#include "tests/levels/play.h"

namespace {
/// With the laser's page open.
void FetchTheGrapnel(LevelPlayer& player) {
  // The grapnel lies two pages on from the laser's, so there are two swipes, each after a pause of
  // half a second.
  for (int page = 0; page < 2; ++page) {
    player.Wait(0.5f);
    player.Swipe("pager", Way::Left);
  }
  player.Tap("printGrapnel");
  player.Tap("grapnel");
}
}  // namespace

PLAY(101, LostWithTheGrapnel) {
  player.FollowHintsThrough("Atm_O");
  FetchTheGrapnel(player);
  player.FollowHintsThrough("UseLaser");
  player.Use(101003, "grip");
  player.Wait(1);
  EXPECT(player.Has(101001));
  player.Tap("button");
  player.Loses();
  // A loss without a death, so the inventor's height is checked as well.
  EXPECT(player.Kills() == 0 && player.PlaceOf("inventor").y > -500);
}

PLAY(101, HintsLeadBackFromTheGrapnel) {
  player.FollowHintsThrough("Atm_O");
  FetchTheGrapnel(player);
  player.Use(101003, "grip");
  player.Tap("button");
  EXPECT(player.Shows("sparks"));
  player.WinsByHints();
}

PLAY(101, AnEmptyHandOnlyWaves) {
  player.FollowHintsThrough("UseScrew");
  player.Tap("button");
  EXPECT(player.ClipOf("arm") == "open1");
  player.WinsByHints();
}

PLAY(101, ASwitchPutDownAgainIsHintedAgain) {
  player.Swipe("switch", Way::Up);
  // Swiping back undoes the step, and the hints must ask for it once more.
  player.Swipe("switch", Way::Down);
  player.WinsByHints();
}

PLAY(101, ADroppedPlugIsReeledIn) {
  const Vec2 rest = player.PlaceOf("plug");
  player.Drag("plug", {-450, 430}, 1);
  player.Wait(10);
  EXPECT(Distance(player.PlaceOf("plug"), rest) < 30);
  player.WinsByHints();
}

PLAY(101, AWrongOrderOpensNothing) {
  player.FollowHintsThrough("Atm");
  player.Wait(0.5f);
  for (const char* key : {"crossKey", "ringKey", "diamondKey", "triangleKey"}) player.Tap(key);
  player.Wait(1);
  EXPECT(player.Shows("pagePassword") && !player.Shows("crossMark"));
  player.WinsByHints();
}
