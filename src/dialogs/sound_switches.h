// What the switches of all settings windows do.
#pragma once

void flipMusic();  // the piece of the last change of scenes goes on, or the main screen's before there was one
void flipEffects();
void flipEnergyNotice();  // whether the device tells that stamina is full
