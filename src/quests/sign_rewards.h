// Rewards of signing in and of the growth road's boxes.
#pragma once

#include "runtime/reward_table.h"

inline constexpr RewardTable SignData{"SignData"};  // day of the month; second need: VIP level that gets it twice
inline constexpr RewardTable SevenSignData{"SevenSignData"};    // day 1 to 7
inline constexpr RewardTable GuideRewardTab{"GuideRewardTab"};  // box n needs so many claimed guide tasks
