// How far the guide has led the player since the login.
#pragma once

#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "runtime/declared.h"

inline bool NoRookie = false;  // a developer's switch: no guide at all

struct GuideTable {
    int64_t currStep = 0;         // the step that runs; 0 lets the stored one start again
    bool returnWasShown = false;  // the step of the return to the city has run
    bool teamIsTooWeak = false;   // the guide waits for stronger heroes: a guard boss or a stage has won
};
inline Declared<GuideTable> guideTable;

struct GuideTip {
    bool hasReceived = false;  // the player has accepted the guide task that waits for him
};
inline Declared<GuideTip> GuideTipTable;

// The run has come to a halt, and the guide insists on the first return to the city.
bool cityReturnIsDue();

// Whether a feature is open that a step of the guide brings: with its task accepted, and ever after.
inline bool opensWithStep(int64_t step) {
    const int64_t now = GetBasicInfo().unit.RookieStep;
    return now > step || (now == step && GuideTipTable->hasReceived);
}
