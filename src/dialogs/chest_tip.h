// The popup of a chest on the older screens: what it asks for and holds, and its claim.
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

// When `answer` is called it gives way to the rewards.
void showChestTip(const std::string& stackName, const ChestOffer& offer, Slot<Value>& answer);
