/*
 * Plays level 74, whose endings depend on which rope is cut, which gas valves are opened with the
 * pliers and which gong is struck. Three of the four losing runs start through GetPliers and then
 * leave out or misplace something, told apart by Kills or IsDead. One long run makes many wrong
 * turns in a row and must still be won by hints.
 */
#include "tests/levels/play.h"

constexpr int hammer = 74002, pliers = 74003, drumstick = 74004;

PLAY(74, LostByTheRightLantern) {
  player.Tap("drumstick");
  player.Cut("ropeRight", 0.5f);
  player.Wait(1.5f);
  player.Use(drumstick, "gongRight");  // who flees does not hear it
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(74, LostWithOneFloorShut) {
  player.FollowHintsThrough("GetPliers");
  player.Use(pliers, {"outlineDown", {0, 90}});  // the outline counts as the valve
  player.Wait(1.2f);
  player.Cut("ropeLeft", 0.1f);
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(74, HintsWinAfterAllTheWrongTurns) {
  player.Tap("bin");
  player.Tap("pliers");
  EXPECT(!player.IsDone("Rubbish") && !player.IsDone("GetPliers"));
  player.FollowHintsThrough("GetHummer");
  for (const char* glass : {"tigerCase", "statueCase", "jadeCase"}) {
    player.Use(hammer, glass);
    player.Wait(1.2f);
    // The glass breaks but the step stays open, because none of these three cases is the one the
    // hint wants.
    EXPECT(player.ClipOf(glass) == "broken" && !player.IsDone("UseHummer"));
  }
  player.Tap("tiger");
  EXPECT(player.ClipOf("tiger") == "action");
  player.FollowHintsThrough("GetPliers");
  player.Use(pliers, "gasDown");
  player.Tap("drumstick");
  player.Use(drumstick, "gongRight");
  player.WinsByHints();
}

PLAY(74, LostWhenTheSignMissesTheStroller) {
  player.FollowHintsThrough("GetPliers");
  // Both valves are opened here, which gives two kills against the one of LostWithOneFloorShut.
  for (const char* gas : {"gasUp", "gasDown"}) {
    player.Use(pliers, gas);
    player.Wait(1.2f);
  }
  player.Cut("ropeLeft", 0.1f);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(74, LostWhenNobodyIsLeftToFlee) {
  player.FollowHintsThrough("GetPliers");
  player.Use(pliers, "gasDown");
  player.Wait(1.2f);
  player.Tap("drumstick");
  player.Use(drumstick, "gongLeft");
  player.Wait(4);
  player.Cut("ropeLeft", 0.1f);
  player.Loses();
  EXPECT(player.IsDead("stroller") && !player.IsDead("collector"));
}
