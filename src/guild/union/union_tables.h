// The tables of union levels and of the union's dice.
#pragma once

#include "runtime/reward_table.h"

inline constexpr PriceList UnionLvTab{"UnionLvTab"};                // experience that a union needs for each level
inline constexpr PriceList UnionLuckyCostTab{"UnionLuckyCostTab"};  // price of the nth paid roll, in diamonds
// Rewards for the dice; goal: how many dice win.
inline constexpr RewardTable UnionLuckyRewardTab{"UnionLuckyRewardTab"};
