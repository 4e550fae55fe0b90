// A list of the features that open with the role level. No screen leads to it.
#pragma once

// Opens the list at a row, counted from 1; without one, at the last feature that the player has reached.
void gui37Init(int firstRow = 0);
