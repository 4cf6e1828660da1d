/*
 * Plays level 56 through its tap, hand, wheel and valve, and through a phone call that comes too
 * late. Flood is the quick way to the flooded state, while the other runs check when the clue
 * appears and that it stays.
 */
#include "engine/drawing/group.h"
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
// Warm water must run before the hand is circled, and the wheel must be taken before it can go on
// the valve.
void Flood(LevelPlayer& player) {
  player.Swipe("tap", Way::Right);
  player.Wait(1.2f);
  player.Circle("hand", -120);
  player.Wait(1);
  player.Tap("wheel");
  player.Use(56001, "valve");
  player.Tap("wheelTop");
}
}  // namespace

PLAY(56, LostThoughThePhoneRingsLate) {
  Flood(player);
  player.Tap("dialPad");
  WAIT_UNTIL(player.ClipOf("cook") == "startle");
  for (const char* key : {"key5", "key0", "key8", "key3"}) player.Tap(key);
  player.Loses();
  EXPECT(player.Kills() == 2);
}

PLAY(56, ColdWaterShowsNoClue) {
  player.Tap("pizzaBox");
  player.Wait(1);
  player.Tap("cross");
  player.Swipe("tap", Way::Left);
  player.Wait(1.2f);
  player.Circle("hand", -300);
  player.Swipe("tap", Way::Right);
  // The hand circles further than in Flood, -300 against -120, yet with the tap turned left no
  // wheel appears.
  EXPECT(!player.IsDone("WaterOut") && !player.Shows("wheel"));
  player.WinsByHints();
}

PLAY(56, TheClueStaysOnTheMirror) {
  player.Swipe("tap", Way::Right);
  player.Wait(1.5f);
  player.Tap({"tap", {50, 0}});
  player.Wait(0.3f);
  EXPECT(!player.Shows("tapWater"));
  player.Swipe("tap", Way::Right);
  EXPECT(Running::Level().node.Find("mist")->Get<Group>()->alpha == 1);
  player.WinsByHints();
}
