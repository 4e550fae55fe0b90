// Openers for shared windows, with sample values: `open showEnterTip` in a tour. Only tours and tests register them.
#pragma once

void bindWindowOpeners();
