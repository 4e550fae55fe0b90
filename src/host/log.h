// The game's log. Never log passwords, verification codes or receipts.
#pragma once

class Node;

// These functions take a format string, as printf does. Unless `logDebug` is set, only `force_print` and `tlog` write.
[[gnu::format(printf, 1, 2)]] void dlog(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void logerror(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void logwarn(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void network_log(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void force_print(const char* form, ...);
// Logs caught exceptions; always writes.
[[gnu::format(printf, 1, 2)]] void tlog(const char* form, ...);

// Errors and warnings are marked with a prefix while the static tables load. This call turns the prefixes off.
void dropLogPrefixes();

// ---- Print tables and nodes for debugging, if `logDebug` is set

void printTable(const nlohmann::json& table);  // prints a table, one line for each entry
void printMap(const nlohmann::json& table);    // prints a table, including the entries of nested tables
void printMore(const nlohmann::json& table);   // prints a table with up to eight nested levels
void printChildren(const Node& node);          // prints the tags of a node's children

// Receives each line of the log; the default is standard error. Tests set it to read the log.
extern std::function<void(const std::string& line)> logSink;
// True if the functions for debugging write. Release builds start with false.
extern bool logDebug;
