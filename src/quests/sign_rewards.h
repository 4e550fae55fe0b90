// Rewards of signing in and of the growth road's boxes.
#pragma once

#include "runtime/reward_table.h"

inline constexpr RewardTable SignData{"SignData"};  // day of the month; second need: VIP level that gets it twice
inline constexpr RewardTable SevenSignData{"SevenSignData"};    // day 1 to 7
inline constexpr RewardTable GuideRewardTab{"GuideRewardTab"};  // box n needs so many claimed guide tasks

constexpr int64_t NO_SIGN_DOUBLE = 999;      // in the place of a VIP level
constexpr int64_t COOL_SIGN_DOUBLE = 90001;  // the timed event is there once today's double is taken
