// Whether a player who has named himself is led through the guide. Client and server both ask.
#pragma once

#include "quests/guide/guide_steps.h"

// Tours and tests begin behind it, with all that it opens and none of its rewards, unless they ask for it.
inline bool newPlayersSkipGuide = false;

inline GuideStep stepAfterNaming() { return newPlayersSkipGuide ? STEP_GUIDE_OVER : STEP_FIRST_STUNT; }
