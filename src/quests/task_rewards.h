// Reads the rewards of a task, achievement or guide task from its row in the tables.
#pragma once

#include "runtime/reward_table.h"

template <class Row>
std::vector<Reward> taskRewards(const Row& row) {
    // The kinds of rewards, by the number in the row's RewardType.
    constexpr std::array KINDS{NOTHING,    EXP,      MONEY, GOLD,       UNION_POINT, GOODS,
                               MARCH_COIN, PVP_COIN, CUP,   HONOR_COIN, COIN,        EQUIP};
    std::vector<Reward> rewards;
    for (size_t i = 0; i < row.RewardType.size(); ++i)
        if (const int type = row.RewardType[i]; type > 0 && type < int(KINDS.size()) && row.Number[i] > 0)
            rewards.push_back({KINDS[size_t(type)], row.GoodsID[i], row.Number[i]});
    return rewards;
}
