// Commands with which tours (scripts that play the game) and tests open shared windows, filled with sample values. An
// example is `open showEnterTip`. Only tours and tests register them.
#pragma once

void bindWindowOpeners();
