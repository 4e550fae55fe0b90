// Values that are sent between client and server or come from outside: packets, stored data, configuration.
#pragma once

// Lists without gaps are arrays. All other tables are objects, whose numeric keys are texts.
using Value = nlohmann::json;

// Returns entry n (from 1) of an array or object; null if there is none.
const Value& at(const Value& table, int64_t n);
// Returns a field of a table; null if there is none or `table` isn't an object.
const Value& field(const Value& table, const std::string& name);

// Return a value's content, or `otherwise` if it has another type. Always read values from outside with these
// functions, because they never throw.
int64_t integer(const Value& value, int64_t otherwise = 0);
double number(const Value& value, double otherwise = 0);
std::string text(const Value& value, const std::string& otherwise = "");
bool flag(const Value& value, bool otherwise = false);
