#include "items/older/suit_steps.h"

#include <gtest/gtest.h>

TEST(SuitSteps, ThreePiecesGiveTheFirstHalfOfALevel) {
    const std::pair<SuitLevels, int> cases[] = {{{2, 2, 2, 1, 1, 1}, 3},
                                                {{2, 2, 2, 1, 1, 0}, 1},
                                                {{1, 1, 1, 1, 1, 1}, 2},
                                                {{6, 6, 6, 6, 6, 6}, 12},
                                                {{5, 5, 0, 0, 0, 0}, 0}};
    for (auto& [levels, step] : cases) EXPECT_EQ(getCardMaxSuitLv(levels), step);
}

TEST(SuitSteps, GiveTheRowsOfTheHerosJob) {
    loadRepository();
    const auto rows = getCardIntensifyStatsID({2, 2, 2, 1, 1, 1}, 50200024);
    EXPECT_EQ(rows[2], Repository.Intensify[Repository.Card[50200024]->CardType * 10000 + 2]->StatsID[6]);
    EXPECT_EQ(rows[3], InvalidStatsID);
}
