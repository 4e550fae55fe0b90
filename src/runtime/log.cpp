/*
 * Formats messages in the manner of printf, puts a prefix before them and passes them to
 * `logSink`, or to stderr while no sink is set. `logDebug` silences all but force_print and tlog.
 */
#include "runtime/log.h"

#include <cstdarg>

std::function<void(const std::string& line)> logSink;
#ifdef NDEBUG
bool logDebug = false;
#else
bool logDebug = true;
#endif

namespace {
void write(const char* prefix, const char* form, va_list values) {
    va_list again;
    // The first vsnprintf, which only measures the length, uses up `values`, so the second needs a
    // copy.
    va_copy(again, values);
    std::string line(size_t(std::max(0, std::vsnprintf(nullptr, 0, form, values))), '\0');
    std::vsnprintf(line.data(), line.size() + 1, form, again);
    va_end(again);
    line.insert(0, prefix);
    if (logSink) logSink(line);
    else std::fprintf(stderr, "%s\n", line.c_str());
}
}  // namespace

// The `return` leaves the function that uses the macro, which must have a parameter `form` right
// before the dots.
#define WRITE(when, prefix)      \
    if (!(when)) return;         \
    va_list values;              \
    va_start(values, form);      \
    write(prefix, form, values); \
    va_end(values)

void dlog(const char* form, ...) { WRITE(logDebug, ""); }
void logerror(const char* form, ...) { WRITE(logDebug, "[ERROR] >> "); }
void logwarn(const char* form, ...) { WRITE(logDebug, "[WARNING] >> "); }
void network_log(const char* form, ...) { WRITE(logDebug, "<net> "); }
void force_print(const char* form, ...) { WRITE(true, ""); }
void tlog(const char* form, ...) { WRITE(true, "[EXCEPTION] "); }
