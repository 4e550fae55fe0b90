// Builds a fight behind the loading screen, a slice a frame, and takes it apart when its screen is left.
#pragma once

#include "battle/rules/world.h"

// The progress of a fight that is being built, for `loadingScene_init`. `build` makes the world, which becomes the
// current one, and what shows it; `start` comes last, when both sides stand.
std::function<double()> GameScene_init(std::function<std::shared_ptr<GameScene>()> build, std::function<void()> start);

// Ends the fight that is under way, for whoever leaves its screen. Without one nothing happens.
void GameScene_end();

// After a return to the city: the stage run begins at stage 1.
void GameScene_revive();
