#include "home/town/dungeon_looks.h"

#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "home/town/dungeon_rules.h"
#include "ui/display.h"

const char* elementName(int chart) {
    return std::array{"风", "火", "雷", "电", "光", "暗"}[size_t(std::clamp(chart, 1, 6) - 1)];
}

const char* elementColour(int chart) {
    return std::array{"mint", "rose", "sky", "lilac", "sun", "paper"}[size_t(std::clamp(chart, 1, 6) - 1)];
}

std::string dungeonTitle(const DungeonRecord& dungeon) {
    return "Lv." + std::to_string(dungeonLevel(dungeon)) + ":" + dataOf(dungeon)->Name;
}

std::string countdownText(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    const int64_t hours = seconds / 3600;
    return (hours == 0 ? "" : (hours < 10 ? "0" : "") + std::to_string(hours) + ":") + minutesText(seconds % 3600);
}

void showRewardCells(Node& window, const std::string& name, const std::vector<Reward>& rewards) {
    constexpr double STEP = 46;
    static const std::map<std::string, std::string> TIPS{{"money", "Money"}, {"gold", "Gold"}, {"stamina", "Stamina"}};
    for (size_t n = 0; window.find(name + std::to_string(n + 1)); ++n) {
        auto cell = window.child<Button>(name + std::to_string(n + 1));
        cell->visible = n < rewards.size();
        if (!cell->visible) continue;
        const Reward& reward = rewards[n];
        cell->position.x = cell->parent()->size.w / 2 + STEP * (double(n) - double(rewards.size() - 1) / 2);
        auto plate = cell->child<Plate>(cell->name + "_icon");
        plate->setCount(reward.count ? shortCount(reward.count) : "");
        if (const auto thing = lookOf(reward.id)) {
            plate->show(thing->picture, thing->quality);
            addTip(cell, reward.id);
        } else {
            plate->show(RewardTypePic(reward.kind));
            if (TIPS.contains(reward.kind)) checkMenuItemSelectedTableAddMenuItem(cell, {TIPS.at(reward.kind), 0});
        }
    }
}
