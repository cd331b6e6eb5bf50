/*
 * Checks that two dice with one seed draw alike, reach both ends of their ranges, and return the
 * lower bound for an empty or reversed range.
 */
#include "engine/base/Dice.h"

namespace engine {

TEST(Dice, RepeatsWithItsSeedAndKeepsItsRanges) {
  Dice a(7), b(7);
  bool lowest = false, highest = false;
  for (int i = 0; i < 1000; ++i) {
    const int value = a.Range(-2, 3);
    EXPECT_EQ(value, b.Range(-2, 3));
    ASSERT_GE(value, -2);
    ASSERT_LT(value, 3);
    lowest |= value == -2;
    highest |= a.RangeInclusive(0, 3) == 3;
    // b must draw as often as a, or the next round would compare different places of the sequence.
    b.RangeInclusive(0, 3);
  }
  EXPECT_TRUE(lowest && highest);
  EXPECT_EQ(a.Range(5, 5), 5);
  EXPECT_EQ(a.Range(5, 2), 5);
}

}  // namespace engine
