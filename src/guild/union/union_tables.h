// The tables of union levels and of the union's dice.
#pragma once

#include "runtime/reward_table.h"

inline constexpr PriceList UnionLvTab{"UnionLvTab"};                      // experience needed for each level
inline constexpr PriceList UnionLuckyCostTab{"UnionLuckyCostTab"};        // price of the nth paid roll, in diamonds
inline constexpr RewardTable UnionLuckyRewardTab{"UnionLuckyRewardTab"};  // goal: the number of winning dice, from 0
