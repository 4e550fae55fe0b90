// The script of each of the guide's steps.
#pragma once

#include "quests/guide/guide_script.h"

guide::Script rookieScript(int64_t step);  // empty where there is no such step

// Shows a beginner whom a stage has beaten twice how his heroes grow stronger.
void leadToLevels();
// Keeps nothing else from the player.
void pointToBanner();
void pointTo(const std::string& handler);

// While the return to the city is taught, and only once its step has run since the login, the finger leads back:
void step1021();   // to the map's button, when the dialog was declined
void step10211();  // to the map, when the player has left it
