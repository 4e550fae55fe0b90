// Lists the stats of heroes and equipment with name and value, always in the same order.
#pragma once

#include "runtime/stat_values.h"

std::string percentText(double tenThousandths);  // writes a rate as text: 150 becomes "1.5%"
bool isRateStat(std::string_view key);           // true for stats that are shown in percent

struct StatLine {
    std::string name, val, key;
    double amount = 0;
};
// The stats in a row of the Stats table. `bigNumbers` shortens large values like those of idle gold.
std::vector<StatLine> GetStatsValTab(int64_t statsId, bool bigNumbers = false);
// The lines for all stats in `stats`. Large values are shortened, and rates are in percent.
std::vector<StatLine> GetStatsTabWithCardStats(const StatValues& stats);
