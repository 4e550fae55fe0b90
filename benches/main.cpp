// Runs the benchmarks, then prints which limits hold.
#include <benchmark/benchmark.h>

#include "limits.h"

namespace {
struct Measured {
    std::string what, unit;
    double value, limit;
};
std::vector<Measured> measured;
}  // namespace

void atMost(const std::string& what, double value, double limit, const std::string& unit) {
    // The library repeats a benchmark until it has run for long enough. Only the last run counts.
    std::erase_if(measured, [&](auto& one) { return one.what == what; });
    measured.push_back({what, unit, value, limit});
}

int startGame();
int openAllScreens();

int main(int count, char** arguments) {
    if (count == 2 && std::string_view(arguments[1]) == "--start") return startGame();
    if (count == 2 && std::string_view(arguments[1]) == "--screens") return openAllScreens();
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 2;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
    bool allHold = true;
    for (auto& [what, unit, value, limit] : measured) {
        bool holds = value <= limit;
        allHold &= holds;
        std::printf("%-6s %s: %.3g%s, at most %.3g%s\n", holds ? "holds" : "MISSED", what.c_str(), value, unit.c_str(),
                    limit, unit.c_str());
    }
    return allHold ? 0 : 1;
}
