// Opens shared windows and parts by name, with sample values where none are given: `open showEnterTip` in a tour.
// Only tours and tests bind these.
#pragma once

void bindWindowOpeners();
