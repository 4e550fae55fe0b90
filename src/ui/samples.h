// Opens the shared windows by name, with sample values where none are given: `open showEnterTip` in a tour.
#pragma once

void bindWindowOpeners();
