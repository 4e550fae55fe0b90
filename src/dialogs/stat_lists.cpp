#include "dialogs/stat_lists.h"

#include "runtime/coin.h"
#include "runtime/repository.h"
#include "runtime/text.h"

std::string percentText(double tenThousandths) { return plainNumber(tenThousandths / 100) + "%"; }

namespace {
enum Form { PLAIN, PERCENT, BIG };  // how a value is written; rates are stored in hundredths of a percent

// The stats in the order in which panels list them.
struct ShownStat {
    std::string_view key;
    const char* name;
    Form form = PLAIN;
};
constexpr ShownStat StatsKeyArr[] = {
    {"MaxHP", "最大生命", BIG},
    {"MaxHPPct", "最大生命百分比"},
    {"Attack", "攻击力", BIG},
    {"AttackPct", "攻击百分比"},
    {"Magic", "攻击力"},
    {"MagicPct", "攻击百分比"},
    {"Defence", "物理防御", BIG},
    {"DefencePct", "物理防御百分比"},
    {"MagicDefence", "法术防御", BIG},
    {"MagicDefencePct", "法术防御百分比"},
    {"CriticalRdm", "暴击率", PERCENT},
    {"DeCriticalRdm", "抗暴击率", PERCENT},
    {"Damage", "伤害率", PERCENT},
    {"DeDamage", "免伤率", PERCENT},
    {"ResistRdm", "格挡率", PERCENT},
    {"DeResistRdm", "破击率", PERCENT},
    {"Critical", "暴击倍数"},
    {"AttackIntervalPct", "攻击速度"},
    {"MovingSpeed", "移动速度"},
};

std::vector<StatLine> lines(const StatValues& stats, bool bigNumbers, bool percents) {
    std::vector<StatLine> listed;
    auto write = [&](const ShownStat& shown, double value) {
        if (shown.form == BIG && bigNumbers) return coin::create(coinValue(value), 3).getcoinstring();
        if (shown.form == PERCENT && percents) return percentText(value);
        return plainNumber(value);
    };
    // Magic isn't listed, because it counts as the attack of heroes who cast spells.
    for (auto& shown : StatsKeyArr)
        for (auto& stat : STATS)
            if (stat.name == shown.key && shown.key != "Magic" && stats.*stat.value > 0)
                listed.push_back({shown.name, write(shown, stats.*stat.value), stat.name, stats.*stat.value});
    for (auto& stat : STATS) {
        const bool shown = std::ranges::any_of(StatsKeyArr, [&](auto& one) { return one.key == stat.name; });
        if (!shown && stats.*stat.value > 0)
            listed.push_back({"无", plainNumber(stats.*stat.value), stat.name, stats.*stat.value});
    }
    return listed;
}
}  // namespace

bool isRateStat(std::string_view key) {
    return std::ranges::any_of(StatsKeyArr, [&](auto& shown) { return shown.key == key && shown.form == PERCENT; });
}

std::vector<StatLine> GetStatsValTab(int64_t statsId, bool bigNumbers) {
    return lines(*Repository.Stats[statsId], bigNumbers, false);
}

std::vector<StatLine> GetStatsTabWithCardStats(const StatValues& stats) { return lines(stats, true, true); }
