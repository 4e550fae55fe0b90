// The faster endless fight, for an advertisement.
#pragma once

// Sets the fight's pace and the button that shows how long it lasts; the main screen calls it each frame.
void SMGui01_refreshSpeedUp();

void loadSpeedUp();
