/*
 * Plays level 71 around three acts whose order decides the result: the hammer on the tv, the
 * spray, and the nails that are joined in the wall box. Losing runs strike or join too early, and
 * some also check that no more help is offered; others show that a blow, a swipe or an item out of
 * turn can be made good. Several checks depend on timing, so waits and clip names pin the moment
 * of an act.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int blueGloves = 71001, spray = 71004, hammer = 71005;

PLAY(71, LostByABlowOnTheWarmSet) {
  player.Tap("hammer");
  player.Use(hammer, "tv");
  // The waits add up, so help is asked for at 0.3, 1.2 and 2.2 s, once in each phase.
  for (const float seconds : {0.3f, 0.9f, 1.0f}) {  // the swing, the blow, the flight
    player.Wait(seconds);
    EXPECT(!Running::Hints().Help());
  }
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(71, LostByTheLightsBeforeTheFight) {
  player.Tap("hammer");
  player.Tap("spray");
  player.Wait(0.6f);
  player.Use(hammer, "tv");
  player.Use(spray, "tv");  // during the swing
  WAIT_UNTIL(player.ClipOf("screen") == "knocking_freezed");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(71, LostByTheWiresWithoutMist) {
  player.FollowHintsThrough("UsePen");
  player.Wait(5);
  player.Tap("boxFront");
  player.Drag("nailUpL", "nailUpR");
  EXPECT(!Running::Hints().Help());
  player.Loses();
  EXPECT(player.Kills() == 1);
}

PLAY(71, WrongSwipesAndWrongHandsCostNothing) {
  player.Swipe("sandbag", Way::Left);
  EXPECT(!player.IsDone("SandBag"));
  player.FollowHintsThrough("GetGlovesBlue");
  player.Use(blueGloves, "championNow");
  EXPECT(player.Has(blueGloves));
  player.WinsByHints();
}

PLAY(71, ABlowThatNobodyHearsCanBeTriedAgain) {
  player.FollowHintsThrough("BoxDragDownL");
  WAIT_UNTIL(player.Kills() == 2);
  player.Tap("hammer");
  player.Use(hammer, "tv");
  player.WinsByHints();
}

PLAY(71, TheIceCarriesABlowFromThePipe) {
  player.Tap("hammer");
  player.Use(hammer, "icyPipe");
  // Before UseFreezing the blow on the pipe does not spend the hammer, so the same item serves for
  // the second blow.
  EXPECT(player.Has(hammer));
  player.FollowHintsThrough("UseFreezing");
  player.Wait(2);
  player.Use(hammer, "icyPipe");
  player.Wins();
}

PLAY(71, ABlowOnTheWarmSetSpendsNoHammer) {
  player.FollowHintsThrough("atomizingBox");
  player.Tap("hammer");
  player.Tap("boxFront");
  player.Wait(0.5f);
  player.Use(hammer, "tv");
  player.Wait(0.8f);
  player.Drag("nailUpL", "nailUpR");  // before the two at the desk can run
  player.WinsByHints();
}

PLAY(71, TheWallBoxStaysOpenUnderTheHintForItsWires) {
  player.FollowHintsThrough("Box");
  player.AskForHint();
  player.Wait(0.3f);
  player.Tap("hostess");
  player.Wait(1);
  EXPECT(player.Hinted() == "BoxDragDownL");
  player.WinsByHints();
}

PLAY(71, TheSetFreezesOnce) {
  player.FollowHintsThrough("atomizingBox");
  player.Tap("spray");
  player.Tap("boxFront");
  player.Wait(0.5f);
  player.Drag("nailUpL", "nailUpR");
  player.Use(spray, "tv");
  // The loop ends only when the clip "freezing" appears; a look every 0.02 s catches a _freezed
  // clip that would come before it.
  while (player.ClipOf("screen") != "freezing") {
    EXPECT(!player.ClipOf("screen").ends_with("_freezed"));
    player.Wait(0.02f);
  }
}

PLAY(71, TheLampTakesTheSprayAsWell) {
  player.FollowHintsThrough("GetFreezing");
  player.Use(spray, {"light", {0, -90}});
  EXPECT(player.IsDone("UseFreezing"));
}
