// A window that shows every element of the game's visual style, and two figures that play all their animations. Used by
// artists and tours.
#pragma once

void openThemeWindow();
