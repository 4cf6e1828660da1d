/*
 * Tests puzzle pieces on their whole way: found in a level, taken through the popup, shown in the
 * album and rewarded once the picture is complete. The fixture replaces the sheets with a single
 * small level. A piece has two marks, found and owned, and its number is the picture times 100
 * plus the part, so the level's pieces are 202 and 203.
 */
#include "meta/puzzles/puzzle_item.h"
#include "tests/meta/collecting_stage.h"

namespace {
constexpr ViewName album = ViewName::Puzzle, popup = ViewName::PuzzlePart;

/// The first level is number 14, and holds a free piece and one for an advert, both of the second picture.
class PuzzleTest : public CollectingStage {
 protected:
  // The level and its sheets have to be given before Start, which reads them.
  PuzzleTest() {
    Give("Action/Pieces", R"({"QuietLevel": {}, "children": [
      {"name": "free", "at": [-200, 0], "picture": "UI/Icons/puzzle", "click": {"step": 300},
       "PuzzleItem": {"puzzleType": 2, "partType4": 2}},
      {"name": "paid", "at": [200, 0], "picture": "UI/Icons/puzzle", "click": {"step": 300},
       "PuzzleItem": {"puzzleType": 2, "partType4": 3}}]})");
    GiveSheet("Action", R"({"ActionLevel": 14, "Prefab": "Pieces", "People": 1})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 14})");
    GiveSheet("ActionSpecial", "");
    Start();
  }
  // Looked up at each call, because Restart builds new nodes and an old one would tell nothing of
  // the new level.
  Ref<Node> Piece(const char* name) { return levels().m_Action->Find(name); }
  Ref<Node> Page(int number) { return On(album, "Grid")->Child(number - 1); }
  Ref<Node> Cover(int page, int piece) { return Page(page)->Find(Join("part", piece)); }
  /// The page that stands in the middle, once all has come to rest.
  int ShownPage() {
    // Gives a turning page time to settle. If none is in the middle even then, the result is 0,
    // which matches no page.
    Pass(1.5f);
    for (int page = 1; page <= 3; ++page)
      if (std::abs(Page(page)->Position().x) < 0.2f) return page;
    return 0;
  }
  void Own(std::initializer_list<int> pieces) {
    // Both marks are set, in the order in which play sets them.
    for (const int id : pieces) player.FindedPuzzlePart(id), player.GetPuzzlePart(id);
  }
};

// With 201 owned the popup shows 1 of 4. Closing it leaves 202 found but not owned; taking it
// makes 2 of 4 and keeps the piece out of the rebuilt level.
TEST_F(PuzzleTest, APieceStaysInItsLevelUntilItIsTaken) {
  Own({201});
  Press(Piece("free"));
  EXPECT_EQ(TextOf(On(popup, "Panel"), "lbl_Progress"), "<color=#00FF39>1</color>/4");
  EXPECT_FALSE(On(popup, "btn_Ads")->IsShown());
  Press(Piece("paid"));  // lies under the popup
  Press(popup, "Btn_Close");
  EXPECT_FALSE(IsOpen(popup));
  EXPECT_TRUE(player.IsFindedPuzzlePart(202));
  // The popup must have kept the press from the piece below, so 203 is not even found.
  EXPECT_FALSE(player.isPuzzlePartGet(202) || player.IsFindedPuzzlePart(203));

  Press(Piece("free"));
  Press(popup, "btn_Get");
  EXPECT_EQ(TextOf(On(popup, "Panel"), "lbl_Progress"), "<color=#00FF39>2</color>/4");
  EXPECT_FALSE(Piece("free")->IsShown());
  Pass(1);
  EXPECT_FALSE(IsOpen(popup));
  levels().Restart();
  EXPECT_FALSE(Piece("free")->IsShown());
  EXPECT_TRUE(Piece("paid")->IsShown());
}

// Restart replaces the piece that opened the popup. The advert must still pay 203 and hide the new
// node.
TEST_F(PuzzleTest, ALevelCanBeBuiltAnewUnderThePopup) {
  Press(Piece("paid"));
  EXPECT_FALSE(On(popup, "btn_Get")->IsShown());
  levels().Restart();
  Press(popup, "btn_Ads");
  EXPECT_TRUE(player.isPuzzlePartGet(203));
  EXPECT_FALSE(Piece("paid")->IsShown());
  Pass(1);
  EXPECT_FALSE(IsOpen(popup));
}

TEST_F(PuzzleTest, APieceNotesForItsAuthorWhetherItIsFree) {
  for (const auto& [name, isFree] : {std::pair{"free", true}, {"paid", false}}) {
    const Ref<PuzzleItem> item = Piece(name)->Get<PuzzleItem>();
    // Fills in IsFree from the piece's numbers, so it has to run before the flag is read.
    item->SetPart();
    EXPECT_EQ(item->IsFree, isFree) << name;
  }
}

// An owned piece has no cover, a found one offers its button, and one not yet found shows a lock,
// with a notice if its level is in the game.
TEST_F(PuzzleTest, CoversTellWhereTheirPiecesAre) {
  Own({101});
  player.FindedPuzzlePart(201);
  Enter("btn_puzzle");
  EXPECT_FALSE(Cover(1, 1)->IsShown());
  EXPECT_EQ(TextOf(Cover(1, 2), "lbl_Notice"), "Hidden in\nlevel 1");
  EXPECT_TRUE(Shows(Cover(1, 3), "Lock"));
  EXPECT_FALSE(Shows(Cover(1, 3), "lbl_Notice"));  // its level is not in the game
  EXPECT_TRUE(Shows(Cover(2, 1), "btn_Get"));
  EXPECT_FALSE(Shows(Cover(2, 1), "Lock") || Shows(Cover(2, 2), "btn_Get"));
}

TEST_F(PuzzleTest, PagesTurnByArrowsAndByDragging) {
  Enter("btn_puzzle");
  EXPECT_EQ(ShownPage(), 1);
  EXPECT_FALSE(On(album, "btn_Left")->IsShown());
  // A pull of 400 falls back to the same page; the next, of 700, turns it.
  finger.Drag({900, 1000}, {500, 1000}, 0.3f);
  EXPECT_EQ(ShownPage(), 1);
  finger.Drag({900, 1000}, {200, 1000}, 0.3f);
  EXPECT_EQ(ShownPage(), 2);
  Tap(album, "btn_Right");
  EXPECT_EQ(ShownPage(), 3);
  EXPECT_FALSE(On(album, "btn_Right")->IsShown());
  Tap(album, "btn_Left");
  EXPECT_EQ(ShownPage(), 2);
}

// Taking 202 makes three of four, so the reward button must still pay nothing. The advert for 203
// completes the picture, and two presses then pay 500 once.
TEST_F(PuzzleTest, TheLastPieceCompletesThePictureAndItsRewardIsPaidOnce) {
  Own({201, 204});
  for (const int id : {202, 203}) player.FindedPuzzlePart(id);
  Enter("btn_puzzle");
  Tap(album, "btn_Right");
  ASSERT_EQ(ShownPage(), 2);
  Press(Cover(2, 2)->Find("btn_Get"));
  Press(Page(2)->Find("btn_GetReward"));
  EXPECT_EQ(player.m_Coin, 0);
  Press(Cover(2, 3)->Find("btn_Ads"));
  Pass(0.1f);
  EXPECT_FALSE(Cover(2, 3)->IsShown());
  EXPECT_TRUE(Shows(Page(2), "PuzzlePage_line") && Shows(Page(2), "PageMask"));
  for (int taps = 0; taps < 2; ++taps) Press(Page(2)->Find("btn_GetReward"));
  EXPECT_EQ(player.m_Coin, 500);
  EXPECT_TRUE(Shows(Page(2), "rewardGet"));
  // The line and the mask belong to the show and go when it ends.
  Pass(2);
  EXPECT_FALSE(Shows(Page(2), "PuzzlePage_line") || Shows(Page(2), "PageMask"));
  Press(album, "btn_Back");
  EXPECT_FALSE(On(ViewName::Main, "puzzleRed")->IsShown());
}

// Picture 1 is complete with three pieces and picture 2 with four. The first visit opens at page 2
// and shows both completions; the second opens at page 1 with no show left.
TEST_F(PuzzleTest, APictureCompletedInALevelHasItsShowAtTheNextVisit) {
  Own({101, 102, 103, 201, 202, 203, 204});
  Enter("btn_puzzle");
  EXPECT_EQ(ShownPage(), 2);
  EXPECT_TRUE(Shows(Page(1), "PuzzlePage_line") && Shows(Page(2), "PuzzlePage_line"));
  Press(album, "btn_Back");
  Enter("btn_puzzle");
  EXPECT_EQ(ShownPage(), 1);
  EXPECT_FALSE(Shows(Page(1), "PuzzlePage_line") || Shows(Page(1), "PageMask"));
}

// Positions after resizing the open album must match those of an album opened afresh in the same
// window.
TEST_F(PuzzleTest, AnOpenAlbumFollowsItsWindow) {
  const auto places = [&] {
    return std::pair(Vec2(On(album, "lbl_Title")->Position()), Vec2(On(album, "btn_GetReward")->Position()));
  };
  Enter("btn_puzzle");
  Canvas::SetWindow({1080, 2400});
  Pass(1);
  const auto [title, button] = places();
  Press(album, "btn_Back");
  Enter("btn_puzzle");
  EXPECT_LT(Distance(title, places().first), 0.1f);
  EXPECT_LT(Distance(button, places().second), 0.1f);
}
}  // namespace
