// The result of a fight in the town's modes, and the way back to the mode's screen.
#pragma once

#include "host/value.h"
#include "modes/mission_types.h"

// The data that the result shows. Each mode only sets what it has.
struct FightOutcome {
    int64_t mission = 0;          // the campaign's mission
    Value rewards;                // the rewards as a list of [kind, id, count]
    int stars = 0;                // number of stars, 1 to 3
    std::set<int64_t> levelled;   // heroes who have reached a new level
    std::set<int64_t> unchanged;  // heroes who have gained no experience, because they can't rise above the player
    Value extData;                // the server's whole answer, or the record of a replay
    bool passed = false;          // true if this victory has completed a chapter
    Value rankInfo;               // data about the strongest player, for the advice after a defeat
};

void pveCheckView(bool finished, MissionType mode, FightOutcome outcome = {});

// Ends the fight, leads back to the town or the main screen, and opens the mode's screen there. `then` is called at the
// end.
void returnToMode(MissionType mode, const FightOutcome& outcome, std::function<void()> then = {});

void loadOlderResult();
