// Single values that outlive a restart, each in a file of the data folder: device identifiers, the last puzzle result.
#pragma once

#include "host/value.h"

// A file's bytes; "" where there is none.
std::string LocalReadData(const std::string& name);
bool LocalWriteData(const std::string& name, std::string_view bytes);

// Null for a file that is missing, damaged or empty.
Value Lua_ReadData(const std::string& name);
bool Lua_WriteData(const std::string& name, const Value& value);
void removeLocalData(const std::string& name);
