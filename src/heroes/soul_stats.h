// The list of stats that the dragon soul and heroes' souls raise.
#pragma once

#include "engine/layout.h"
#include "runtime/tables.h"

// Fills the template "stats" of SMGui16.xml with the stats now and after the next step. If no rate is raised, the panel
// with the rates is hidden and the rows of the other stats become higher.
void fillSoulStats(Layout& layer, const StatsRow& now, const StatsRow& next);
