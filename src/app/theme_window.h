// A window with all parts of the theme, and with two figures that play all their animations. Used by artists and tours.
#pragma once

void openThemeWindow();
