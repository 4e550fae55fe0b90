// Registers the match-3 mode's level map and its popups at startup, so that tours and tests can open them by name.
#include "engine/director.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/rules/level.h"
#include "runtime/openers.h"

namespace puzzle {

void loadMap() {
    loadMapScreen();
    bindOpener("popUpGateWayView", [](const Words& values) { popUpGateWayView(wordNumber(values, 1, MIN_MAPID)); });
    bindOpener("showTimeChannelTipView", [](const Words& values) {
        showTimeChannelTipView(wordNumber(values, 1) == GATE_WAYS ? GATE_WAYS : GATE_COUNTDOWN);
    });
    bindOpener("collectMoreKeysView",
               [](const Words& values) { collectMoreKeysView(true, wordNumber(values, 1, 1010)); });
    bindOpener("buyJumpNumLayerInit", [](const Words&) { askToJump(); });
    bindOpener("Login15_01", [](const Words&) { Login15_01(); });
    bindOpener("gui02Init", [](const Words&) { gui02Init(); });
    bindOpener("gui31_init", [](const Words&) { openActivity(ENERGY_LEVEL); });
    bindOpener("gui32_init", [](const Words&) { openActivity(ROAD_LEVEL); });
    bindOpener("showFeaturePopup", [](const Words& values) { showFeaturePopup(wordNumber(values, 1, 1007)); });
    for (auto [name, guide] : {std::pair{"showRescueGuider", &showRescueGuider},
                               {"showPlay3To4Guider", &showPlay3To4Guider},
                               {"showPlay40Guider", &showPlay40Guider},
                               {"showPlay80Guider", &showPlay80Guider}})
        bindOpener(name, [guide = guide](const Words&) { gui27Init(), director().after(.1, guide); });
    // Ends the level that has begun, without playing it. The argument is the score; 0 is a loss.
    bindOpener("showLevelResult", [](const Words& values) {
        LevelRun& run = *PGameData;
        if (!MapCondition(run.wayPoint)) run.wayPoint = MIN_MAPID;
        run.PVEScore = wordNumber(values, 1);
        run.honor = MapCondition(run.wayPoint)->honor(run.PVEScore);
        uploadPuzzleLevel([] { showLevelResult(PGameData->honor > 0); });
    });
}

}  // namespace puzzle
