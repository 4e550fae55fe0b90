#include "dialogs/drop_cells.h"

#include "dialogs/reward_cells.h"
#include "items/drops.h"

void showDropCells(Node& parent, const std::string& name, int64_t drop) {
    static const std::map<int, std::string_view> CURRENCY_DROPS{
        {DROP_MONEY, "money"}, {DROP_GOLD, "gold"}, {DROP_MARCH_COIN, "marchCoin"}, {DROP_PVP_COIN, "pvpCoin"}};
    const std::vector<DropItem> things = GetAllItemsWithDropID({drop}).flat;
    std::vector<Reward> rewards;
    for (const DropItem& thing : things)
        if (auto currency = CURRENCY_DROPS.find(thing.type); currency != CURRENCY_DROPS.end())
            rewards.push_back({std::string(currency->second), 0, thing.count});
        else rewards.push_back({std::string(kindOfId(thing.id)), thing.id, thing.count});
    showRewardCells(parent, name, rewards);
}
