// The window that is shown when the player's role level has risen.
#pragma once

#include <functional>

// Opens the window. After it has closed, the hero with the id `hero` is presented, if given, and `closed` is called.
void showPlayerLvUp(int64_t hero = 0, std::function<void()> closed = {});
void noteRoleLevel();  // notes that the player knows the current level; the next window counts from it
