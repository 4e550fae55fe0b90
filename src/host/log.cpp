#include "host/log.h"

#include <cstdarg>

#include "engine/node.h"
#include "host/value.h"

std::function<void(const std::string& line)> logSink;
#ifdef NDEBUG
bool logDebug = false;
#else
bool logDebug = true;
#endif

namespace {
bool prefixes = true;

void write(const char* prefix, const char* form, va_list values) {
    va_list again;
    va_copy(again, values);
    std::string line(size_t(std::max(0, std::vsnprintf(nullptr, 0, form, values))), '\0');
    std::vsnprintf(line.data(), line.size() + 1, form, again);
    va_end(again);
    line.insert(0, prefix);
    if (logSink) logSink(line);
    else std::fprintf(stderr, "%s\n", line.c_str());
}
}  // namespace

#define WRITE(when, prefix)      \
    if (!(when)) return;         \
    va_list values;              \
    va_start(values, form);      \
    write(prefix, form, values); \
    va_end(values)

void dlog(const char* form, ...) { WRITE(logDebug, ""); }
void logerror(const char* form, ...) { WRITE(logDebug, prefixes ? "[ERROR] >> " : ""); }
void logwarn(const char* form, ...) { WRITE(logDebug, prefixes ? "[WARNING] >> " : ""); }
void network_log(const char* form, ...) { WRITE(logDebug, ""); }
void force_print(const char* form, ...) { WRITE(true, ""); }
void tlog(const char* form, ...) { WRITE(true, "[EXCEPTION] "); }

void dropLogPrefixes() { prefixes = false; }

// ---- Printing tables and nodes for debugging

namespace {
constexpr size_t DEEPEST = 8;

// Calls `use` for each entry of a table. Entries of a list are numbered from 1.
template <class Use>
void eachEntry(const Value& table, Use use) {
    if (!logDebug || !table.is_structured()) return;
    int position = 0;
    for (auto& [key, value] : table.items()) use(table.is_array() ? std::to_string(++position) : key, value);
}

std::string loggable(const Value& value) {
    return value.is_structured() ? "table" : value.dump(-1, ' ', false, Value::error_handler_t::replace);
}

void dump(const Value& table, size_t depth) {
    const std::string indent(3 * depth, ' ');
    dlog("%s== start ===", indent.c_str());
    eachEntry(table, [&](const std::string& key, const Value& value) {
        const bool tooDeep = value.is_structured() && depth == DEEPEST;
        dlog("%s%s ---> %s", indent.c_str(), key.c_str(), tooDeep ? "..." : loggable(value).c_str());
        if (value.is_structured() && !tooDeep) dump(value, depth + 1);
    });
    dlog("%s== end ===", indent.c_str());
}
}  // namespace

void printTable(const Value& table) {
    eachEntry(table, [](const std::string& key, const Value& value) {
        dlog("%s ----------> %s", key.c_str(), loggable(value).c_str());
    });
}

void printMap(const Value& table) {
    eachEntry(table, [](const std::string& key, const Value& value) {
        dlog("%s=====> %s", key.c_str(), loggable(value).c_str());
        printTable(value);
    });
}

void printMore(const Value& table) {
    if (table.is_null()) return dlog("the table is nil");
    if (!table.is_structured()) return dlog("the param is not table");
    dump(table, 0);
}

void printChildren(const Node& node) {
    dlog(" =========== printChildren ============");
    for (auto& child : node.children()) dlog("tag:%d", child->tag);
    dlog(" =====================================");
}
