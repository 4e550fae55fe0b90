// The first screen, which stays while the game loads.
#pragma once

#include "engine/layout.h"

struct LauncherState {
    Ref<Layout> gamelayer;  // empty once the login scene has replaced the screen
};
inline LauncherState loginTable;

void openLauncher();
// The line below the title.
void showLauncherText(const std::string& text);
