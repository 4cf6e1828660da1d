/*
 * Covers level 83, whose parts are a slider code, a chain of items that ends at the chair, and the
 * sweaters. GuessTheCode enters the code without any hint, so tests can reach the later items
 * directly. The others use things too early, undo steps or overshoot, and then check that the
 * hints still lead to a win.
 */
#include "tests/levels/play.h"

namespace {
void GuessTheCode(LevelPlayer& player) {
  player.Tap("power");
  // The code is blue two places right, yellow one and orange three; each swipe comes half a second
  // after the action before it.
  for (const char* slider : {"blue", "blue", "yellow", "orange", "orange", "orange"}) {
    player.Wait(0.5f);
    player.Swipe(slider, Way::Right);
  }
}
}  // namespace

PLAY(83, LostWhenTheBlanketComesTooLate) {
  player.Tap("blanket");
  GuessTheCode(player);
  player.Tap("clippers");
  player.Use(83003, "sheepRect");
  player.Tap("wool");
  player.Use(83004, "machineRect");
  player.Tap("clew");
  player.Swipe("trunk", Way::Left);
  player.Use(83005, "chairRect");
  WAIT_UNTIL(!player.Shows("rugPlace"));
  // rugPlace has gone by now, so the blanket is dropped at a plain position, and no rug may
  // appear.
  player.Use(83001, {70, -241});
  EXPECT(!player.Shows("rug"));
  player.Loses();
}

PLAY(83, WhoHasTheCodeIsSoldNoHintsForTheSweaters) {
  GuessTheCode(player);
  player.WinsByHints();
  EXPECT(player.Shows("yarn") && player.Shows("sweaterEvent1"));
}

PLAY(83, WithTheTrunkShutTheClewComesBack) {
  player.FollowHintsThrough("GetClew");
  // Shutting the trunk takes back the finished Trunk step. The clew then harms nobody at the
  // chair, and the hints have to fetch it again.
  player.Swipe("trunk", Way::Right);
  EXPECT(!player.IsDone("Trunk"));
  player.Use(83005, "chairRect");
  player.Wait(5);
  EXPECT(player.Kills() == 0);
  player.FollowHintsThrough("GetClewFloor3");
  player.WinsByHints();
}

PLAY(83, YarnAndWoolThatComeTooEarlyGoBack) {
  player.Tap("sweaterEvent1");
  player.WaitFor("closeUp1");
  player.Tap("closeUp1/cross");
  player.Swipe("sweaterEvent1", Way::Left);
  player.Tap("yarn");
  player.Use(83002, "sweaterRect3");
  player.Tap("clippers");
  player.Use(83003, "sheepRect");
  player.Tap("wool");
  player.Use(83004, "machineRect");
  // The shelf swipe counts, but yarn and wool used this early leave their own steps undone.
  EXPECT(player.IsDone("DragClothShelf") && !player.IsDone("UseWoolenYarn") &&
         !player.IsDone("UseSheepwool"));
  player.WinsByHints();
}

PLAY(83, HintsLeadASliderBack) {
  player.Tap("power");
  // Yellow belongs one place to the right, as in GuessTheCode; three swipes overshoot it, and the
  // hints must bring it back.
  for (int place = 1; place < 4; ++place) {
    player.Wait(0.5f);
    player.Swipe("yellow", Way::Right);
  }
  player.WinsByHints();
}

PLAY(83, BothWishesTakeWhatTheyShow) {
  player.Tap("blanket");
  player.Use(83001, "wish");
  player.Tap("clippers");
  player.Use(83003, "sheepWish");
  player.Wait(0.2f);
  EXPECT(player.Shows("rug") && !player.Shows("wish") && !player.Shows("sheepWish"));
  player.WinsByHints();
}

PLAY(83, ATapThatSlipsOpensTheSweater) {
  player.Wait(1);
  const Vec2 at = player.PlaceOf("sweaterEvent1");
  // A slip of 14 units to the left must still open the sweater as a tap does, although a left
  // swipe on the same spot is a different action.
  player.Drag(at, at + Vec2{-14, 0}, 0.1f);
  WAIT_UNTIL(player.IsDone("Sweater1"));
}
