// The functions behind the switches of all settings windows.
#pragma once

// Turns the music on or off; it continues with the last scene's music, or with that of the main screen.
void flipMusic();
void flipEffects();
void flipEnergyNotice();  // turns the notification about full stamina on or off
