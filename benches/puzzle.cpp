// Measures what a match-3 move takes on average over all levels, cascades and bonus included.
#include <benchmark/benchmark.h>

#include <ctime>

#include "limits.h"
#include "puzzle/rules/bot.h"

namespace {

void moveOfAPuzzleLevel(benchmark::State& state) {
    using namespace puzzle;
    // The bot chooses its moves beforehand, so that its thinking isn't measured.
    std::vector<std::pair<pCombat, std::vector<Lesson::Move>>> games;
    double moves = 0;
    for (const auto& [number, level] : puzzleLevels()) {
        Bot bot(level, 1);
        auto& chosen = games.emplace_back(bot.game, std::vector<Lesson::Move>{}).second;
        while (bot.isPlaying()) bot.play(chosen.emplace_back(bot.choose()));
        moves += bot.moves;
    }
    const std::clock_t begin = std::clock();
    for (auto _ : state)
        for (const auto& [start, chosen] : games) {
            pCombat game = start;
            for (const auto& [booster, a, b] : chosen)
                benchmark::DoNotOptimize(booster ? game.use(*booster, a, b) : game.swap(a, b));
        }
    const double seconds = double(std::clock() - begin) / CLOCKS_PER_SEC;
    atMost("a move of the match-3 rules", seconds * 1e6 / moves / double(state.iterations()), 20, " µs");
}
BENCHMARK(moveOfAPuzzleLevel)->Unit(benchmark::kMillisecond);

}  // namespace
