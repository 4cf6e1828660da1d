/*
 * Plays level 43 around the iron link, the spear, the diver and the chest. The cases leave out a
 * step or take it too early and check who gets away and which clip the chest shows.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int spear = 43001;

PLAY(43, TheLooseWeightScaresThemOff) {
  player.Drag("ironLink", {360, -120});
  EXPECT(!player.IsDone("IronLink"));
  player.Tap("spear");
  player.Use(spear, "ironDownRect");
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(43, TheLinkFitsALittleBesideItsGap) {
  // The offset of 20 and -35 is about 40 units from the gap, and the link must still snap in.
  player.Drag("ironLink", {"ironPos", {20, -35}});
  EXPECT(player.IsDone("IronLink"));
  player.WinsByHints();
}

PLAY(43, WithoutTheOctopusTwoGetAway) {
  player.Tap("diver");
  player.Wait(0.6f);
  // The second order waits 0.6 s, since the diver takes none while he swims.
  player.Tap("diver");
  player.Tap("box");
  EXPECT(player.ClipOf("box") == "normal_open");
  player.LosesBeyondHelp();
  EXPECT(player.IsDead("frogman") && player.Kills() == 1);
}

PLAY(43, TheChestStaysShutInTheDark) {
  player.FollowHintsThrough("Diver");
  player.Wait(0.6f);
  player.Tap("diver", 2);  // and takes no second order on his way
  EXPECT(player.ClipOf("diverSpine") == "0-1");
  player.Tap("box");
  EXPECT(player.ClipOf("box") == "dark" && !player.IsDone("Box"));
  player.WinsByHints();
}
