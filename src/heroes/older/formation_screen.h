// The older screen on which a line-up is set before a fight.
#pragma once

#include "heroes/card_mgr.h"
#include "modes/mission_types.h"

struct FormationRequest {
    MissionType mode = MissionType_Normal;
    int64_t army = ArmyTypeArr(mode);
    int country = 0;                                 // only heroes of this one may go; 0 for all
    std::function<bool(const CardRow& hero)> suits;  // marks heroes who do well there
    std::function<void()> start;                     // asks for the fight; without it the line-up is only saved
    std::function<void()> leave;                     // after its own back button; the return key closes it alone
};
void gui23Init(FormationRequest request);

void loadFormationScreen();
