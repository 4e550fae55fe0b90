// The script of each of the guide's steps.
#pragma once

#include "quests/guide/guide_script.h"

guide::Script rookieScript(int64_t step);  // returns an empty script if there is no such step

// Shows a beginner who has lost a stage twice how heroes become stronger.
void leadToLevels();
// Let the guide's finger point at the banner, or at a button. The player may touch other things meanwhile.
void pointToBanner();
void pointTo(const std::string& handler);

// `step1021` and `step10211` help players who have left the guide's lesson about the return to the city. They do
// nothing unless that lesson has run since the login.
void step1021();   // points at the map's button after the player has declined to return to the city
void step10211();  // leads the player back to the map after they have left it
