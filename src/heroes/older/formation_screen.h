// The town's screen for choosing a line-up before a fight.
#pragma once

#include "heroes/card_mgr.h"
#include "modes/mission_types.h"

struct FormationRequest {
    MissionType mode = MissionType_Normal;
    int64_t army = ArmyTypeArr(mode);
    int country = 0;                                 // if set, only heroes of this country are allowed
    std::function<bool(const CardRow& hero)> suits;  // heroes for whom it returns true are marked as suitable
    std::function<void()> start;                     // requests the fight; if empty, the line-up is only saved
    std::function<void()> leave;  // called after a tap on the back button, but not after the return key
};
void gui23Init(FormationRequest request);

void loadFormationScreen();
