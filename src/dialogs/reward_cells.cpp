#include "dialogs/reward_cells.h"

#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "ui/display.h"

void showRewardCell(const std::shared_ptr<Button>& cell, const Reward& reward) {
    const ThingLook look =
        lookOf(reward.id).value_or(ThingLook{RewardTypeName(reward.kind), "", RewardTypePic(reward.kind)});
    auto plate = cell->child<Plate>("plate");
    plate->show(look.picture, look.quality);
    plate->setCount(reward.count > 0 ? shortCount(reward.count) : "");
    if (cell->find("name")) cell->child<Label>("name")->set(look.name);
    addTip(cell, reward);
}

void showRewardCells(Node& parent, const std::string& name, const std::vector<Reward>& rewards) {
    for (size_t n = 1; auto cell = std::dynamic_pointer_cast<Button>(parent.find(name + std::to_string(n))); ++n) {
        cell->visible = n <= rewards.size();
        if (cell->visible) showRewardCell(cell, rewards[n - 1]);
    }
}
