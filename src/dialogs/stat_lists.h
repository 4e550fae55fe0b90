// Stats of heroes and equipment as panels list them: name and value, in one order everywhere.
#pragma once

#include "runtime/stat_values.h"

std::string percentText(double tenThousandths);  // 150 reads 1.5%
bool isRateStat(std::string_view key);           // those that read as per cent

struct StatLine {
    std::string name, val, key;
    double amount = 0;
};
// Of a row of the Stats table. `bigNumbers` writes large values short, as idle gold.
std::vector<StatLine> GetStatsValTab(int64_t statsId, bool bigNumbers = false);
// Of a sum: large values short, rates in per cent.
std::vector<StatLine> GetStatsTabWithCardStats(const StatValues& stats);
