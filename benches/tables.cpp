// Measures how long the static tables take to load, how much memory they hold, and what a row costs that is computed
// for the first time.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "limits.h"
#include "runtime/repository.h"

namespace {

void loadTables(benchmark::State& state) {
    double seconds = 0, megabytes = 0;
    for (auto _ : state) {
        auto begin = std::chrono::steady_clock::now();
        const auto before = mallinfo2();
        auto tables = std::make_unique<StaticTables>();
        for (TableBase* table : tables->all()) table->load();
        seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
        const auto after = mallinfo2();
        megabytes = double(after.uordblks + after.hblkhd - before.uordblks - before.hblkhd) / (1 << 20);
    }
    atMost("loading all static tables", seconds * 1000, 100, " ms");
    atMost("memory of the static tables", megabytes, 10, " MiB");
}
BENCHMARK(loadTables)->Unit(benchmark::kMillisecond);

void computeRows(benchmark::State& state) {
    loadRepository();
    int64_t level = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(Repository.Stats.number(1100100000 + level++ % 10000, "Attack"));
    }
}
BENCHMARK(computeRows);

}  // namespace
