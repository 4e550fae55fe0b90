// How far the guide has led the player in this session.
#pragma once

#include "runtime/declared.h"

struct GuideTable {
    int64_t chooseCard = 0;  // the hero that the guide points at in lists; 0 for none
    int64_t currStep = 0;    // the step that runs; 0 lets the stored one start again
};
inline Declared<GuideTable> guideTable;

struct GuideTip {
    bool hasReceived = false;  // the player has accepted the guide task that waits for him
};
inline Declared<GuideTip> GuideTipTable;
