// Measures fights of two full line-ups: how many times faster than real time one runs without a window on one core, and
// what a frame takes if the fight is shown.
#include <benchmark/benchmark.h>

#include <ctime>

#include "battle/view/battle_view.h"
#include "engine/director.h"
#include "limits.h"
#include "runtime/repository.h"

namespace {
// The heroes of two line-ups, by their numbers.
constexpr std::array MELEE{5, 12, 20, 23, 44, 53}, MIXED{8, 16, 21, 29, 30, 67};

template <size_t N>
SideEntries lineUp(const std::array<int, N>& heroes, int64_t firstId) {
    SideEntries side;
    for (int number : heroes) side.cards.push_back({.UUID = firstId++, .DataID = 50400000 + number, .TempLevel = 200});
    return side;
}

double processorSeconds() { return double(std::clock()) / CLOCKS_PER_SEC; }

void fightOfFullLineUps(benchmark::State& state) {
    loadRepository();
    double played = 0, fights = 0;
    const double begin = processorSeconds();
    for (auto _ : state) {
        GameScene world(CombatTypeInstance);
        world.random.SRANDOM(++fights);
        world.setSides(lineUp(MELEE, 1001), lineUp(MIXED, 101));
        world.fixPosId();
        world.startRound();
        while (!world.isOver) world.step();
        played += world.time;
    }
    state.counters["seconds_played"] = played / fights;
    const double taken = processorSeconds() - begin;
    state.counters["times_as_fast"] = played / taken;
    atMost("a second of a fight of two full line-ups without a window", taken / played * 1000, 1, " ms");
}
BENCHMARK(fightOfFullLineUps)->Unit(benchmark::kMillisecond);

// Measures what a frame of a visible fight takes before it is drawn.
void frameOfASeenFight(benchmark::State& state) {
    loadRepository();
    auto start = [fights = 0.]() mutable {
        auto world = std::make_shared<GameScene>(CombatTypeInstance);
        world->random.SRANDOM(++fights);
        world->setSides(lineUp(MELEE, 1001), lineUp(MIXED, 101));
        world->fixPosId();
        world->startRound();
        auto scene = make<Node>();
        scene->add(make<BattleView>(world));
        director().run(scene);
        return world;
    };
    auto world = start();
    for (auto _ : state) {
        if (world->isOver) world = start();
        director().frame(FRAME);
    }
    director().run(make<Node>());
}
BENCHMARK(frameOfASeenFight)->Unit(benchmark::kMicrosecond);  // a tenth of a frame is 1667 µs
}  // namespace
