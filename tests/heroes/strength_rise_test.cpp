// Tests the popup that shows a rise of the strength: its lowest digits roll.
#include <gtest/gtest.h>

#include "heroes/older/strength_rise.h"

TEST(StrengthRise, RollsTheLowestDigitsAndKeepsTheLength) {
    struct Case {
        int64_t from;
        int digits;
        int64_t to;
    };
    for (auto [from, digits, to] : {Case{345, 2, 356}, {345, 1, 346}, {95, 2, 16}, {99, 5, 10}, {0, 2, 0}})
        EXPECT_EQ(rolledOn(from, digits), to) << from;
}
