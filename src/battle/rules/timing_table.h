// Writes out the timing that fights take from the skeletons, for programs that run fights without skeletons. Fights in
// this game always read the skeletons themselves.
#pragma once

#include <ostream>

#include "host/value.h"

// Writes the timing of each model in the Card table, a statement a line: `ConfigData.Card020.Die.durationtTime = 2.0…`.
// Also returns the timing as a `Value`. `notes` receives the names of the models that are left out.
Value CreateConfigData(std::ostream& out, std::ostream& notes);

// Writes a table as nested records. Returns false, and writes nothing, if `table` isn't a table.
bool writeTable(std::ostream& out, const Value& table, const std::string& name, int depth = 0);

// Writes the timing table and the formation templates as nested records.
void writeConfigData(std::ostream& out, const Value& ConfigData);
