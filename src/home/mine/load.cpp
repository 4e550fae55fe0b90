// Registers the screens of the gold mine and the treasure hunt at startup, so that tours and tests can open them by
// name.
#include "home/mine/mine_dialogs.h"
#include "home/mine/mine_screen.h"
#include "home/mine/treasure_hunt.h"

void loadMine() {
    loadMineScreen();
    loadMineDialogs();
    loadTreasureHunt();
}
