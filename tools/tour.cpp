// Follows a tour: a text file that walks through the game's screens (docs/tours.md).
#include "app/tour.h"

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

namespace {
// Returns 2, which main passes on, so a wrong command line differs from a failed tour, which gives
// 1.
int usage() {
    std::fprintf(stderr, "usage: tour FILE [--window] [--size 640x1136] [--data FOLDER]\n");
    return 2;
}

// The temporary data folder of a new player, which is deleted after the tour.
struct FreshFolder {
    std::string path = (fs::temp_directory_path() / "tour-XXXXXX").string();
    FreshFolder() {
        // mkdtemp writes the real name over the six X's in path itself, so the destructor removes
        // the folder that was made.
        if (!mkdtemp(path.data())) throw std::runtime_error("no folder for the player could be made");
    }
    ~FreshFolder() { fs::remove_all(path); }
};
}  // namespace

int main(int count, char** arguments) {
    std::string file;
    GameOptions options;
    // An option that takes a value moves i past it. Without a usable value, as in "--size 640", it
    // falls through to usage().
    for (int i = 1; i < count; ++i) {
        std::string argument = arguments[i];
        if (argument == "--window") options.window = true;
        else if (argument == "--data" && i + 1 < count) options.data = arguments[++i];
        else if (argument == "--size" && i + 1 < count &&
                 std::sscanf(arguments[i + 1], "%lfx%lf", &options.pixels.w, &options.pixels.h) == 2)
            ++i;
        else if (file.empty() && !argument.starts_with("--")) file = argument;
        else return usage();
    }
    if (file.empty()) return usage();

    // Declared outside the try block so that the folder outlives the Game, which is destroyed when
    // that block ends.
    std::optional<FreshFolder> fresh;
    if (options.data.empty()) {
        options.data = fresh.emplace().path;
        options.time = TOUR_BEGINS;
    }
    try {
        Game game(options);
        return Tour(game).follow(file) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game can't start: %s\n", error.what());
        return 1;
    }
}
