// The game's log. Passwords, check codes and receipts never stand in a line.
#pragma once

class Node;

// Each takes a printf form. In a release build only `force_print` and `tlog` write.
[[gnu::format(printf, 1, 2)]] void dlog(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void logerror(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void logwarn(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void network_log(const char* form, ...);
[[gnu::format(printf, 1, 2)]] void force_print(const char* form, ...);
// For caught errors; always written.
[[gnu::format(printf, 1, 2)]] void tlog(const char* form, ...);

// Errors and warnings are marked as such while the tables load; from this call on they are plain lines.
void dropLogPrefixes();

// ---- Dumps for debugging; silent in a release build

void printTable(const nlohmann::json& table);  // a line an entry
void printMap(const nlohmann::json& table);    // also the entries of its tables
void printMore(const nlohmann::json& table);   // eight levels deep
void printChildren(const Node& node);          // their tags

// Where each line goes; standard error by default. Tests read the lines here.
extern std::function<void(const std::string& line)> logSink;
// Whether the debug functions write.
extern bool logDebug;
