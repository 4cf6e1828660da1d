#include "levelkit/astar.h"

#include "tests/stage.h"

using testing::ElementsAre;

TEST_F(Stage, AstarFindsTheShortestWayRoundWalls) {
  Ref<Astar> astar = Node::Create("grid", root)->Add<Astar>();
  // Columns from left to right; a wall with a gap at the top.
  const std::vector<std::vector<int>> grid{{1, 1, 1}, {0, 0, 1}, {1, 1, 1}};
  EXPECT_THAT(astar->StartMake(grid, {0, 0}, {2, 0}),
              ElementsAre(Vec3(0, 0.5f, 0), Vec3(0, 0.5f, 1), Vec3(0, 0.5f, 2), Vec3(1, 0.5f, 2),
                          Vec3(2, 0.5f, 2), Vec3(2, 0.5f, 1), Vec3(2, 0.5f, 0)));
  EXPECT_THAT(astar->StartMake(grid, {1.6f, 0.4f}, {2, 0}), ElementsAre(Vec3(2, 0.5f, 0)));
  EXPECT_THAT(astar->StartMake({{1, 1}, {0, 0}, {1, 1}}, {0, 0}, {2, 1}), ElementsAre(Vec3(2, 0.5f, 1)));
  EXPECT_THAT(astar->StartMake(grid, {0, 0}, {5, 0}), ElementsAre());
}
