// Measures the heaviest moment of the match-3 screen: the whole board is cleared.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/driver.h"
#include "limits.h"
#include "puzzle/level/level_screen.h"

namespace {

void wholeBoardClear(benchmark::State& state) {
    using namespace puzzle;
    std::string folder = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder for the player could be made");
    for (auto _ : state) {
        Game game(GameOptions{.data = folder});
        Driver driver(game);
        if (!(driver.until("开始游戏") && driver.tap("开始游戏") && driver.until("进入游戏") &&
              driver.tap("进入游戏") && driver.until("征战") && Screen::open(false))) {
            state.SkipWithError("the game did not open");
            break;
        }
        auto drawnFrame = [&] {
            const double before = threadSeconds();
            game.frame(FRAME);
            Screen::draw();
            const double taken = threadSeconds() - before;
            waitForScreen();
            return taken;
        };
        openLevel(ENERGY_LEVEL, {}, 1);
        const auto screen = findView<LevelScreen>();
        while (!screen->isAtRest()) drawnFrame();
        screen->act([&] { return screen->combat.use(pItemTypeEnergyBomb); });
        double worst = 0;
        while (screen->board->isPlaying()) worst = std::max(worst, drawnFrame());
        atMost("the worst frame of a whole-board clear", worst * 1000, 8, " ms");
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(wholeBoardClear)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
