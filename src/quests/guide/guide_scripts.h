// The script of each of the guide's steps.
#pragma once

#include "quests/guide/guide_script.h"

guide::Script rookieScript(int64_t step);  // returns an empty script if there is no such step

// Shows a beginner who has lost a stage twice how heroes become stronger.
void leadToLevels();
// Point at the banner, or at a button. The player may touch other things meanwhile.
void pointToBanner();
void pointTo(const std::string& handler);

// While the guide teaches the return to the city, these lead the player back. They do nothing unless that step has run
// since the login.
void step1021();   // leads the player to the map's button, after they have declined the dialog
void step10211();  // leads the player back to the map, after they have left it
