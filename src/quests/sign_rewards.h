// The rewards of the sign-in windows and of the growth road's boxes.
#pragma once

#include "runtime/reward_table.h"

// By day of the month; the second number is the VIP level that gets the reward twice.
inline constexpr RewardTable SignData{"SignData"};
inline constexpr RewardTable SevenSignData{"SevenSignData"};  // by day, 1 to 7
// By box; the number is how many guide tasks must have been claimed.
inline constexpr RewardTable GuideRewardTab{"GuideRewardTab"};

constexpr int64_t NO_SIGN_DOUBLE = 999;      // stands in place of a VIP level for days whose reward nobody gets twice
constexpr int64_t COOL_SIGN_DOUBLE = 90001;  // a timed event that exists once today's second reward was claimed
