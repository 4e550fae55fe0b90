// The popup of a chest on the town's screens: what the player needs for it, what it contains, and the button that
// claims it.
#pragma once

#include "host/value.h"
#include "modes/campaign/campaign_rules.h"
#include "runtime/reward_table.h"
#include "runtime/slot.h"

struct ChestOffer {
    std::string title, condition, picture;
    std::vector<Reward> rewards;
    StageBoxState state;
    std::function<void()> claim;
};

// Opens the popup. It closes when `answer` is called, and the rewards are shown.
void showChestTip(const std::string& stackName, const ChestOffer& offer, Slot<Value>& answer);
