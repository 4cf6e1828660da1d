/*
 * Plays level 39, where the range laser fires at one of three targets chosen on the screen. The
 * cases fire it early, fire it in another order or move the cursor while it is busy, and check
 * that steps without effect stay open.
 */
#include "tests/levels/play.h"

constexpr int wrench = 39001, card = 39002;

PLAY(39, TheLasersAreHarmlessAsTheyAre) {
  player.Tap("grillLaser");
  // The cursor starts at the first target, so two swipes reach the third. The last swipe has
  // nowhere to go, and the clip stays at B2-B3.
  for (int target = 1; target <= 3; ++target) {
    player.Tap("rangeLaser");
    player.Wait(1);
    player.Swipe("screen", Way::Right);
    player.Wait(0.6f);
  }
  EXPECT(player.ClipOf("controls") == "B2-B3");
  EXPECT(player.Kills() == 0 && !player.IsDone("ClickLaser1") && !player.IsDone("ClickLaser2"));
  player.WinsByHints();
}

PLAY(39, TheScientistMayGoFirst) {
  EXPECT(!player.CanTouch("card") && !player.CanTouch("mirror"));
  player.Tap("keypad");
  player.Wait(0.5f);
  for (const char* key : {"key5", "key0", "key8", "key3"}) player.Tap(key);
  player.Tap("card");
  player.Use(card, "scanner");
  player.Wait(1.5f);
  EXPECT(!player.CanTouch("screen"));
  player.Tap("rangeLaser");
  player.Wait(1);
  EXPECT(player.IsDead("scientist") && player.Kills() == 1);
  player.WinsByHints();
}

PLAY(39, TheWrenchFitsNowhere) {
  player.Tap("wrench");
  player.Use(wrench, "mount");
  EXPECT(player.Has(wrench) && !player.Shows("mirrorOnMount"));
}

PLAY(39, TheHintForTheCardWaitsForItsDoor) {
  player.FollowHintsThrough("Input0");
  player.AskForHint();
  // By the time the hint is given, the door must be out of the way.
  EXPECT(player.CanTouch("card"));
}

PLAY(39, LaserAndPrismStayWhereTheBeamNeedsThem) {
  player.Tap("rangeLaser");
  player.Swipe("screen", Way::Right);
  // A swipe during the shot moves nothing, so no cursor clip has played.
  EXPECT(player.ClipOf("controls").empty());
  player.FollowHintsThrough("UseIdCard");
  player.Wait(0.4f);
  player.Tap("rangeLaser");
  player.Wait(0.2f);
  EXPECT(!player.Shows("across"));
  player.WinsByHints();
}

PLAY(39, ATapGoesToItsSideOfTheCursor) {
  constexpr Vec2 second{-45, 0}, third{45, 0};
  player.Tap({"screen", second});
  EXPECT(player.ClipOf("controls") == "B1-B2");
  player.Wait(0.6f);
  player.Tap({"screen", third});
  player.Wait(0.6f);
  player.Tap({"screen", second});
  // Coming back from the third target plays B3-B2, so the clip depends on where the cursor was as
  // well as on the tap.
  EXPECT(player.ClipOf("controls") == "B3-B2");
}
