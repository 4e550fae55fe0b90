// The player's role level has risen.
#pragma once

#include <functional>

// When the window has closed, `hero` steps forward, if given, and `closed` is called.
void showPlayerLvUp(int64_t hero = 0, std::function<void()> closed = {});
void noteRoleLevel();  // the player has seen the present one: the next window counts from it
