/*
 * Joins a place and a message into one line and passes it on the first time it appears. `reported`
 * only grows, so it filters out repeats, while `untaken` is emptied by each `takeFaults`. One
 * mutex guards both.
 */
#include "engine/fault.h"

#include <mutex>

std::function<void(const std::string&)> faultSink = [](const std::string& line) {
    std::fprintf(stderr, "%s\n", line.c_str());
};
std::function<void(const std::exception&)> onException = [](const std::exception& error) {
    reportFault("error", error.what());
};

namespace {
std::mutex guard;
std::set<std::string> reported;
std::vector<std::string> untaken;
}  // namespace

void reportFault(const std::string& place, const std::string& what) {
    const std::string line = place + ": " + what;
    {
        std::lock_guard hold(guard);
        if (!reported.insert(line).second) return;
        untaken.push_back(line);
    }
    // Runs after the lock is released, so a sink may itself call `reportFault`.
    if (faultSink) faultSink(line);
}

std::vector<std::string> takeFaults() {
    std::lock_guard hold(guard);
    return std::exchange(untaken, {});
}

std::vector<std::string> faultsIn(std::string_view place) {
    std::lock_guard hold(guard);
    std::vector<std::string> found;
    for (const std::string& line : reported)
        if (line.find(place) < line.find(": ")) found.push_back(line);
    return found;
}
