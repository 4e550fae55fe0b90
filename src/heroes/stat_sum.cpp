#include "heroes/stat_sum.h"

#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "heroes/hero_constants.h"
#include "runtime/repository.h"

static StatValues statsRow(int64_t id) { return *Repository.Stats[id]; }

// The stats of a level: those of its row, and the bonuses of talents. Each talent is worth as much as many levels.
// Between two talents, each level gives a quarter less, so that the total grows evenly.
static StatValues levelled(const CardRow& hero, int64_t level, int64_t rowOfLevel0) {
    double talents = 0;
    for (size_t i = 0; i < hero.SkillActivation.size() && hero.SkillActivation[i]; ++i) {
        if (i > 0)
            talents -= double(std::clamp<int64_t>(level, hero.Level[i - 1], hero.Level[i]) - hero.Level[i - 1]) / 4;
        if (level >= hero.Level[i]) talents += statsRow(hero.MedalStatsID[i]).AttackPct / 100;
    }
    StatValues sum = statsRow(rowOfLevel0 + level);
    const StatValues first = statsRow(rowOfLevel0 + 1), second = statsRow(rowOfLevel0 + 2);
    for (auto& stat : STATS) sum.*stat.value += talents * (second.*stat.value - first.*stat.value);
    return sum;
}
StatValues medalStats(const CardRow& hero, int64_t level) { return levelled(hero, level, hero.StatsID2 - 1); }
StatValues temporaryStats(const CardRow& hero, int64_t level) { return levelled(hero, level, hero.StatsID); }

StatValues starStats(int64_t dataId) { return statsRow(Repository.Card[dataId]->StarID); }
StatValues levelStats(const CardRecord& hero) { return medalStats(*Repository.Card[hero.DataID], hero.Level); }
StatValues advancementStats(const CardRecord& hero) {
    return statsRow(GetCardAdvanceStatsID(hero.DataID, hero.Advanced));
}
StatValues temporaryStats(const CardRecord& hero) {
    return temporaryStats(*Repository.Card[hero.DataID], hero.TempLevel);
}
StatValues GetCombatEnsignStats(const CardRecord& ensign) {
    return statsRow(Repository.Card[ensign.DataID]->StatsID + ensign.Level);
}

StatValues skillStats(const CardRecord& hero) {
    StatValues sum;
    auto row = Repository.Card[hero.DataID];
    for (size_t slot = 0; slot < row->SkillID.size(); ++slot)
        sum += statsRow(GetCardSkillStatsID(row->SkillID[slot], hero.SkillLv[slot]));
    return sum;
}

int GetCardAdvanceStatsID(int64_t dataId, int64_t step) {
    return step > 0 ? Repository.Advanced[1000000 + heroNumber(dataId) * 1000 + step]->StatsID : 0;
}

// The levels of a skill have consecutive rows. An empty slot, or a skill at level 0, returns no row, because its number
// would name another skill's row.
int GetCardSkillStatsID(int64_t skill, int64_t level) {
    return skill > 0 && level > 0 ? Repository.Skill[skill + level - 1]->StatsID : 0;
}

StatValues heroStats(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment, bool temporary) {
    StatValues sum;
    if (ensign) sum += GetCombatEnsignStats(*ensign);
    sum += starStats(hero.DataID);
    sum += equipment;
    sum += levelStats(hero);
    sum += skillStats(hero);
    sum += advancementStats(hero);
    for (int row : refinementRows(hero)) sum += statsRow(row);
    if (temporary) sum += temporaryStats(hero);
    // Fates add percentages. They are applied to the sum here, because lists of stats only show amounts.
    for (auto& stat : STATS)
        if (stat.pct) sum.*stat.value *= 1 + std::exchange(sum.*stat.pct, 0) / 10000;
    return sum;
}

double sumOfRates(const StatValues& sum) {
    return sum.CriticalRdm + sum.Critical + sum.DeCriticalRdm + sum.ResistRdm + sum.Resist + sum.DeResistRdm +
           sum.Damage + sum.DeDamage;
}

int64_t fightStrength(const StatValues& sum, int64_t stuntLevel) {
    double defences = withPct(sum.Defence, sum.DefencePct) + withPct(sum.MagicDefence, sum.MagicDefencePct);
    return int64_t(std::floor(withPct(sum.MaxHP, sum.MaxHPPct) / 3000 + withPct(sum.Attack, sum.AttackPct) / 500 +
                              defences / 1200 + double(stuntLevel) * 20 + sumOfRates(sum) / 5));
}

int64_t fightStrength(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment) {
    return fightStrength(heroStats(hero, ensign, equipment, false), hero.SkillLv[0]);
}
