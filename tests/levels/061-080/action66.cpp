/*
 * Drives level 66 by scripted taps, swipes and item uses, then checks kills, clips and which hint
 * steps count as done. Where a scenario takes a detour, it usually hands over to WinsByHints,
 * which also shows that the detour left the level solvable.
 */
#include "tests/levels/play.h"

PLAY(66, AnotherLanternKeepsTheHint) {
  player.Tap("lantern1");
  EXPECT(!player.IsDone("ClickLantern"));
  player.WinsByHints();
}

PLAY(66, WaterAndWireWaitForThePower) {
  player.Swipe("tape", Way::Left);
  player.Wait(1.5f);
  EXPECT(player.Shows("spray/DynamicParticle"));
  player.Swipe("vase", Way::Right);
  player.Tap("scissors");
  player.Use(66002, "wireRect");
  player.Wait(5);
  EXPECT(player.Kills() == 0);
  player.FollowHintsThrough("ClickElectricBtn");
  WAIT_UNTIL(player.IsDead("cook"));
  player.WinsByHints();
}

PLAY(66, APufferTappedAtTheShockStaysStill) {
  player.FollowHintsThrough("UseScissor");
  WAIT_UNTIL(player.ClipOf("puffer2") == "puffer_electric");
  player.Tap("puffer2");
  player.Wait(2);
  const float x = player.PlaceOf("puffer2").x;
  player.Wait(1);
  // The comparison is exact, so any drift at all in the second after the reading fails.
  EXPECT(player.PlaceOf("puffer2").x == x);
  player.WinsByHints();
}

PLAY(66, TheDoorGuardsTheButton) {
  player.Tap({"power", {0, 80}});
  EXPECT(!player.IsDone("ClickElectricBtn"));
}

PLAY(66, ThePaperTipOpensItsLantern) {
  player.Tap({300, 538});
  EXPECT(player.IsDone("ClickLantern"));
}

PLAY(66, WhoKnowsTheCodeNeedsNoHintToItsClue) {
  player.Tap("padlock");
  player.Wait(0.8f);
  // One entry per wheel, counted in upward swipes: wheel1 gets 3, wheel2 gets 1, wheel3 gets 4 and
  // wheel4 gets 2, ten in all.
  const int code[] = {3, 1, 4, 2};
  for (int wheel = 0; wheel < 4; ++wheel)
    for (int turn = 0; turn < code[wheel]; ++turn) {
      player.Swipe("wheel" + std::to_string(wheel + 1), Way::Up);
      player.Wait(0.5f);
    }
  player.AskForHint();
  EXPECT(player.Hinted() == "ClickElectricBtn");
  player.WinsByHints();
}

PLAY(66, APufferCanBeTakenWhileItIsPuffedUp) {
  player.FollowHintsThrough("UseScissor");
  WAIT_UNTIL(player.ClipOf("puffer2") == "puffer_electric");
  player.Wait(0.3f);
  player.Tap("puffer2", 2);
  player.WinsByHints();
}
