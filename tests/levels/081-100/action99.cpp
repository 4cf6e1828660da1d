/*
 * Tests level 99 around the items used on the gas can and the letter, where the order and the
 * pauses decide how it ends. FollowHintsThrough brings a play to the step it varies, and a refused
 * item must stay in hand.
 */
#include "tests/levels/play.h"

PLAY(99, LostWhileTheCookMindsHisCan) {
  player.FollowHintsThrough("GetGun");
  player.Swipe("leftPlate", Way::Left);
  player.Wait(1);
  // The left plate alone does not free the dart; the right one must go too.
  EXPECT(!player.CanTouch("dart"));
  player.Swipe("rightPlate", Way::Right);
  player.Tap("dart");
  player.Use(99004, "gasCanRect");
  // It follows 99004 with no pause, so the can refuses it.
  player.Use(99002, "gasCanRect");
  EXPECT(player.Has(99002));
  player.Loses();
}

PLAY(99, LostAtTheLetterBeforeTheBlast) {
  player.FollowHintsThrough("GetGun");
  player.Use(99002, "letterRect");
  player.Loses();
}

PLAY(99, TheBlastDoesNotCallTheDoormanBack) {
  player.FollowHintsThrough("UseDart");
  player.Use(99002, "letterRect");
  player.Wait(3.2f);
  player.Use(99002, "gasCanRect");
  player.Loses();
  EXPECT(player.Kills() == 3);
}

PLAY(99, TheDoorsGuardTheColdBox) {
  player.Tap("call");
  player.Wait(0.5f);
  player.Tap({"coldBox", {0, 50}});
  EXPECT(!player.IsDone("ClickColdBox") && player.ClipOf("lift") == "3_close");
  player.Tap("stick");
  player.Use(99001, {"doorway", {0, 0}});
  EXPECT(player.Has(99001) && !player.IsDone("UseStick"));
  player.WinsByHints();
}

PLAY(99, AWholeCanTakesNoShot) {
  player.FollowHintsThrough("GetGun");
  player.Use(99002, "gasCanRect");
  EXPECT(player.Has(99002) && !player.IsDone("UseGun"));
  player.WinsByHints();
}
