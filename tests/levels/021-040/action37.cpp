/*
 * Plays level 37 around the lift, the bucket and the robot's button. The cases try steps before
 * they are due or with imprecise gestures, and read the clips to see what the level made of them.
 */
#include "tests/levels/play.h"

constexpr int heart = 37002, disc = 37003;

PLAY(37, TheHeartWaitsForTheLift) {
  player.FollowHintsThrough("GetHeart");
  player.Use(heart, "heartRect");
  EXPECT(player.Has(heart) && !player.IsDone("UseHeart"));
  // Only the downward swipe moves the lift; the upward one must not count as the step.
  player.Swipe("scientist", Way::Up);
  EXPECT(!player.IsDone("MoveLift"));
  player.Swipe("scientist", Way::Down);
  EXPECT(player.IsDone("MoveLift"));
  player.WinsByHints();
}

PLAY(37, TheBucketRattlesAndTipsEitherWay) {
  player.Tap("bucket");
  EXPECT(player.ClipOf("pail") == "click" && !player.CanTouch("disc"));
  player.Swipe("bucket", Way::Left);
  player.Tap("disc");
  player.WinsByHints();
}

PLAY(37, TheScreenShowsTheDiscToTheEnd) {
  player.Swipe("bucket", Way::Left);
  player.Tap("disc");
  player.Use(disc, "drive");
  player.FollowHintsThrough("UseHeart");
  player.Wait(1);
  EXPECT(player.ClipOf("screen") == "huaping_shan");
}

PLAY(37, ASlowSwipeTipsTheBucket) {
  // This swipe covers 100 units in a whole second. The slip in the last case covers just 15 in 0.1
  // s and must tip the bucket too.
  player.Drag({"bucket", {-40, 70}}, {"bucket", {60, 70}}, 1);
  EXPECT(player.IsDone("SlideBucket"));
}

PLAY(37, TheRobotTriesWhatItHas) {
  player.Tap("button");
  EXPECT(player.ClipOf("screen") == "nopower_shan");
  player.FollowHintsThrough("UseWheel");
  player.Tap("button");
  EXPECT(player.ClipOf("robot") == "open1");
  player.FollowHintsThrough("GetCdCard");
  player.Wait(1);
  // The disc is in hand but not yet in the drive, so the robot falls back to idle2 and the step
  // stays open.
  player.Tap("button");
  EXPECT(player.ClipOf("robot") == "idle2" && !player.IsDone("ClickControlBtn"));
  player.Use(disc, "drive");
  player.Tap("button");
  player.Wait(1.4f);
  EXPECT(player.ClipOf("robot") == "attack" && !player.CanTouch("button"));
  player.Wins();
}

PLAY(37, ATapThatSlipsTipsTheBucketForGood) {
  const Vec2 at = player.PlaceOf("bucket") + Vec2{-20, 70};
  player.Drag(at, at + Vec2{15, 0}, 0.1f);
  player.Wait(2);
  EXPECT(player.ClipOf("pail") == "daoxia");
}
