// Values that travel between client and server or come from outside: packets, extra values, blobs, configuration.
#pragma once

// A list without gaps is an array; every other table is an object, with its numbers as text keys.
using Value = nlohmann::json;

// Position n (from 1) of either form of table; null if there is none.
const Value& at(const Value& table, int64_t n);
// A named field of a table; null if there is none or `table` is no object.
const Value& field(const Value& table, const std::string& name);

// What a value says, or `otherwise` where it is of another kind. Nothing from outside is read in any other way, so a
// wrong type never raises.
int64_t integer(const Value& value, int64_t otherwise = 0);
double number(const Value& value, double otherwise = 0);
std::string text(const Value& value, const std::string& otherwise = "");
bool flag(const Value& value, bool otherwise = false);
