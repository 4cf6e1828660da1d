/*
 * Plays level 1003 with steps repeated or mixed up, and with the wheel standing or running. The
 * first three plays stray from the way and must still win by hints. The last two use the cowhide
 * in either state of the wheel and win without following another hint.
 */
#include "tests/levels/play.h"

namespace {
constexpr int shovel = 1003001, fullShovel = 1003002, sprout = 1003003;
}

PLAY(1003, TheDoorWaitsForAllThreeSkulls) {
  player.Swipe("track1", Way::Down);
  player.Swipe("track2", Way::Up);
  player.Swipe("track3", Way::Up);
  player.Wait(3);
  EXPECT(!player.CanTouch("shovel"));
  player.FollowHintsThrough("GetShovel");
  player.Swipe("track1", Way::Down);
  EXPECT(player.ClipOf("skull1") == "2to1");
  player.WinsByHints();
}

PLAY(1003, ASecondDigAndAHalfFullPotAreMisses) {
  player.FollowHintsThrough("UseShovelFull");
  player.Use(sprout, "potRect");
  player.Use(shovel, "sproutRect");
  EXPECT(player.Has(sprout) && player.Has(shovel));
  player.WinsByHints();
}

PLAY(1003, AShovelFilledOnceTooOftenIsEmptiedToDig) {
  player.FollowHintsThrough("GetShovel");
  // Two rounds of filling and pouring come first; the third filling has no pour, so the hint must
  // start from a full shovel.
  for (int pours = 0; pours < 2; ++pours) {
    player.Use(shovel, "bedRect");
    player.Use(fullShovel, "potRect");
  }
  player.Use(shovel, "bedRect");
  player.AskForHint();
  EXPECT(player.Hinted() == "UseShovelFull");
  player.WinsByHints();
}

PLAY(1003, TheHunterIsSafeWhileTheWheelStands) {
  player.FollowHintsThrough("UseCowhide");
  player.Wait(7);
  EXPECT(player.Kills() == 1 && player.ClipOf("dummy") == "crash");
  player.Tap("switch");
  player.Wins();
}

PLAY(1003, WithTheWheelRunningHisFirstStabIsHisLast) {
  player.Tap("switch");
  player.FollowHintsThrough("UseCowhide");
  player.Wait(1.8f);
  EXPECT(player.Kills() == 3);
  player.Wins();
}
