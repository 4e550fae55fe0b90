// The rewards of trials that count the damage to their boss.
#pragma once

#include "runtime/reward_table.h"

inline constexpr double DAMAGE_TRIAL_STEP = 0.05;  // a share of the boss's health; only whole steps count

// The rewards for a boss who has lost this share of his health, 0 to 1. They include every tier that was begun, even if
// its count is still 0.
std::vector<Reward> damageTrialRewards(int64_t instanceID, double lost);
