/*
 * Plays level 41, where the balloon lifts the grandfather and the birds must be free before it
 * does. The last case plays the shooting task on its own and watches its gift count.
 */
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "tests/levels/play.h"

constexpr int coin = 41001, balloon = 41003;

PLAY(41, WithoutTheBirdsTheSellerGetsAway) {
  player.FollowHintsThrough("GetAirBall");
  player.Use(balloon, "grandfather/Move");
  player.LosesBeyondHelp();  // a hint to free them would come too late
  EXPECT(player.Kills() == 2);
}

PLAY(41, BirdsThatAreFreedTooLateStayHome) {
  player.FollowHintsThrough("GetAirBall");
  player.Use(balloon, "grandfather/Move");
  // At this height he is already rising, and the birds no longer reach the seller.
  WAIT_UNTIL(player.PlaceOf("grandfather/Move").y > 100);
  player.Tap("birdTree");
  player.Loses();
  EXPECT(!player.IsDead("seller"));
}

PLAY(41, NoBalloonWithoutPaying) {
  player.Tap("balloons");
  player.Wait(1);
  EXPECT(!player.Has(balloon) && !player.IsDone("GetAirBall"));
  player.WinsByHints();
}

PLAY(41, NineHitsDoTheTaskAndACoinBuysNothing) {
  player.Tap("gun");
  player.Wait(1);
  EXPECT(Hub().m_TaskDataMgr->m_GiftNum == 0);
  // The number of shots needed is not fixed, so the loop runs until the gift count moves. The
  // bound of 120 ends it if that never happens.
  for (int shot = 0; shot < 120 && Hub().m_TaskDataMgr->m_GiftNum == 0; ++shot) {
    player.Tap("gun");
    player.Wait(0.55f);
  }
  EXPECT(Hub().m_TaskDataMgr->m_GiftNum == 1);
  player.Wait(3);
  player.Tap("giftA/CoinEvent");
  player.Tap("giftB/CoinEvent");
  player.Use(coin, "airBallRect");
  player.Tap("balloons");
  player.Wait(1);
  EXPECT(!player.Has(coin) && !player.Has(balloon) && !player.Shows("giftB/CoinEvent"));
}
