// What a row of the tables of tasks, achievements or guide tasks pays.
#pragma once

#include "runtime/reward_table.h"

template <class Row>
std::vector<Reward> taskRewards(const Row& row) {
    // By the number that the row names.
    constexpr std::array KINDS{NOTHING,    EXP,      MONEY, GOLD,       UNION_POINT, GOODS,
                               MARCH_COIN, PVP_COIN, CUP,   HONOR_COIN, COIN,        EQUIP};
    std::vector<Reward> rewards;
    for (size_t i = 0; i < row.RewardType.size(); ++i)
        if (const int type = row.RewardType[i]; type > 0 && type < int(KINDS.size()) && row.Number[i] > 0)
            rewards.push_back({KINDS[size_t(type)], row.GoodsID[i], row.Number[i]});
    return rewards;
}
