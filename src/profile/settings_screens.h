// The player's profile with the settings, and the small settings window of the main screen.
#pragma once

#include "engine/node.h"

void gui35Init();
void refreshInfoScreen();  // redraws the player's profile if it is open
NodePtr SettingLayer_init(const NodePtr& parent);

void loadSettingsScreens();
