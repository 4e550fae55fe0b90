// The result of a fight on the older host, and the way back to its mode.
#pragma once

#include "host/value.h"
#include "modes/mission_types.h"

// What the result shows besides victory or defeat; a mode leaves out what it doesn't have.
struct FightOutcome {
    int64_t mission = 0;         // of the campaign
    Value rewards;               // a list of [kind, id, count]
    int stars = 0;               // 1 to 3
    std::set<int64_t> levelled;  // heroes who have gained a level
    Value extData;               // the upload's whole answer, or the record of a replay
    bool passed = false;         // this victory has completed a chapter
    Value rankInfo;              // for the advice after a defeat
};

void pveCheckView(bool finished, MissionType mode, FightOutcome outcome = {});

// Ends the fight, leads home and opens the screen of its mode there; `then` comes last.
void returnToMode(bool finished, MissionType mode, const FightOutcome& outcome, std::function<void()> then = {});

void loadOlderResult();
