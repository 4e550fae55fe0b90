// The older list of the features that open with a role level. No screen leads to it.
#pragma once

// Scrolled to that row, from 1; without one to the last feature that the player has reached.
void gui37Init(int firstRow = 0);
