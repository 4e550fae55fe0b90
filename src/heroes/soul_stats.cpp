#include "heroes/soul_stats.h"

#include "dialogs/stat_lists.h"
#include "engine/widgets.h"
#include "runtime/text.h"

namespace {

struct SoulStat {
    const char* name;
    double StatValues::*value;
    bool isRate = false;
};
// clang-format off
constexpr std::array<SoulStat, 10> SOUL_STATS{{
    {"生命",     &StatValues::MaxHP},
    {"攻击",     &StatValues::Attack},
    {"防御",     &StatValues::Defence},
    {"暴击率",   &StatValues::CriticalRdm,   true},
    {"抗暴击率", &StatValues::DeCriticalRdm, true},
    {"破击几率", &StatValues::DeResistRdm,   true},
    {"格挡率",   &StatValues::ResistRdm,     true},
    {"格挡效果", &StatValues::Resist,        true},
    {"伤害率",   &StatValues::Damage,        true},
    {"免伤率",   &StatValues::DeDamage,      true},
}};
// clang-format on

}  // namespace

void fillSoulStats(Layout& layer, const StatsRow& now, const StatsRow& next) {
    bool hasRates = false;
    for (size_t i = 0; i < SOUL_STATS.size(); ++i) {
        const auto [name, value, isRate] = SOUL_STATS[i];
        const bool rises = now.*value != next.*value;
        hasRates |= isRate && (rises || now.*value != 0);
        auto text = [=](const StatsRow& row) { return isRate ? percentText(row.*value) : plainNumber(row.*value); };
        const std::string n = std::to_string(i + 1);
        layer.child<Label>("stat" + n)->set(name + std::string("："));
        layer.child<Label>("now" + n)->set(text(now));
        layer.child<Label>("next" + n)->set(rises ? text(next) : "");
        layer.child("arrow" + n)->visible = rises;
    }
    layer.child("rates")->visible = hasRates;
    const double middle = hasRates ? 43 : 0, step = hasRates ? 25 : 44;
    for (int row = 1; row <= 3; ++row) {
        layer.child("strength" + std::to_string(row))->position.y = middle + (2 - row) * step;
        layer.child("back" + std::to_string(row))->size.h = step - 2;
    }
}
