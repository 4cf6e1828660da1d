/*
 * Plays level 1004 with items set down in odd places and tools used out of turn. Drag moves the
 * items, and IsIn reads back where the level let them stay; clips and kills show the rest. All
 * plays but the last then win by hints; the last stops once the shelf has slid, to see that both
 * items kept their places.
 */
#include "tests/levels/play.h"

namespace {
constexpr int stick = 1004002;

// Compares places, because a drag only lets go of an item and the level decides where it stays.
bool IsIn(LevelPlayer& player, const char* item, const char* slot) {
  return Distance(player.PlaceOf(item), player.PlaceOf(slot)) < 50;
}
}  // namespace

PLAY(1004, AFullShelfOnlyWobbles) {
  // An offset is taken as it is, without a search for a free point: the finger goes down 60 left
  // of and 60 above the shelf's place.
  player.Swipe({"shelf", {-60, 60}}, Way::Right);
  EXPECT(player.ClipOf("shelf") == "2_huang" && !player.IsDone("SlideShelf"));
  player.WinsByHints();
}

PLAY(1004, TheSwordNeedsTheWholeLowerRow) {
  player.Drag("SwordItem", "BigSlot4");
  EXPECT(IsIn(player, "SwordItem", "BigSlot2"));
  player.Drag("CointPotItem", "SmallSlot3");
  player.Drag("IronItem", "SmallSlot1");
  player.FollowHintsThrough("GetStick");
  player.Drag("SwordItem", "BigSlot4");
  EXPECT(IsIn(player, "SwordItem", "BigSlot2") && IsIn(player, "CointPotItem", "SmallSlot3"));
  player.WinsByHints();
}

PLAY(1004, TheLampMayComeBeforeTheShelf) {
  player.FollowHintsThrough("GetStick");
  player.Use(stick, "fanRect");
  player.Use(stick, "lightRect");
  player.Wait(4);
  EXPECT(player.Kills() == 2 && player.Shows("liveWires") && !player.Shows("liveShelf") && player.Has(stick));
  player.WinsByHints();
}

PLAY(1004, WithoutPowerTheStickDoesNothing) {
  player.Tap("pliers");
  player.Use(1004001, "pliersRect");
  player.Tap("stick");
  player.Use(stick, "fanRect");
  player.Use(stick, "lightRect");
  EXPECT(!player.IsDone("UseStick") && !player.IsDone("UseStick2"));
  player.WinsByHints();
}

PLAY(1004, TheChestFillsThePigAndTheIron) {
  player.Tap("chest");
  player.Wait(1);
  player.Drag("coin", "CointPotItem");
  player.Drag("baton2", "IronItem");
  player.Drag("IronItem", "SmallSlot1");
  EXPECT(player.IsDone("DragCoin") && player.ClipOf("IronItem") == "2_zhuang1");
  player.Drag("baton1", "IronItem");
  EXPECT(player.ClipOf("IronItem") == "4_zhuang2" && IsIn(player, "IronItem", "SmallSlot1"));
  player.Tap("bone");
  player.WinsByHints();
}

PLAY(1004, PigAndIronMayStandInEitherPlace) {
  player.FollowHintsThrough("GetStick");
  player.Drag("CointPotItem", "SmallSlot2");
  player.AskForHint();
  EXPECT(player.Hinted() == "DragStickIron");
  player.FollowHintsThrough("SlideShelf");
  EXPECT(IsIn(player, "CointPotItem", "SmallSlot2") && IsIn(player, "IronItem", "SmallSlot1"));
}
