/*
 * Plays level 62 by varying the order of lid, cloth and spell book, which decides whether the pot
 * is covered and whether the magician can finish his spell. TakeClothAndBook gathers both items
 * without the hints, so that runs can choose which is used first.
 */
#include "tests/levels/play.h"

constexpr int scrap = 62001, cloth = 62002, book = 62003, lid = 62004;

namespace {
void TakeClothAndBook(LevelPlayer& player) {
  player.Cut("thread", 0.9f);  // right over the spider
  player.Wait(1.5f);
  player.Tap("bookPart");
  player.Tap("calico");
  player.Tap("book");
  player.Wait(0.6f);
  player.Tap("bigBook");
  player.Use(scrap, "bigBookRect");
  player.Wait(1);
  // The first tap opened the book; this one, after the scrap is put back, takes it along as item
  // 62003.
  player.Tap("book");
}
}  // namespace

PLAY(62, LostWithoutTheLid) {
  player.Tap("ling", 3);
  player.Tap("potTop");
  player.Tap("calico");
  player.Use(cloth, "potRect");
  // With the cloth already in the pot, the lid must be refused.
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
  // Three rings offer the pot lid, as LostWithoutTheLid shows, and a fourth takes it out of sight
  // again.
  EXPECT(!player.Shows("potTop"));
  player.WinsByHints();
}

PLAY(62, AFrightenedMagicianCastsNoSpell) {
  TakeClothAndBook(player);
  // Cloth before book: he is frightened already, so the book stays in hand. The next run turns the
  // two round.
  player.Use(cloth, "potRect");
  player.Use(book, "magician");
  EXPECT(player.Has(book) && !player.IsDone("UseBook"));
  player.Loses();
}

PLAY(62, AFrightenedMagicianDropsHisSpell) {
  TakeClothAndBook(player);
  player.Use(book, "magician");
  EXPECT(player.Shows("effectxuli"));
  player.Use(cloth, "potRect");
  EXPECT(!player.Shows("effectxuli"));
  player.Wait(1);
  EXPECT(player.Shows("branch"));  // and no gold
  player.Loses();
}

PLAY(62, ADeadMagicianDropsHisSpell) {
  player.FollowHintsThrough("UsePotTop");
  TakeClothAndBook(player);
  player.Use(book, "magician");
  player.Use(cloth, "potRect");
  WAIT_UNTIL(player.IsDead("magician"));
  player.Wait(0.1f);
  // With the lid on he dies instead of taking fright, and the spell must end then too.
  EXPECT(!player.Shows("effectxuli"));
  player.Loses();
}
