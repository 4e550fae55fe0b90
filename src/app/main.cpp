// The game in its window.
#include "app/game.h"

int main(int count, char** arguments) {
    GameOptions options{.window = true, .ownTime = false};
    for (int i = 1; i < count; ++i) {
        if (std::string_view(arguments[i]) == "--data" && i + 1 < count) {
            options.data = arguments[++i];
        } else {
            std::fprintf(stderr, "usage: play [--data FOLDER]\n");
            return 2;
        }
    }
    Game(options).play();
}
