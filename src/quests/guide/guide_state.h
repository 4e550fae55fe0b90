// The state of the guide since the login.
#pragma once

#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "runtime/declared.h"

inline bool NoRookie = false;  // switch for developers that turns the guide off

struct GuideTable {
    int64_t currStep = 0;         // the running step; 0 lets the stored step start again
    bool returnWasShown = false;  // true once the step of the return to the city has run
    // True while the guide waits for stronger heroes, because a guard boss or a stage has beaten the player.
    bool teamIsTooWeak = false;
};
inline Declared<GuideTable> guideTable;

struct GuideTip {
    bool hasReceived = false;  // true if the player has accepted the current guide task
};
inline Declared<GuideTip> GuideTipTable;

// True if the player's army can't advance any more and the guide insists on the first return to the city.
bool cityReturnIsDue();

// True if a feature is open that the guide introduces with `step`: as soon as the step's task is accepted, and from
// then on.
inline bool opensWithStep(int64_t step) {
    const int64_t now = GetBasicInfo().unit.RookieStep;
    return now > step || (now == step && GuideTipTable->hasReceived);
}
