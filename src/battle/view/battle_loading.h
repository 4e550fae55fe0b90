// Builds a fight while the loading screen is shown, one part per frame, and removes it when the player leaves.
#pragma once

#include "battle/rules/world.h"

// Returns the function that builds a fight step by step, for `loadingScene_init`. `build` creates the fight, which
// becomes the current one, and its view. `start` is called at the end, when both sides are ready.
std::function<double()> GameScene_init(std::function<std::shared_ptr<GameScene>()> build, std::function<void()> start);

// Ends the running fight when the player leaves its screen. Does nothing if there is none.
void GameScene_end();

// Starts the main screen's fights again at stage 1, after a return to the city.
void GameScene_revive();
