#include "home/town/dungeon_looks.h"

#include "dialogs/reward_cells.h"
#include "home/town/dungeon_rules.h"
#include "runtime/game_clock.h"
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
    return seconds < 3600 ? minutesText(std::max<int64_t>(seconds, 0)) : clockText(seconds);
}

void showCentredRewards(Node& window, const std::string& name, const std::vector<Reward>& rewards) {
    constexpr double STEP = 46;
    showRewardCells(window, name, rewards);
    for (size_t n = 0; n < rewards.size(); ++n)
        if (auto cell = window.find(name + std::to_string(n + 1)))
            cell->position.x = cell->parent()->size.w / 2 + STEP * (double(n) - double(rewards.size() - 1) / 2);
}
