/*
 * Searches ways on small grids with Astar, first for the cells that StartMake returns and then for
 * the cards that show the costs of a search. The grid is indexed by column and then by row, with 1
 * for a free cell and 0 for a wall. The painted cards belong to the search before them, and a new
 * one clears them away.
 */
#include "levelkit/spare/astar.h"

#include "engine/drawing/text.h"
#include "tests/stage.h"

using testing::ElementsAre;

TEST_F(Stage, AstarFindsTheShortestWayRoundWalls) {
  Ref<Astar> astar = Node::Create("grid", root)->Add<Astar>();
  // Columns from left to right; a wall with a gap at the top.
  const std::vector<std::vector<int>> grid{{1, 1, 1}, {0, 0, 1}, {1, 1, 1}};
  // Both ends belong to the way. Column 1 is open only in row 2, so the way goes up, across and
  // down again: seven cells, without diagonals.
  EXPECT_THAT(astar->StartMake(grid, {0, 0}, {2, 0}),
              ElementsAre(Vec3(0, 0.5f, 0), Vec3(0, 0.5f, 1), Vec3(0, 0.5f, 2), Vec3(1, 0.5f, 2),
                          Vec3(2, 0.5f, 2), Vec3(2, 0.5f, 1), Vec3(2, 0.5f, 0)));
  // The start is rounded to the nearest cell: (1.6, 0.4) becomes (2, 0), which is the goal
  // already.
  EXPECT_THAT(astar->StartMake(grid, {1.6f, 0.4f}, {2, 0}), ElementsAre(Vec3(2, 0.5f, 0)));
  // The wall has no gap here, and the answer is the goal alone. A goal outside the grid, as in the
  // next search, gives an empty way.
  EXPECT_THAT(astar->StartMake({{1, 1}, {0, 0}, {1, 1}}, {0, 0}, {2, 1}), ElementsAre(Vec3(2, 0.5f, 1)));
  EXPECT_THAT(astar->StartMake(grid, {0, 0}, {5, 0}), ElementsAre());
}

TEST_F(Stage, AstarPaintsItsCellsUntilTheNextSearch) {
  Borrow("Font", {});
  Give("Grid", R"({"Astar": {"testObj": "card"}, "children": [{"name": "GameFaced"},
    {"id": "card", "active": false, "children": [{"name": "BlueImage"}, {"name": "RedImage"},
      {"name": "F", "text": ""}, {"name": "G", "text": ""}, {"name": "H", "text": ""}]}]})");
  const Ref<Astar> astar = Build("Grid", root)->Get<Astar>();
  const Ref<Node> board = root.Find("GameFaced");
  astar->StartMake({{1}, {1}, {1}, {1}}, {0, 0}, {2, 0});
  for (int x = 0; x < 4; ++x) astar->PaintTest(x, 0, *astar->At(x, 0));
  std::vector<std::string> cards;
  for (const Ref<Node>& card : board->Children()) {
    // Sums up a card as its place, whether its red picture shows, and the three costs run
    // together: "211" is F 2, G 1 and H 1.
    cards.push_back(Join(card->LocalPosition().x, card->Find("RedImage")->IsShown() ? " closed " : " open "));
    for (const char* cost : {"F", "G", "H"}) cards.back() += card->Find(cost)->Get<Text>()->text;
  }
  // All four cells are offered for painting, but the start and cell 3, which lies beyond the goal,
  // get no card. Cell 1 is one step from either end: 1 + 1 = 2. The goal costs two steps, has none
  // left and is still open when the search ends.
  EXPECT_THAT(cards, ElementsAre("100 closed 211", "200 open 220"));

  astar->PaintSceneCube(3, 0, {1, 0, 0});
  EXPECT_EQ(board->ChildCount(), 3);
  astar->StartMake({{1}}, {0, 0}, {0, 0});
  Pass(0.1f);
  EXPECT_EQ(board->ChildCount(), 0);
}
