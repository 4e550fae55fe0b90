// Leads back from fights that have a screen of their own.
#pragma once

#include "modes/mission_types.h"

// Ends the fight and leads back to the town or the main screen, wherever the player came from. On the main screen, the
// challenge hub opens on the tab of `challenge`. `then` is called when that screen is ready, to open the mode's screen.
void goHome(MissionType challenge = MissionType_None, std::function<void()> then = {});

// Called after a login. Opens the main screen. Opens the town instead if the game was started for it, or if the player
// takes the town's tutorial.
void showFirstScene();
