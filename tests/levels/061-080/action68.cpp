/*
 * Plays level 68, where a chain of box, egg and football is set off with different things prepared
 * or left out. TakeEgg and SetOffTheChain hold the shared moves; what a scenario does before them,
 * such as filling the bucket or starting the record, decides the ending it expects. The rest
 * checks that misplaced things can be taken back and the level still won.
 */
#include "tests/levels/play.h"

constexpr int football = 68001, box = 68002, egg = 68003, bucket = 68004, waterBucket = 68005;

static void TakeEgg(LevelPlayer& player) {
  player.Tap("machine");
  player.Tap("egg");
}

static void SetOffTheChain(LevelPlayer& player) {
  player.Tap("box");
  player.Use(box, "boxPlace");
  TakeEgg(player);
  player.Use(egg, "eggPlace");
  // The football comes last, once box and egg lie in their places, since it sets the rest going.
  player.Tap("football");
  player.Use(football, "funnel");
}

PLAY(68, LostWithAnEmptyBucket) {
  SetOffTheChain(player);
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(68, LostWithoutMusic) {
  player.FollowHintsThrough("ClickWaterHome");
  player.Wait(19);
  // After the long wait this tap yields waterBucket, not the empty bucket.
  player.Tap("bucket");
  player.Use(waterBucket, "edge");
  SetOffTheChain(player);
  player.Loses();
  EXPECT(player.IsDead("doorman") && !player.IsDead("dancer"));
}

PLAY(68, WhoFleesDoesNotTurnBackForMusic) {
  player.Tap("recordPlayer");
  player.Wait(0.5f);
  player.Circle("record", -360);
  player.Tap("needle");
  player.Tap("cross");
  SetOffTheChain(player);
  player.Wait(1.5f);
  player.Tap("recordPlayer");
  player.Wait(0.4f);
  player.Use(68006, "needlePlace");
  player.Loses();
}

PLAY(68, AnEmptyBucketCanBeTakenAgain) {
  player.Tap("bucket");
  player.Use(bucket, "edge");
  player.WinsByHints();
}

PLAY(68, AChainWithoutTheBucketCanBeSetUpAgain) {
  player.Tap("bucket");
  SetOffTheChain(player);
  player.FollowHintsThrough("GetBoxInBoard");
  WAIT_UNTIL(player.Has(box));
  player.FollowHintsThrough("GetEggInFloor");
  WAIT_UNTIL(player.Has(egg));
  player.WinsByHints();
}

PLAY(68, AnEggBlocksTheChute) {
  TakeEgg(player);
  player.Use(egg, "funnel");
  player.Tap("football");
  player.Use(football, "funnel");
  // The egg in the funnel keeps the ball out, so the ball stays with the player.
  EXPECT(player.Has(football));
  player.FollowHintsThrough("GetEggInSign");
  WAIT_UNTIL(player.Has(egg));
  player.WinsByHints();
}

PLAY(68, ChuteTapAndRecordTakeTheirThingsAnywhere) {
  player.Tap("bucket");
  player.Use(bucket, {-311, -420});  // on the mouth of the tap
  player.FollowHintsThrough("GetPointer");
  player.Use(68006, "record");
  player.Tap("football");
  player.Use(football, {-466, 400});  // on the foot of the pipe
  EXPECT(player.IsDone("UseBucket") && player.IsDone("UsePointer") && player.IsDone("UseFootball"));
  player.WinsByHints();
}
