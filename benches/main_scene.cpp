// Measures the main screen while the heroes fight there: the time of a frame, the worst frames, and memory over an
// hour.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <filesystem>

#include "app/driver.h"
#include "app/game.h"
#include "battle/stage_run.h"
#include "home/main_scene.h"
#include "limits.h"
#include "runtime/openers.h"
#include "server/server.h"

namespace {

constexpr double MINUTE = 60, HOUR = 3600;

// A player with six heroes, who win up to about stage 245.
struct Playing {
    std::string folder = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
    std::unique_ptr<Game> game;

    explicit Playing(int64_t stage) {
        if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for the player could be made");
        // The game starts at noon. When the day turns, the server renews its simulated players, and loads the table
        // rows that they need.
        game = std::make_unique<Game>(GameOptions{.data = folder, .time = 1715745600});
        Driver driver(*game);
        bool in =
            driver.until("开始游戏") && driver.tap("开始游戏") && driver.until("进入游戏") && driver.tap("进入游戏");
        for (int i = 0; in && i < 600 && !(SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen()); ++i)
            game->frame(FRAME);
        const int64_t player = game->server->lastPlayer();
        auto give = [&](const char* unit, const char* key, int64_t value, int64_t id = 0) {
            game->server->give(player, unit, key, value, id);
        };
        int64_t uuid = 1001;
        for (int hero : {50400005, 50400012, 50400023, 50400033, 50400017, 50400025}) {
            give("mCardMgr", "DataID", hero, uuid);
            give("mCardMgr", "Level", 50, uuid);
            give("mCardMgr", "TempLevel", 60, uuid);
            give("mCardMgr", "isWork", 0, uuid);
            uuid += uuid == 1001 ? 2 : 1;
        }
        give("mBasicInfo", "MaxMap", 100000 + stage);
        driver.pass(1);
        gStageRun.lock()->reStartMapCombatForground();
        driver.pass(20);
    }
    ~Playing() {
        game.reset();
        std::filesystem::remove_all(folder);
    }
    // Plays for some seconds, and returns the average processor time of a frame.
    double play(double seconds) {
        const double before = threadSeconds();
        for (double played = 0; played < seconds; played += FRAME) game->frame(FRAME);
        return (threadSeconds() - before) / (seconds / FRAME);
    }
};

// The highest processor time of a frame in the next `seconds`, its drawing included. `first` runs in the first frame.
double worstFrame(Game& game, double seconds, const std::function<void()>& first = {}) {
    double worst = 0;
    for (double played = 0; played < seconds; played += FRAME) {
        const double before = threadSeconds();
        if (played == 0 && first) first();
        game.frame(FRAME);
        Screen::draw();
        worst = std::max(worst, threadSeconds() - before);
        waitForScreen();
    }
    return worst;
}

// Measures screens that are opened for the first time, since their pictures have to be drawn.
void firstOpenings(benchmark::State& state) {
    Playing player(59);
    Game& game = *player.game;
    if (!Screen::open(false)) return state.SkipWithError("nothing can be drawn");
    auto measure = [&](const std::string& what, double seconds, const std::function<void()>& first) {
        atMost("the worst frame of " + what, worstFrame(game, seconds, first) * 1000, 33, " ms");
    };
    for (auto _ : state) {
        worstFrame(game, 1);
        for (const int stage = gWorldData->currRound; gWorldData->currRound == stage && !gWorldData->isOver;)
            game.frame(FRAME);
        measure("a change of stage", 3, {});
        Driver driver(game);
        for (int tries = 0; !gWorldData->ensigns[CardGroupFriend].ensignSkillType; driver.pass(.1))
            if (driver.tap("callEnsign"); ++tries > 1000) return state.SkipWithError("the dragon soul did not come");
        measure("the dragon soul's call", 3, {});
        for (int tab = 1; tab <= 6; ++tab) measure("main tab " + std::to_string(tab), .5, [&] { openMainTab(tab); });
        for (auto [what, opener] :
             {std::pair{"the formation screen", "gui23Init"}, {"the dragon soul's screen", "SoulLayer_init"}}) {
            measure(what, .5, [&] { openScreen(opener, {}); });
            driver.back();
        }
    }
}
BENCHMARK(firstOpenings)->Iterations(1)->Unit(benchmark::kSecond);

// Measures a minimised game, which runs thirty frames a second and draws none.
void hiddenGame(benchmark::State& state) {
    Playing player(240);
    const double before = threadSeconds();
    for (auto _ : state)
        for (int frame = 0; frame < MINUTE * 30; ++frame) player.game->frame(2 * FRAME);
    atMost("the part of a core that a hidden game takes", (threadSeconds() - before) / MINUTE * 100, 3, " %");
}
BENCHMARK(hiddenGame)->Iterations(1)->Unit(benchmark::kMillisecond);

double heapMegabytes() { return double(mallinfo2().uordblks) / (1 << 20); }

void mainScene(benchmark::State& state) {
    Playing player(240);
    double frame = 0;
    for (auto _ : state) frame = player.play(MINUTE);
    atMost("a frame of the main screen in a fight", frame * 1000, FRAME * 1000 / 10, " ms");
}
BENCHMARK(mainScene)->Iterations(1)->Unit(benchmark::kMillisecond);

// Measures the memory that an hour of fights on the main screen adds. The heroes climb from stage 1 to 240, and each
// new stage loads the table rows of its enemies.
void hourOfStages(benchmark::State& state) {
    Playing player(state.range(0));
    // The server creates each simulated player when that player first chats. They are created now, so that the stage
    // run isn't blamed for their memory.
    for (int place = 0; place < SIMULATED_PLAYERS; ++place) player.game->server->population.simulated(place);
    player.play(MINUTE);
    const double before = heapMegabytes();
    for (auto _ : state) player.play(HOUR - MINUTE);
    state.counters["stage"] = gWorldData->currRound;
    atMost("memory that an hour of the stage run from stage " + std::to_string(state.range(0)) +
               " adds to its first minute's",
           heapMegabytes() - before, 1, " MiB");
}
BENCHMARK(hourOfStages)->Arg(1)->Arg(240)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
