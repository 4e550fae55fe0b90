// Lets the player choose one of up to four rewards.
#pragma once

#include "runtime/reward_table.h"

// `chosen` gets its place, from 1. Both are called once the dialog has gone.
void gui7113Init(const std::vector<Reward>& rewards, std::function<void(int place)> chosen = {},
                 std::function<void()> cancelled = {});
