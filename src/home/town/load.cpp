// Sets up the town and its dungeons at startup. Registers the handlers of the server's answers and of the menus'
// buttons. Also registers the town's windows by name, so that tours and tests can open them.
#include "home/town/dungeon_boss.h"
#include "home/town/dungeon_detail.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_opening.h"
#include "home/town/dungeon_rules.h"
#include "home/town/dungeon_speed_up.h"
#include "home/town/dungeon_upgrade.h"
#include "home/town/hero_dispatch.h"
#include "home/town/star_box.h"
#include "home/town/town_menus.h"
#include "home/town/town_screen.h"
#include "runtime/openers.h"

// Registers the function that opens a dungeon's window, so that tours and tests can call it by name. Its only argument
// is the index of the dungeon.
static void bindDungeonOpener(const char* name, void (*open)(int64_t)) {
    bindOpener(name,
               [open](const Words& values) { open(std::clamp(wordNumber(values, 1), FIRST_DUNGEON, LAST_DUNGEON)); });
}

void loadTown() {
    loadDungeonMgr();
    loadStarBox();
    loadTownMenus();
    bindOpener("gui01_init", [](const Words&) { gui01_init(); });
    bindOpener("showMirrorInfo", [](const Words&) { showMirrorInfo(); });
    bindOpener("showHeroSources", [](const Words&) { showHeroSources(); });
    bindOpener("ShowRookieFinishedTip",
               [](const Words& values) { ShowRookieFinishedTip(int(wordNumber(values, 1, 2))); });
    bindDungeonOpener("quickMoveToDungeon", [](int64_t dungeon) { gui01_init([=] { quickMoveToDungeon(dungeon); }); });
    bindDungeonOpener("gui04_1Init", gui04_1Init);
    bindDungeonOpener("openHeroDispatch", [](int64_t dungeon) { openHeroDispatch(dungeon, 1); });
    bindDungeonOpener("previewOpeningReward", previewOpeningReward);
    bindDungeonOpener("showUpgradeConditions", showUpgradeConditions);
    bindDungeonOpener("showSpeedLayer", showSpeedLayer);
    bindDungeonOpener("showDungeonBoss", showDungeonBoss);
}
