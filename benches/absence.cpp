// Measures how long the server works when a player comes back after a night. It then computes which stages the player's
// heroes have won meanwhile, and all other players wait.
#include <benchmark/benchmark.h>

#include "heroes/card_record.h"
#include "host/clock.h"
#include "limits.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/campaign/stage_run.h"
#include "runtime/repository.h"
#include "server/server.h"
#include "server/session.h"

namespace {

// The player's heroes get to about stage 5000. The search for that stage takes longest if they start near it, so
// several starts are measured.
void marchOfANight(benchmark::State& state) {
    loadRepository();
    constexpr double NOON = 1715745600;
    hostClock.set(NOON);
    Server server;
    ServerPlayer& player = server.create({.account = 1, .player = 20000001, .device = "bench"});
    for (int64_t hero : {50600005, 50600012, 50600023, 50600033, 50600017, 50600025}) {
        CardRecord& record = player.addCard(hero);
        record.isWork = 0, record.Level = 1400, record.TempLevel = 700;
    }
    player.basic->RookieStep = 2000;
    player.basic->MaxMap2 = player.basic->MaxMarch = BOSS_KEY + LAST_BOSS + 1;
    double worst = 0;
    for (auto _ : state)
        for (int64_t stage = 1000; stage <= 9000; stage += 500) {
            player.basic->MaxMap = player.basic->HistoryMaxMap = STAGE_KEY + stage;
            hostClock.set(NOON);
            server.actFor(player, SYS_BASIC, "checkNet", Value::array());
            hostClock.advance(7 * 3600);
            const double before = threadSeconds();
            server.actFor(player, SYS_HANGUP, "getOfflineReward", Value::array());
            worst = std::max(worst, threadSeconds() - before);
        }
    hostClock.release();
    constexpr double NOTICEABLE = 100;  // other players would notice a longer wait
    atMost("the march of a night's absence", worst * 1000, NOTICEABLE, " ms");
}
BENCHMARK(marchOfANight)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
