// Registers the screens of the conquest map and the campaign at startup, and the handlers for the server's answers
// about stages and guard bosses.
#include "modes/campaign/chapter_map.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/city_return_dialog.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/older/sweep_result.h"
#include "modes/campaign/stage_detail.h"
#include "runtime/openers.h"

void loadCampaign() {
    loadMapMgr();
    loadCityMapMgr();
    loadConquestMap();
    loadGuardBossDialog();
    loadCityReturnDialog();
    bindOpener("gui21Init", [](const Words& values) { gui21Init(wordNumber(values, 1), {}, wordNumber(values, 2)); });
    bindOpener("gotofirstfight", [](const Words&) { gotofirstfight(); });
    bindOpener("gui22Init", [](const Words& values) {
        const int64_t mission = wordNumber(values, 1, 100101);
        gui22Init(mission, MissionType(mission / 100000));
    });
    bindOpener("gui22_01Init",
               [](const Words&) { gui22_01Init(100106, Value::parse(R"([[[520001, 2], ["gold", 5]], []])")); });
}
