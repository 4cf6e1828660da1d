#include "tests/levels/play.h"

namespace {
/// Rings, and waits for the answer of whoever comes.
void Ring(LevelPlayer& player) {
  player.Tap("bell");
  player.Wait(4);
}
}  // namespace

PLAY(35, LostWithoutTheGun) {
  Ring(player);
  player.Tap("arrowLeft");
  Ring(player);
  Ring(player);
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(35, TheWrongDonutKeepsTheCustomerWaiting) {
  player.Tap("arrowRight");
  player.Tap("bell");
  WAIT_UNTIL(!player.Shows("singerWish"));  // her frown takes its place
  player.Wait(2);
  Ring(player);
  EXPECT(player.Shows("singerWish") && player.Shows("served") && !player.IsDone("donutRight"));
  player.WinsByHints();
}

PLAY(35, TheGunStaysInTheLockedCabinet) {
  player.Tap({"gun", {0, 0}});
  EXPECT(!player.Has(35001) && !player.IsDone("GetGun"));
  player.WinsByHints();
}
