// Registers the town's bag and equipment screens at startup.
#include "items/older/enhance_screen.h"
#include "items/older/forge.h"
#include "items/older/older_bag.h"
#include "items/older/treasure_layer.h"
#include "runtime/openers.h"

void loadOlderItems() {
    loadOlderPieces();
    loadTreasureLayer();
    bindOpener("gui20Init", [](const Words&) { gui20Init(); });

    // Registers a function that opens a tab of the forge. Its arguments are the equipment slot and the hero.
    auto bindForge = [](const char* name, void (*open)(int slot, int64_t hero)) {
        bindOpener(name,
                   [open](const Words& values) { open(int(wordNumber(values, 1, 1)), wordNumber(values, 2, 1001)); });
    };
    bindForge("gui09Init", [](int slot, int64_t hero) { gui09Init(slot, hero); });
    bindForge("gui10Init", gui10Init);
    bindForge("gui12Init", gui12Init);
    bindForge("gui14Init", gui14Init);
    bindForge("gui11Init", [](int slot, int64_t hero) { gui11Init(hero, slot); });
    bindOpener("gui1403Init", [](const Words& values) { gui1403Init(wordNumber(values, 1, 1001)); });
}
