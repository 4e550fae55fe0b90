// A dialog in which the player chooses one of up to four rewards.
#pragma once

#include "runtime/reward_table.h"

// Opens the dialog. `chosen` receives the position of the reward, counted from 1. Both callbacks run after the dialog
// has closed.
void gui7113Init(const std::vector<Reward>& rewards, std::function<void(int place)> chosen = {},
                 std::function<void()> cancelled = {});
