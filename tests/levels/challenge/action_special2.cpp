/*
 * Plays level 1002 to its losses as well as its wins. Where a play needs it, hints bring the level
 * to a chosen step; then a move is made early, late or too often. The losing plays use the rocket
 * on the cannon and leave the rest to Loses, while the others finish by hints.
 */
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "tests/levels/play.h"

namespace {
constexpr int ball = 1002002, streamer = 1002003, rocket = 1002004;

// Each tap takes two frames and a pause of 0.1 s, so seven knives leave in about 0.9 s; the wait
// gives the last one time to land.
void Shoot(LevelPlayer& player, int knives) {
  player.Tap("sling", knives);
  player.Wait(0.8f);
}
}  // namespace

PLAY(1002, LostWithNobodyOnTheWire) {
  player.FollowHintsThrough("KnifeShoot");
  player.Use(rocket, "cannonRect");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(1002, LostWithNobodyBelow) {
  player.FollowHintsThrough("UseBalancingPole");
  player.Swipe("hand", Way::Up);
  EXPECT(!player.IsDone("Hand"));
  player.Wait(5);
  player.Use(rocket, "cannonRect");
  player.Loses();
  EXPECT(player.IsDead("dancer") && !player.IsDead("ringmaster"));
}

PLAY(1002, LostAtHerFirstStepOnTheWire) {
  player.Swipe("hand", Way::Down);
  player.FollowHintsThrough("UseBalancingPole");
  player.Wait(0.5f);
  player.Use(rocket, "cannonRect");
  player.Loses();
  EXPECT(player.IsDead("dancer"));
}

PLAY(1002, AKnifeInTheSkullStartsTheCountAgain) {
  player.FollowHintsThrough("UseKnife");
  Shoot(player, 7);
  EXPECT(player.Has(ball) && !player.Has(streamer));
  // The single knife must meet the skull, so it waits until that is low enough. The count then
  // starts from nothing: seven more give no streamer, the eighth does, and the tenth brings the
  // rocket.
  WAIT_UNTIL(player.PlaceOf("skull").y < -52);
  Shoot(player, 1);
  player.Wait(1);
  Shoot(player, 7);
  EXPECT(!player.Has(streamer));
  Shoot(player, 1);
  EXPECT(player.Has(streamer) && !player.Has(rocket));
  Shoot(player, 2);
  EXPECT(player.Has(rocket));
  player.WinsByHints();
}

PLAY(1002, TheLastBalloonFreesThePoleAndEndsItsTask) {
  // Six taps leave the count at 0 and the task open; the seventh changes both.
  player.Tap("balloon", 6);
  EXPECT(!player.IsDone("Ball") && Hub().m_TaskDataMgr->m_AirBallNum == 0);
  player.Tap("balloon");
  EXPECT(player.IsDone("Ball") && Hub().m_TaskDataMgr->m_AirBallNum == 1);
  player.WinsByHints();
}

PLAY(1002, TheSmallPrizesHarmNobody) {
  player.FollowHintsThrough("KnifeShoot");
  for (const int prize : {ball, streamer}) {
    player.Use(prize, "cannonRect");
    player.Wait(2);
  }
  EXPECT(player.ClipOf("cannon") == "2_niudan");  // the ball rolls on under the streamer
  for (const char* thing : {"hat", "bone", "poster"}) player.Tap(thing);
  player.Wait(2);
  EXPECT(!player.Has(ball) && !player.Has(streamer) && player.Kills() == 0);
  player.WinsByHints();
}

PLAY(1002, StartledOnHerPlatformSheDropsThePole) {
  player.FollowHintsThrough("KnifeShoot");
  player.FollowHintsThrough("GetBalancingPole");
  player.Wait(1);
  player.Use(rocket, "cannonRect");
  player.Use(1002005, "dancerRect");
  player.Loses();
  EXPECT(player.Shows("droppedPole"));
}
