#include "ui/reward.h"

#include "ui/confirm.h"
#include "ui/currencies.h"
#include "ui/display.h"

Value rewardTabOf(const std::vector<Reward>& rewards) {
    Value table = Value::object();
    for (const Reward& one : rewards)
        if (one.kind == "card") table[one.kind].push_back({one.id, 0, one.count});
        else table[one.kind].push_back({one.id, one.count});
    return table;
}

void ShowRewardTip(const Value& rewardTab, const NodePtr& parent, std::function<void()> close, int style) {
    showBattleRewardLayerHorizon(parent, {}, rewardTab, std::move(close), style);
}

void showBattleRewardLayerHorizon(const NodePtr&, std::optional<bool>, const Value& rewards, std::function<void()> close, int) {
    std::string text = "获得";
    for (auto& [kind, entries] : rewards.items())
        for (auto& entry : entries) {
            auto thing = lookOf(integer(at(entry, 1)));
            auto& count = at(entry, int64_t(entry.size()));
            text += " " + (thing ? thing->name : RewardTypeName(kind)) + "×" + (count.is_string() ? count.get<std::string>() : count.dump());
        }
    ShowJustTip(text, std::move(close));
}
