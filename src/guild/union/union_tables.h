// The tables of union levels and of the union's dice.
#pragma once

#include "runtime/reward_table.h"

inline constexpr PriceList UnionLvTab{"UnionLvTab"};                // experience that a union needs for each level
inline constexpr PriceList UnionLuckyCostTab{"UnionLuckyCostTab"};  // diamonds that the nth paid roll of the dice costs
// The rewards for rolling the union's dice, by the number of dice that win.
inline constexpr RewardTable UnionLuckyRewardTab{"UnionLuckyRewardTab"};
