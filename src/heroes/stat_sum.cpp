#include "heroes/stat_sum.h"

#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "heroes/hero_constants.h"
#include "runtime/repository.h"

static StatValues statsRow(int64_t id) { return *Repository.Stats[id]; }

StatValues starStats(int64_t dataId) { return statsRow(Repository.Card[dataId]->StarID); }
StatValues levelStats(const CardRecord& hero) {
    return statsRow(Repository.Card[hero.DataID]->StatsID2 + hero.Level - 1);
}
StatValues advancementStats(const CardRecord& hero) {
    return statsRow(GetCardAdvanceStatsID(hero.DataID, hero.Advanced));
}
StatValues temporaryStats(const CardRecord& hero) {
    return statsRow(Repository.Card[hero.DataID]->StatsID + hero.TempLevel);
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

// Levels of a skill are consecutive rows. An empty slot or a skill not yet learnt must not name its neighbour's row.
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
    // Fates are percentages of all that; lists of stats show amounts alone.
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
