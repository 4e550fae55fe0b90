// The way out of a fight that has a screen of its own.
#pragma once

#include "modes/mission_types.h"

// Ends the fight and leads to where the player came from: the town, or else the main screen, whose stage run and idle
// tasks go on and whose hub opens on the tab of `challenge`. `then` runs once that stands, to open the mode's screen.
void goHome(MissionType challenge = MissionType_None, std::function<void()> then = {});

// After a login: the main screen, or the town if the game was started for it or the player still takes its lessons.
void showFirstScene();
