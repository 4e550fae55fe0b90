// The player's role level has risen.
#pragma once

// `hero`, if given, steps forward when the window has closed.
void showPlayerLvUp(int64_t hero = 0);
