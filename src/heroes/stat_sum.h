// What a hero's stats are summed from, and his fight strength. Screens, fights and the server reckon with the same
// functions.
#pragma once

#include "runtime/stat_values.h"

struct CardRecord;
struct CardRow;

StatValues starStats(int64_t dataId);
StatValues levelStats(const CardRecord& hero);
StatValues skillStats(const CardRecord& hero);
StatValues advancementStats(const CardRecord& hero);
StatValues temporaryStats(const CardRecord& hero);
// The same for a level of any hero, with the talents that it brings.
StatValues medalStats(const CardRow& hero, int64_t level);
StatValues temporaryStats(const CardRow& hero, int64_t level);
StatValues GetCombatEnsignStats(const CardRecord& ensign);

// Rows of the Stats table; 0 where there is none.
int GetCardAdvanceStatsID(int64_t dataId, int64_t step);
int GetCardSkillStatsID(int64_t skill, int64_t level);

// All of it, with what the dragon soul and the worn pieces give. The temporary level counts in fights, not in the
// strength.
StatValues heroStats(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment,
                     bool temporary = true);

double sumOfRates(const StatValues& sum);  // those that count for the strength
int64_t fightStrength(const StatValues& sum, int64_t stuntLevel);
int64_t fightStrength(const CardRecord& hero, const CardRecord* ensign, const StatValues& equipment);

// What an amount comes to with its percentage, rounded down.
inline double withPct(double value, double pct) { return std::floor(value * (1 + pct / 10000)); }
