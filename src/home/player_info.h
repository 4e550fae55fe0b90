// The dialog that opens with a tap on the player's portrait. It shows the player's name, country, level and bonuses.
#pragma once

// Opens the dialog; `country` is the player's country. `afterReturn` is true if the player has just returned to the
// city, to start again at stage 1. Closing the dialog then offers the daily ranking. During the guide, `closed` is
// called instead.
void showCountryInfo(int64_t country, bool afterReturn = false, std::function<void()> closed = {});

void loadPlayerInfo();
