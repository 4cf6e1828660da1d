/*
 * Plays level 5, where a wheel fitted to a socket starts the water and swapping two door signs
 * sends people into it. The helper fits the wheel, and the cases then swap the signs after 0.7 or
 * 8 seconds, peek behind a door or leave the rest to the hints. Too early a swap loses although
 * three die.
 */
#include "tests/levels/play.h"

namespace {
void FitTheWheel(LevelPlayer& player) {
  player.Tap("bucket");
  player.Tap("grate");
  // Straight after the bucket the grate must not respond; 4.5 seconds later the same tap has to
  // open the way to the wheel.
  EXPECT(!player.IsDone("BarClick"));
  player.Wait(4.5f);
  player.Tap("grate");
  player.Tap("wheel");
  player.Use(5001, "socket");
}
}  // namespace

PLAY(5, LostWhenTheWaterMeetsThemAtTheDoor) {
  FitTheWheel(player);
  player.Wait(0.7f);
  player.Drag("boySign", "girlSign");
  player.Loses();
  EXPECT(player.Kills() == 3);
}

PLAY(5, TheyWalkIntoJetsThatAlreadyRun) {
  FitTheWheel(player);
  player.Wait(8);
  // Three are dead here as in the lost case, but the level stays open because the signs are still
  // to be swapped.
  EXPECT(player.Kills() == 3 && !player.IsOver());
  player.Drag("boySign", "girlSign");
  EXPECT(player.IsDone("girlDrag"));
  player.Wins();
}

PLAY(5, TheHintForTheSignsWaitsForTheWater) {
  FitTheWheel(player);
  player.WinsByHints();
}

PLAY(5, APeekDoesNotShutTheDoorOnAJet) {
  FitTheWheel(player);
  player.Wait(4.1f);
  player.Tap("doorRed1");
  WAIT_UNTIL(player.IsDead("dancer"));
  EXPECT(player.ClipOf("doorRed1") == "open");
}

PLAY(5, TheThoughtOfTheSignTakesIt) {
  player.Drag("boySign", "wish");
  EXPECT(player.IsDone("girlDrag"));
  player.WinsByHints();
}

PLAY(5, SideShows) {
  const Vec2 nail = player.PlaceOf("girlSign");
  player.Drag("girlSign", {0, 0});
  // Dropped on nothing, the sign must return to within one unit of its nail and leave the step
  // undone.
  EXPECT(Distance(player.PlaceOf("girlSign"), nail) < 1 && !player.IsDone("girlDrag"));
  player.Tap("doorRed2");
  EXPECT(player.ClipOf("doorRed2") == "ajar");
  player.Tap("doorBlueL");
  EXPECT(player.ClipOf("swimmer") == "startle");
  player.Tap("mirrorF/glass");
  player.Wait(0.6f);
  EXPECT(player.ClipOf("doorBlueL") == "close");
  EXPECT(player.Shows("mirrorF/cracks") && !player.Shows("mirrorM/cracks"));
}

PLAY(5, Twin, "Action/Action5") { player.WinsByHints(); }
