// The parts of the theme in one window, with two figures who go through all that they can do: for artists and tours.
#pragma once

void openThemeWindow();
