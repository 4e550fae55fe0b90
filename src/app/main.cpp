// The game in its window.
#include <malloc.h>
#include <sys/stat.h>

#include "app/game.h"
#include "home/town/town.h"
#include "host/http.h"

int main(int count, char** arguments) {
    umask(077);  // protects the save, because anybody who can read it can play as this player
    // Returns the memory of large pictures to the system at once. They are only needed for a moment while they are
    // drawn.
    mallopt(M_MMAP_THRESHOLD, 1 << 17);
    // Without a graphics card the driver takes and frees some 15 MB in small pieces for each frame. Returning them to
    // the system every time would take most of the frame.
    mallopt(M_TRIM_THRESHOLD, 1 << 26);

    // The name by which the desktop groups the game's windows. Without it, SDL uses the name of the program.
    for (const char* setting : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(setting, "ink-heroes", 0);

    GameOptions options{.window = true, .ownTime = false};
    bool once = false;  // shows one frame only, to measure the startup time
    for (int i = 1; i < count; ++i) {
        if (std::string_view(arguments[i]) == "--data" && i + 1 < count) {
            options.data = arguments[++i];
        } else if (std::string_view(arguments[i]) == "--server" && i + 1 < count) {
            options.server = arguments[++i];
            if (options.server.ends_with('/')) options.server.pop_back();
            if (trustedAddress(options.server)) continue;
            std::fprintf(stderr,
                         "A server's address begins with https://, or with http://127.0.0.1 on this machine.\n");
            return 2;
        } else if (std::string_view(arguments[i]) == "--town") {
            startsInTown = true;
        } else if (std::string_view(arguments[i]) == "--puzzle") {
            options.puzzle = true;
        } else if (std::string_view(arguments[i]) == "--once") {
            once = true;
        } else {
            std::fprintf(stderr, "usage: play [--data FOLDER] [--server URL] [--town] [--puzzle]\n");
            return 2;
        }
    }
    try {
        Game(options).play(once);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game can't start: %s\n", error.what());
        return 1;
    }
}
