// The result of a fight on the older host.
#pragma once

#include "host/value.h"
#include "modes/mission_types.h"

// What the result shows besides victory or defeat; a mode leaves out what it doesn't have.
struct FightOutcome {
    int64_t mission = 0;
    Value rewards;  // a list of [kind, id, count]
    int stars = 0;
    std::array<bool, 6> levelled{};  // by place in the line-up: that hero has gained a level
    Value extData;                   // the upload's whole answer, or the record of a replay
    bool passed = false;             // for the way back to the campaign
    Value rankInfo;                  // for the advice after a defeat
};

void pveCheckView(bool finished, MissionType mode, FightOutcome outcome = {});
