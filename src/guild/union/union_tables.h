// Levels of a union, and its dice.
#pragma once

#include "runtime/reward_table.h"

inline constexpr PriceList UnionLvTab{"UnionLvTab"};                      // experience that completes a level
inline constexpr PriceList UnionLuckyCostTab{"UnionLuckyCostTab"};        // diamonds for paid roll n
inline constexpr RewardTable UnionLuckyRewardTab{"UnionLuckyRewardTab"};  // needs: the winning dice, from 0
