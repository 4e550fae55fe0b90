// Loads the handlers of the windows that every screen uses.
#pragma once

void loadWindows();
// Opens them by name, with sample values where none are given: `open showEnterTip` in a tour.
void bindWindowOpeners();
