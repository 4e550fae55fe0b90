#include "home/main_scene.h"

#include "battle/battle_view.h"
#include "battle/stage_run.h"
#include "engine/director.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {

constexpr Rect FIELD{0, 283, 320, 205};  // the part of the battlefield that shows
constexpr int GUIDE_OVER = 1047;

// The endless fight. It runs as long as its node stands in the running scene.
void startFight(Layout& screen) {
    gWorldData = std::make_shared<GameScene>(CombatTypeMap);
    auto run = std::make_shared<StageRun>(gWorldData);
    gStageRun = run;
    gWorldData->createCombatCards(true);
    auto view = screen.child("battle")->add(make<BattleView>(gWorldData, FIELD));
    view->onExit.push_back([run] {});  // the view keeps the run alive
}

}  // namespace

void gotoMainScene(int64_t, std::function<void()> ready) {
    GameScene_end();
    switchScene("combatScene", [ready](Node& scene) {
        auto screen = std::dynamic_pointer_cast<Layout>(scene.children().front());
        SMGui01_Table->gameLayer = screen;
        startFight(*screen);
        refreshAllRedPoints();
        // Records go on changing while the screen stands: the first name's answer comes after it has opened.
        screen->every(0.5, refreshMainSceneTopBar);
        refreshMainSceneTopBar();
        refreshMainSceneFunc();
        openMainTab(GetBasicInfo().unit.RookieStep < GUIDE_OVER ? TAB_MARCH : TAB_HANGUP);
        if (ready) ready();
    });
}
