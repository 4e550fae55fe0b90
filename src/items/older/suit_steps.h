// The suit levels of the town's equipment. Three pieces of a level give its first bonus, all six its second.
#pragma once

#include "heroes/hero_constants.h"
#include "items/equipment/equipment_levels.h"

using SuitLevels = std::array<int, 6>;  // the suit levels of a hero's six pieces

inline int getCardIntensifyCount(const SuitLevels& levels, int level) {
    return int(std::ranges::count_if(levels, [=](int piece) { return piece >= level; }));
}

// Returns the suit step that a hero has reached, from 0 to 12. Three pieces of suit level 1 give step 1, six give step
// 2, three pieces of level 2 give step 3, and so on.
inline int getCardMaxSuitLv(const SuitLevels& levels) {
    int step = 0;
    for (int level = 1; level <= ItemMaxSuitLV && getCardIntensifyCount(levels, level) >= 3; ++level) {
        step = 2 * level - 1;
        if (getCardIntensifyCount(levels, level) < 6) break;
        step = 2 * level;
    }
    return step;
}

// The rows of the Stats table with the bonuses of all twelve suit steps. `cardType` is the hero's job, 1 to 4.
inline std::array<int, CardMaxSuitLv> CardIntensifyStatsID(int cardType) {
    std::array<int, CardMaxSuitLv> rows{};
    for (int level = 1; level <= ItemMaxSuitLV; ++level) {
        const auto& stats = Repository.Intensify[cardType * 10000 + level]->StatsID;
        rows[size_t(2 * level - 2)] = stats[6], rows[size_t(2 * level - 1)] = stats[7];
    }
    return rows;
}

// The rows of the Stats table with the bonuses of the suit steps that a hero has reached. The entries of all other
// steps are `InvalidStatsID`.
inline std::array<int, CardMaxSuitLv> getCardIntensifyStatsID(const SuitLevels& levels, int64_t dataId) {
    auto rows = CardIntensifyStatsID(Repository.Card[dataId]->CardType);
    std::fill(rows.begin() + getCardMaxSuitLv(levels), rows.end(), InvalidStatsID);
    return rows;
}

// The names of the twelve suit steps, which are the bonuses for pieces of the same suit level.
constexpr std::array<const char*, CardMaxSuitLv> CardIntensifyName{"初露锋芒", "小试牛刀", "披荆斩棘", "所向披靡",
                                                                   "威震一方", "名动四海", "横扫千军", "气吞山河",
                                                                   "万夫莫敌", "盖世无双", "彪炳千秋", "万古流芳"};
