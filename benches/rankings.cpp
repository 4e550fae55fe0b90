// Measures how long a player waits for a ranking among all simulated players. The first ranking of a day renews these
// players, unless the server has found the time before.
#include <benchmark/benchmark.h>

#include "host/clock.h"
#include "limits.h"
#include "modes/arena/rankings.h"
#include "runtime/repository.h"
#include "server/server.h"
#include "server/session.h"

namespace {

void rankEverybody(benchmark::State& state) {
    loadRepository();
    hostClock.set(1715745600);
    Server server;
    ServerPlayer& player = server.create({.account = 1, .player = 20000001, .device = "bench"});
    auto secondsOfOne = [&] {
        const double before = threadSeconds();
        server.actFor(player, SYS_BASIC, "rankInfo", Value::array({int64_t(rankType_strenth), 1, 50}));
        return threadSeconds() - before;
    };
    secondsOfOne();
    double first = 0, next = 0;
    for (auto _ : state) {
        hostClock.advance(86400);
        first = secondsOfOne();
        next = secondsOfOne();
    }
    hostClock.release();
    atMost("a day's first ranking of all 500", first * 1000, 150, " ms");
    atMost("each further ranking of all 500", next * 1000, 8, " ms");
}
BENCHMARK(rankEverybody)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
