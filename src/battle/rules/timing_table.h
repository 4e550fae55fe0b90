// The moments and lengths that fights take from the skeletons, written out for whoever runs fights without them.
// Fights here always ask the skeletons, with and without a window, so no table can disagree with what is seen.
#pragma once

#include <ostream>

#include "host/value.h"

// Writes one statement a line, `ConfigData.Card020.Die.durationtTime = 2.0…`, for each model of the Card table, and
// gives the same as a table. What it leaves out it says in `notes`.
Value CreateConfigData(std::ostream& out, std::ostream& notes);

// Writes a table as nested records. False, with nothing written, for what is no table.
bool writeTable(std::ostream& out, const Value& table, const std::string& name, int depth = 0);

// The timing table and the formation templates, both as nested records.
void writeConfigData(std::ostream& out, const Value& ConfigData);
