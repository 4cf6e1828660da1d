/*
 * Plays level 2, where a log is hung in place, a rope is cut and palms are sawn down. The losing
 * cases skip the log or fell the right palm first, and check that no hint is offered from then on.
 * The others cut elsewhere, pull the blind the wrong way or tap the trunks, none of which may
 * spoil the level.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

namespace {
constexpr int saw = 2001, wood = 2002;

void FetchSaw(LevelPlayer& player) {
  player.Swipe("blind", Way::Up);
  player.Tap("saw");
}
}  // namespace

PLAY(2, LostByABlastWithoutTheLog) {
  player.Tap("wood");
  player.Cut("line2");
  EXPECT(!Running::Hints().Help());
  player.WaitFor("wreck");
  player.Use(wood, {"oilRect", {0, 0}});
  player.Wait(1);
  // The log is offered after the blast, so it must stay in hand and cannot save the level.
  EXPECT(player.Has(wood));
  player.Loses();
}

PLAY(2, LostByTheRightPalm) {
  FetchSaw(player);
  player.Use(saw, "trunkR");
  EXPECT(!Running::Hints().Help());
  player.Wait(2);
  // The right palm takes two victims but must not tick off SawDragEnd.
  EXPECT(player.Kills() == 2 && !player.IsDone("SawDragEnd"));
  player.Use(saw, "trunkL");  // too late: she is gone
  player.Loses();
  EXPECT(!player.IsDead("singer"));
}

PLAY(2, TheLogHitsWhereverARopeIsCut) {
  player.FollowHintsThrough("WoodDragEnd");
  player.Cut("line2", 0);
  WAIT_UNTIL(player.Kills() == 2);
  player.WinsByHints();
}

PLAY(2, ABlindOnlyMovesTheWayItIsPulled) {
  player.Swipe("blind", Way::Down);
  EXPECT(!player.Shows("saw") && !player.IsDone("blind"));
  player.Swipe("blindR", Way::Up);
  player.Tap("bone");
  player.WinsByHints();
}

PLAY(2, EverySecondTapDropsAHarmlessCoconut) {
  player.Tap("trunkL");
  player.Wait(1);
  EXPECT(player.ClipOf("singer") == "sing_song");
  player.Tap("trunkL");
  player.Tap("trunkR", 2);
  // One tap left her singing; the further taps make her look up, and two seconds later she sings
  // again unharmed.
  EXPECT(player.ClipOf("singer") == "lookup");
  player.Wait(2);
  EXPECT(player.ClipOf("singer") == "sing_song" && player.Kills() == 0);
}

PLAY(2, AFelledPalmStaysDown) {
  FetchSaw(player);
  player.Tap("trunkL");
  player.Use(saw, "trunkL");
  player.Tap({"palmL", {0, 200}});
  player.Wait(2);
  EXPECT(player.ClipOf("palmL") == "motion_b" && player.Kills() == 3);
}
