#include "battle/view/fight_result.h"

#include "battle/view/battle_host.h"
#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "ui/display.h"

std::vector<FightReward> mergedRewards(const Value& triples) {
    std::vector<FightReward> merged;
    for (const Value& triple : triples) {
        const FightReward reward{integer(at(triple, 1)), integer(at(triple, 2)), integer(at(triple, 3))};
        auto same = std::ranges::find_if(
            merged, [&](const FightReward& one) { return one.kind == reward.kind && one.id == reward.id; });
        if (same == merged.end()) merged.push_back(reward);
        else same->count += reward.count;
    }
    return merged;
}

static void showFightReward(Layout& cell, const FightReward& reward) {
    static const std::map<int64_t, RewardKind> CURRENCIES{{FightReward::MONEY, MONEY},
                                                          {FightReward::GOLD, GOLD},
                                                          {FightReward::MARCH_COIN, MARCH_COIN},
                                                          {FightReward::PVP_COIN, PVP_COIN}};
    auto button = cell.child<Button>("cell");
    auto icon = cell.child<Plate>("icon");
    if (auto currency = CURRENCIES.find(reward.kind); currency != CURRENCIES.end()) {
        icon->show(RewardTypePic(currency->second));
        addTip(button, currency->second);
    } else if (auto look = lookOf(reward.id)) {
        icon->show(look->picture, look->quality);
        addTip(button, reward.id);
    }
    icon->setCount(shortCount(reward.count));
}

FightResult::FightResult(const std::string& layout, const std::string& stackName, bool canClose)
    : View(layout, stackName, canClose) {
    closeView<FightPause>();
}

void FightResult::addToRow(Node& section, const NodePtr& cell, size_t n, size_t count) {
    constexpr double STEP = 48;
    section.visible = true;
    section.add(at(cell, {section.size.w / 2 + (double(n) - double(count - 1) / 2) * STEP, section.size.h / 2}));
}

std::vector<std::shared_ptr<Layout>> FightResult::dealRewards(const std::vector<FightReward>& rewards, double from) {
    constexpr size_t MOST = 6;
    constexpr double INTERVAL = 0.15;
    std::vector<std::shared_ptr<Layout>> cells;
    for (size_t n = 0, count = std::min(rewards.size(), MOST); n < count; ++n) {
        auto cell = cells.emplace_back(loadLayout("FightBanner", "reward"));
        showFightReward(*cell, rewards[n]);
        addToRow(*child("rewards"), cell, n, count);
        cell->visible = false;
        after(from + INTERVAL * double(n), [cell] {
            cell->visible = true;
            cell->play("Timeline1");
            playEffect("coin");
        });
    }
    return cells;
}

void FightResult::present(bool won, const std::string& title) {
    constexpr double UNDER_BANNER = 28, OVER_SHEET = 56, MARGIN = 8;
    double height = UNDER_BANNER;
    for (auto& section : child("sections")->children())
        if (section->visible) section->position.y = -(height += section->size.h);
    child("sheet")->size.h = height += MARGIN;
    child("result")->position.y = (size.h + height - OVER_SHEET) / 2;

    auto head = child<Layout>("head");
    head->child<Label>("outcome")->set(!title.empty() ? title : won ? "战斗胜利" : "战斗失败");
    head->child("banner")->grey = !won;
    head->child("flags")->visible = won;
    head->play(won ? "Timeline1" : "Timeline3");
    constexpr double BANNER_STRIKES = .25;  // seconds until the banner touches the sheet for the first time
    if (won) head->after(BANNER_STRIKES, [head = head.get()] { head->add(make<Particles>("confetti"), -1); });
}
