// Computes a hero's stats and strength. Screens, fights and the server use the same functions.
#pragma once

#include "runtime/stat_values.h"

struct CardRecord;
struct CardRow;

StatValues starStats(int64_t dataId);
StatValues levelStats(const CardRecord& hero);
StatValues skillStats(const CardRecord& hero);
StatValues advancementStats(const CardRecord& hero);
StatValues temporaryStats(const CardRecord& hero);
// The stats of a permanent or temporary level of any hero, including talents.
StatValues medalStats(const CardRow& hero, int64_t level);
StatValues temporaryStats(const CardRow& hero, int64_t level);
StatValues GetCombatEnsignStats(const CardRecord& ensign);

// Return the row of the Stats table for a hero's step of advancement, or for a level of a skill; 0 if there is none.
int GetCardAdvanceStatsID(int64_t dataId, int64_t step);
int GetCardSkillStatsID(int64_t skill, int64_t level);

// All stats of a hero, including the dragon soul's bonuses and the equipment. The temporary level counts in fights, but
// not for the strength.
StatValues heroStats(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment,
                     bool temporary = true);

double sumOfRates(const StatValues& sum);  // adds the stats in percent that count for a hero's strength
int64_t fightStrength(const StatValues& sum, int64_t stuntLevel);
int64_t fightStrength(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment);

// An amount with its percentage added, rounded down.
inline double withPct(double value, double pct) { return std::floor(value * (1 + pct / 10000)); }
