#include "dialogs/drop_cells.h"

#include "dialogs/reward_cells.h"
#include "items/drops.h"

void showDropCells(Node& parent, const std::string& name, int64_t drop) {
    std::vector<Reward> rewards;
    for (const DropItem& item : GetAllItemsWithDropID({drop}).flat) rewards.push_back(rewardOf(item));
    showRewardCells(parent, name, rewards);
}
