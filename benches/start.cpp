// Measures how long the game takes to start, and how much memory it then has for itself.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/driver.h"
#include "app/game.h"
#include "engine/painter.h"
#include "limits.h"
#include "runtime/openers.h"
#include "server/server.h"

namespace {
constexpr int LOADER_FRAMES = 80;

double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct PlayerFolder {
    std::string path = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
    PlayerFolder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("no folder for the player could be made");
    }
    ~PlayerFolder() { std::filesystem::remove_all(path); }
};

// Memory that the process has written itself; the code of drivers and libraries is shared.
double ownMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("RssAnon:")) return std::stod(line.substr(8)) / 1024;
    return NAN;
}

std::string outputOf(const std::string& command) {
    std::string output;
    char part[256];
    if (FILE* pipe = popen(command.c_str(), "r")) {
        while (std::fgets(part, sizeof part, pipe)) output += part;
        if (pclose(pipe) != 0) output.clear();
    }
    return output;
}

// Starts this benchmark program anew with an option, and returns what it prints.
std::istringstream toldBy(const std::string& option) {
    return std::istringstream(
        outputOf(std::filesystem::read_symlink("/proc/self/exe").string() + " " + option + " 2>/dev/null"));
}

void start(benchmark::State& state) {
    double seconds = 0, megabytes = 0;
    for (auto _ : state) {
        if (!(toldBy("--start") >> seconds >> megabytes)) return state.SkipWithError("the game did not start");
    }
    atMost("from the launcher to the login scene", seconds, LOADER_FRAMES * FRAME + .3, " s");
    atMost("the game's own memory at the login scene", megabytes, 100, " MiB");
}
BENCHMARK(start)->Iterations(1)->Unit(benchmark::kMillisecond);

void allScreens(benchmark::State& state) {
    double megabytes = 0;
    for (auto _ : state)
        if (!(toldBy("--screens") >> megabytes)) return state.SkipWithError("the screens did not open");
    atMost("the game's own memory in the main screen after all screens were open", megabytes, 150, " MiB");
}
BENCHMARK(allScreens)->Iterations(1)->Unit(benchmark::kMillisecond);

void secondPlay(benchmark::State& state) {
    PlayerFolder folder;
    const std::string play = std::string("SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy '") + PLAY +
                             "' --once --data '" + folder.path + "' >/dev/null 2>&1 && echo shown";
    if (outputOf(play).empty()) return state.SkipWithError("./play did not start");
    double seconds = 0;
    for (auto _ : state) {
        double begin = now();
        outputOf(play);
        seconds = now() - begin;
    }
    atMost("the second ./play until its first frame", seconds, 2, " s");
}
BENCHMARK(secondPlay)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace

// Starts the game in a process of its own, and prints the seconds until the login scene and the memory. A frame counts
// the processor time of the game's thread, or the time that the screen shows it if that is longer. The graphics driver
// and other programs don't count.
int startGame() {
    mallopt(M_MMAP_THRESHOLD, 1 << 17);
    PlayerFolder folder;
    Game game({.data = folder.path});
    Driver driver(game);
    if (!Screen::open(false)) return 1;
    // The launcher hands over to the loader once it has found the game up to date.
    while (!driver.sees("加载配置资源中")) {
        game.frame(FRAME);
        Screen::draw();
    }
    double seconds = 0;
    while (!driver.sees("开始游戏") && seconds < 30) {
        double begin = threadSeconds();
        game.frame(FRAME);
        Screen::draw();
        seconds += std::max(threadSeconds() - begin, FRAME);
        waitForScreen();
    }
    std::printf("%g %g\n", seconds, ownMegabytes());
    return seconds < 30 ? 0 : 1;
}

// Draws each screen of the game of heroes, without the match-3 mode, and then the main screen again. Does so in a
// process of its own, and prints the memory.
int openAllScreens() {
    mallopt(M_MMAP_THRESHOLD, 1 << 17);
    PlayerFolder folder;
    Game game({.data = folder.path});
    Driver driver(game);
    if (!Screen::open(false) || !driver.until("开始游戏") || !driver.tap("开始游戏") || !driver.until("进入游戏") ||
        !driver.tap("进入游戏") || !driver.until("挂机"))
        return 1;
    auto show = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) game.frame(FRAME), Screen::draw(), waitForScreen();
    };
    game.server->give(game.server->lastPlayer(), "mBasicInfo", "HistoryMaxMap", 100301);
    for (const std::string& name : openerNames()) {
        const auto isIn = [&](const char* folder) { return openerBelongsTo(name, folder); };
        if (std::ranges::any_of(std::array{"puzzle", "login", "app"}, isIn)) continue;
        openScreen(name);
        show(30);
        if (!driver.findWayTo({"SMGui0107_03", "toMainScreen"})) return 1;
        if (driver.tap("toMainScreen")) driver.until("挂机");
    }
    show(300);
    std::printf("%g\n", ownMegabytes());
    return 0;
}
