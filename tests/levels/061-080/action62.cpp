#include "tests/levels/play.h"

constexpr int cloth = 62002, lid = 62004;

PLAY(62, LostWithoutTheLid) {
  player.Tap("ling", 3);
  player.Tap("potTop");
  player.Tap("calico");
  player.Use(cloth, "potRect");
  player.Use(lid, "potRect");
  EXPECT(!player.IsDone("UsePotTop"));
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(62, LostWithoutTheSpell) {
  player.FollowHintsThrough("UsePotTop");
  player.Tap("calico");
  player.Use(cloth, "potRect");
  player.Loses();
  EXPECT(player.IsDead("magician") && !player.IsDead("thief"));
}

PLAY(62, HintsOutlastAnEarlyGrabAndAFourthRing) {
  player.Tap("bookPart");
  EXPECT(!player.IsDone("GetPart"));
  player.Tap("ling", 4);
  EXPECT(!player.Shows("potTop"));
  player.WinsByHints();
}
