// Decides whether new players go through the guide. Client and server use the same switch.
#pragma once

#include "quests/guide/guide_steps.h"

// Set by tests and by tours (scripted runs through the game), unless they test the guide. Players then start after the
// guide: all features are open, but no rewards were paid.
inline bool newPlayersSkipGuide = false;

inline GuideStep stepAfterNaming() { return newPlayersSkipGuide ? STEP_GUIDE_OVER : STEP_FIRST_STUNT; }
