/*
 * Plays level 40, where the cake sets off the mice and the banknote has to reach the businessman
 * in time. The cases pay him at different moments, and the hints fall silent while he cannot be
 * helped by one.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
constexpr int coin = 40001, cake = 40002, banknote = 40003;

void BaitTheMice(LevelPlayer& player) {
  player.Tap("arcade");
  player.Tap("coin");
  player.Use(coin, "slot");
  player.Tap("cake");
  player.Use(cake, "bait");
}
}  // namespace

PLAY(40, LostWhenTheMoneyComesTooLate) {
  player.FollowHintsThrough("GetMoney");
  BaitTheMice(player);
  // Two are dead by now, so the payment comes too late and its step must not count.
  WAIT_UNTIL(player.Kills() == 2);
  player.Use(banknote, "businessman");
  player.Loses();
  EXPECT(!player.IsDone("UseMoney"));
}

PLAY(40, HeCanBePaidWhileTheMiceRun) {
  BaitTheMice(player);
  EXPECT(!Running::Hints().Help());
  player.Tap("sign");
  player.Tap("banknote");
  // With the banknote in hand there is a hint again, and following this one is enough to win.
  player.FollowHint();
  player.Wins();
}

PLAY(40, TheBoatStrikesHimOneStepFromTheQueue) {
  player.FollowHintsThrough("GetMoney");
  BaitTheMice(player);
  WAIT_UNTIL(player.ClipOf("sailor") == "startle");
  player.Wait(2.05f);
  EXPECT(!Running::Hints().Help());
  player.Use(banknote, "businessman");
  player.Wins();
}

PLAY(40, TheSignHasOneBanknote) {
  player.FollowHintsThrough("GetMoney");
  player.Tap("sign");
  player.Wait(3);
  EXPECT(player.ClipOf("sign") == "dianji");
}

PLAY(40, Twin, "Action/Action40") { player.WinsByHints(); }

PLAY(40, TheWholePusherTakesTheCoin) {
  player.FollowHintsThrough("GetCoin");
  player.Use(coin, {"pusher", {-60, 70}});
  EXPECT(player.IsDone("UseCoin"));
  player.WinsByHints();
}
