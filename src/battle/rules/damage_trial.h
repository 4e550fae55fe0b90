// What a trial that counts the damage to its boss pays.
#pragma once

#include "runtime/reward_table.h"

inline constexpr double DAMAGE_TRIAL_STEP = 0.05;  // of his health; what falls short of a step doesn't count

// `lost` is the share of his health, 0 to 1. Gives the goods of each tier that has been begun, also where their count
// is still 0.
std::vector<Reward> damageTrialRewards(int64_t instanceID, double lost);
