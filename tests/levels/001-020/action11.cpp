#include "tests/levels/play.h"

PLAY(11, LostAtTheFarLegs) {
  player.Tap("saw");
  player.Use(11001, "woodLeg1");
  player.Loses();
}

PLAY(11, ASawThatMissesGoesBack) {
  player.FollowHintsThrough("GetSaw");
  player.Use(11001, {0, 600});
  EXPECT(player.Has(11001) && !player.IsDone("UseSaw"));
  player.WinsByHints();
}
