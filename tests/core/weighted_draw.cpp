/*
 * Draws indexes by weight with a fixed seed and checks shares and edge cases.
 */
#include "core/weighted_draw.h"

#include <gmock/gmock.h>

#include "engine/system/time.h"

TEST(WeightedDraw, EachComesAsOftenAsItsShare) {
  Random::Seed(1);
  int drawn[4] = {};
  for (int i = 0; i < 4000; ++i) ++drawn[DrawByWeight({0.1f, 0, 0.3f, 0})];
  // 0.1 of a total of 0.4 is a quarter of 4000.
  EXPECT_NEAR(drawn[0], 1000, 100);
  EXPECT_EQ(drawn[0] + drawn[2], 4000);
}

TEST(WeightedDraw, WithoutAWinnerTheLastIsTaken) {
  EXPECT_EQ(DrawByWeight({0, 0, 0}), 2u);
  EXPECT_EQ(DrawByWeight({}), 0u);
}
