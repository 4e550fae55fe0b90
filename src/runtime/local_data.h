// Single values that are kept between runs, each in a file of the data folder: device identifiers, the last match-3
// result.
#pragma once

#include "host/value.h"

// Returns the bytes of a file; "" if there is no such file.
std::string LocalReadData(const std::string& name);
bool LocalWriteData(const std::string& name, std::string_view bytes);

// Reads a value; null if the file is missing, damaged or empty.
Value Lua_ReadData(const std::string& name);
bool Lua_WriteData(const std::string& name, const Value& value);
void removeLocalData(const std::string& name);
