/*
 * Plays level 58, where cut wires, the power lever and the slot machine's rod decide between a
 * power cut, a blast and a win. PrepareTheOverload does the wiring without the hints, so that runs
 * can pull the lever at a moment of their own choosing.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
// Makes both cuts and opens the fuse box but leaves the lever alone, so the caller decides when
// the blast comes.
void PrepareTheOverload(LevelPlayer& player) {
  player.Tap("chest");
  player.Wait(1.5f);
  player.Tap("pliers");
  player.Use(58002, "cut2");
  player.Wait(1);
  player.Use(58002, "cut1");
  player.Tap("fuseBox");
}
}  // namespace

PLAY(58, LostByAPowerCut) {
  player.FollowHintsThrough("UsePliers");
  player.Tap("fuseBox");
  player.Swipe("powerLever", Way::Right);
  EXPECT(!Running::Hints().Help());
  player.Loses();
  // With a single cut the main machine outlasts the lever; after both cuts, in
  // LostByABlastBeforeTheJackpot, it is gone.
  EXPECT(player.Kills() == 0 && player.Shows("main"));
}

PLAY(58, LostByABlastBeforeTheJackpot) {
  PrepareTheOverload(player);
  player.Swipe("powerLever", Way::Right);
  player.Loses();
  EXPECT(player.Kills() == 0 && !player.Shows("main"));
}

PLAY(58, TheBlastKillsWhoIsAlmostThere) {
  PrepareTheOverload(player);
  player.FollowHintsThrough("SlidePullRod");
  player.FollowHint();
  player.Wait(4);
  player.Swipe("rod", Way::Down);
  // These 1.1 seconds bring the banker near enough to die alone; pulling the lever sooner or later
  // changes who is struck.
  player.Wait(1.1f);
  player.Swipe("powerLever", Way::Right);
  player.Loses();
  EXPECT(player.IsDead("banker") && player.Kills() == 1);
}

PLAY(58, TheJackpotCallsNobodyBack) {
  player.Tap("fuseBox");
  player.FollowHintsThrough("SlidePullRod");
  player.FollowHint();
  player.Wait(4);
  // The lever comes before the rod here, the reverse of TheBlastKillsWhoIsAlmostThere.
  player.Swipe("powerLever", Way::Right);
  player.Swipe("rod", Way::Down);
  player.Loses();
}

PLAY(58, MissedCoinsAndIdlePullsCostNoHint) {
  player.FollowHintsThrough("GetGameCoin");
  for (int time = 0; time < 3; ++time) {
    // The coin is dropped on a bare spot, so the rod is pulled for nothing.
    player.Use(58001, {0, 700});
    player.Swipe("rod", Way::Down);
  }
  EXPECT(!player.IsDone("UseGameCoin"));
  player.WinsByHints();
}

PLAY(58, ACutTakesItsMarkAwayAndTheBlastLeavesTheCoins) {
  player.FollowHintsThrough("UsePliers");
  player.Wait(1);
  EXPECT(!player.Shows("cut1") && player.Shows("cut2"));
  player.WinsByHints();
  EXPECT(player.Shows("jackpot"));
}

PLAY(58, ACutMachineStaysDark) {
  player.Tap("chest");
  player.Wait(1.5f);
  player.Tap("pliers");
  player.Use(58002, "cut1");
  WAIT_UNTIL(player.ClipOf("left/case") == "system_down");
  // One look could fall between two flickers, so the clip is read twenty times over about four
  // seconds.
  for (int look = 0; look < 20; ++look) {
    player.Wait(0.2f);
    EXPECT(player.ClipOf("left/case") == "system_down");
  }
}

PLAY(58, WithoutPowerTheLeverMovesNothing) {
  player.FollowHintsThrough("UseGameCoin");
  player.Wait(2.2f);
  player.Tap("fuseBox");
  player.Swipe("powerLever", Way::Right);
  player.Wait(0.9f);
  player.Swipe("rod", Way::Down);
  player.Wait(0.5f);
  EXPECT(player.ClipOf("main/case") == "system_down");
}

PLAY(58, ADoubleTapOnTheFuseBoxOnlyOpensIt) {
  player.Tap("fuseBox");
  player.Wait(0.3f);
  player.Tap("powerLever");
  // The tap after 0.3 seconds must do nothing, and the one half a second later must move the
  // lever.
  player.Wait(0.5f);
  EXPECT(!player.IsDone("SlideElectricityPullRod"));
  player.Tap("powerLever");
  EXPECT(player.IsDone("SlideElectricityPullRod"));
}
