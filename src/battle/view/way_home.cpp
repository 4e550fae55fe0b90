#include "battle/view/way_home.h"

#include "battle/view/battle_loading.h"
#include "home/main_scene.h"
#include "home/town/town.h"
#include "home/town/town_screen.h"
#include "quests/older/local_progress.h"

void goHome(MissionType challenge, std::function<void()> then) {
    GameScene_end();
    if (gui01_Table->isHome) return gui01_init(std::move(then));
    gotoMainScene(challenge, std::move(then));
}

void showFirstScene() {
    if (startsInTown || CheckIsNewRookie()) gui01_init();
    else gotoMainScene();
}
