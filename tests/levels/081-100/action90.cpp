/*
 * Tests level 90, in which a lever, three windows, a reel and a fish must come in the right order.
 * Early steps have to be refused without losing their hints or items.
 */
#include "tests/levels/play.h"

PLAY(90, LostOnAWholeCushion) {
  player.FollowHintsThrough("UseStick");
  player.Swipe("windowM", Way::Down);
  player.Swipe("windowR", Way::Up);
  player.Tap("lever");
  player.Loses();
  EXPECT(player.IsDead("fireman") && player.Kills() == 1);
  EXPECT(player.ClipOf("windowM") == "burst" && player.ClipOf("windowR") == "open");
}

PLAY(90, StepsThatComeTooEarlyKeepTheirHints) {
  player.Tap("lever");
  player.Swipe("windowL", Way::Up);
  player.Wait(0.5f);
  player.Circle("reel", 360);
  player.Circle("reel", -680);
  EXPECT(!player.IsDone("StickDown") && !player.IsDone("FishPole"));
  // After 360 one way and 680 back the pole step is still undone; 60 more, 740 back in all, lets
  // the fish be taken.
  player.Circle("reel", -60);
  player.Tap("fish");
  player.Use(90002, "catRect");
  EXPECT(player.Has(90002));
  player.WinsByHints();
}

PLAY(90, TheCushionBurstsWhileHeFalls) {
  player.FollowHintsThrough("GetFishSkeleton");
  player.Wait(1);
  player.Tap("lever");
  // The skeleton has to reach the cushion during the jump, after the lever.
  player.WaitFor("jumpingCat");
  player.Use(90003, "cushion");
  player.Wins();
}

PLAY(90, TheFishReachesTheThoughtOfItOnlyThroughAnOpenWindow) {
  const Spot inThought{"wish", {0, 62}};
  player.FollowHintsThrough("GetFish");
  player.Use(90002, inThought);
  // The same drop is refused here and accepted once windowR is up.
  EXPECT(player.Has(90002));
  player.Swipe("windowR", Way::Up);
  player.Use(90002, inThought);
  EXPECT(player.IsDone("UseFish"));
}
