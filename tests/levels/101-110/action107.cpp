/*
 * Tests level 107, where a word is laid from letter tiles in five slots, two of them filled by
 * pairs of half tiles. OpenPanelWithTheA fetches the A and opens the panel, and IsAt tells whether
 * a tile lies in a slot. The plays drop tiles in wrong places or on each other, then finish by
 * hints or by completing the word without the ray gun.
 */
#include "tests/levels/play.h"

namespace {
void OpenPanelWithTheA(LevelPlayer& player) {
  player.Swipe("bars", Way::Right);
  player.Tap("switch");
  player.Tap("letterA");
  player.Tap("console");
  player.Wait(0.5f);
}

bool IsAt(LevelPlayer& player, const char* tile, const char* slot) {
  const Vec2 off = player.PlaceOf(tile) - player.PlaceOf(slot);
  // Half tiles lie beside the slot's middle, as the drops 12 to either side further down show, so
  // 12 passes the limit of 13 across, while the height must match within 1.
  return std::abs(off.x) < 13 && std::abs(off.y) < 1;
}
}  // namespace

PLAY(107, LostWithoutTheRayGun) {
  OpenPanelWithTheA(player);
  player.Use(107002, "slot0");
  // Slots 3 and 4 each take two halves, so six tiles fill the four slots left beside the A.
  for (const auto& [tile, slot] : {std::pair{"tileL", "slot1"},
                                   {"tileI", "slot2"},
                                   {"tileEI", "slot3"},
                                   {"tileEO", "slot3"},
                                   {"tileNR", "slot4"},
                                   {"tileNL", "slot4"}})
    player.Drag(tile, slot);
  player.Loses();
  EXPECT(player.IsDead("alien") && !player.IsDead("guard"));
}

PLAY(107, HintsSortAWrongWord) {
  OpenPanelWithTheA(player);
  player.Use(107002, "slot4");
  player.Drag("tileL", "slot0");
  player.Drag("tileEI", {"slot0", {20, 20}});
  // Dropped 20 off in both directions on a slot that already holds tileL, the tile must still snap
  // into place.
  EXPECT(IsAt(player, "tileEI", "slot0"));
  player.Drag("tileI", "slot0");
  // The slot is taken by a half tile, and tileI must end up below the board's middle.
  EXPECT(player.PlaceOf("tileI").y < player.PlaceOf("board").y);
  player.Drag("tileNL", "slot1");
  player.Drag("tileNR", "slot1");
  player.WinsByHints();
}

PLAY(107, ALetterMayBeDroppedOnAnother) {
  OpenPanelWithTheA(player);
  player.Drag("tileI", "slot1");
  player.Drag("tileL", {"slot1", {20, 20}});
  player.Drag("tileI", "slot2");
  EXPECT(IsAt(player, "tileL", "slot1") && IsAt(player, "tileI", "slot2"));
  player.Drag("tileNR", "slot3");
  player.Drag("tileEO", "slot3");
  player.WinsByHints();
}

PLAY(107, BothHalvesLieInTheSlotOnceAWrongLetterLeavesIt) {
  OpenPanelWithTheA(player);
  player.Use(107002, "slot0");
  player.Drag("tileL", "slot3");
  player.Drag("tileEO", {"slot3", {0, 0}});
  player.Drag("tileEI", {"slot3", {0, 0}});
  player.Drag("tileI", "slot4");
  player.Drag("tileNR", {"slot4", {12, 0}});
  player.Drag("tileNL", {"slot4", {-12, 0}});
  player.Drag("tileL", "slot1");
  player.Drag("tileI", "slot2");
  player.Loses();  // the tank is open, and there is no ray gun
}

PLAY(107, AHintFollowsATileThatFellShort) {
  player.FollowHintsThrough("GetA");
  player.FollowHint();
  player.FollowHint();
  player.AskForHint();
  // The tile is let go on the board and not in a slot, while its hint is showing.
  player.Drag("tileL", {"board", {0, 0}});
  player.WinsByHints();
}

PLAY(107, TheANeedsTheOpenPanel) {
  player.FollowHintsThrough("GetA");
  player.Use(107002, {-340, 500});
  // The panel was never opened here, so the A must be refused and kept.
  EXPECT(player.Has(107002));
  player.WinsByHints();
}

PLAY(107, TheBarsTheWrongWayKeepTheirHint) {
  player.Swipe("bars", Way::Left);
  EXPECT(!player.IsDone("WindowFenct"));
  player.Tap({290, 500});  // at the switch behind them
  EXPECT(!player.IsDone("WaringSwich"));
  player.WinsByHints();
}

PLAY(107, TheAlienWaitsForTheLasers) {
  player.Swipe("mount", Way::Right);
  player.FollowHintsThrough("GetDropGun");
  player.Wait(12);
  // Twelve seconds pass without the pistol in place: one death so far, and the mount takes no more
  // touches.
  EXPECT(player.Kills() == 1 && !player.CanTouch("mount"));
  player.Use(107003, "pistolPlace");
  player.Wins();
}

PLAY(107, ATileThatAHintWantsStaysOnTop) {
  player.FollowHintsThrough("GetA");
  player.Tap("console");
  player.Wait(0.5f);
  player.Drag("tileL", "slot2");
  player.Drag("tileNL", {"slot2", {20, 20}});
  player.FollowHint();
  player.AskForHint();
  // tileNL was dropped over tileL in the same slot, yet this drag must get hold of tileL.
  player.Drag("tileL", {"slot2", {10, 10}});
  player.WinsByHints();
}
