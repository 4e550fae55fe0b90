// The rewards of trials that count the damage to their boss.
#pragma once

#include "runtime/reward_table.h"

inline constexpr double DAMAGE_TRIAL_STEP = 0.05;  // rewards grow with each such share of health that the boss loses

// Returns a trial's rewards after the boss has lost this share of its health, 0 to 1. They include every tier that was
// begun, even if the number of items is still 0.
std::vector<Reward> damageTrialRewards(int64_t instanceID, double lost);
