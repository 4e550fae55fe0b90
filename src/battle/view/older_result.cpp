#include "battle/view/older_result.h"

#include "home/main_scene.h"
#include "ui/features.h"

void pveCheckView(bool, MissionType, FightOutcome) {
    gotoMainScene();
    showNotOpenYet();
}
