// The rewards of the sign-in windows and of the growth road's boxes.
#pragma once

#include "runtime/reward_table.h"

// Rewards of the monthly sign-in by day. The second number is the VIP level from which players get the reward twice.
inline constexpr RewardTable SignData{"SignData"};
inline constexpr RewardTable SevenSignData{"SevenSignData"};  // rewards of the seven-day sign-in, by day
// Rewards of the growth road's boxes. The number says how many guide tasks must have been claimed for a box.
inline constexpr RewardTable GuideRewardTab{"GuideRewardTab"};

constexpr int64_t NO_SIGN_DOUBLE = 999;      // stands in place of a VIP level for days whose reward nobody gets twice
constexpr int64_t COOL_SIGN_DOUBLE = 90001;  // stored once a VIP has claimed today's reward a second time
