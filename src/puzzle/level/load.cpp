// Registers the screen of a match-3 level at startup, so that tours and tests can open it by name.
#include "puzzle/level/editor.h"
#include "runtime/openers.h"

namespace puzzle {

void loadLevelScreen() {
    // Opens a level. The arguments are the level's number, the random seed, and the items that the player has chosen to
    // start with.
    bindOpener("gui17_Init", [](const Words& values) {
        std::vector<int64_t> tools;
        for (size_t n = 3; n <= values.size(); ++n) tools.push_back(wordNumber(values, n));
        openLevel(wordNumber(values, 1, MIN_MAPID), tools, uint64_t(wordNumber(values, 2, 1)));
    });
    // Makes the swap that the first hint shows. Automatic tours of the game use this.
    bindOpener("followHint", [](const Words&) {
        const auto screen = findView<LevelScreen>();
        if (!screen || !screen->isAtRest()) throw std::runtime_error("followHint: no level waits for a move");
        const Hint hint = FindOne(screen->combat).front();
        screen->swapCells(hint.a, hint.b);
    });
    bindOpener("openBoardEditor", [](const Words&) {
        if (const auto screen = findView<LevelScreen>()) openBoardEditor(*screen);
    });
}

}  // namespace puzzle
