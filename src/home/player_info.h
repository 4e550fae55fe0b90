// The dialog that opens with a tap on the portrait: the player's name, country and limits.
#pragma once

// Opens the dialog; `country` is the player's country. After a return to the city, closing the dialog offers the daily
// ranking. During the guide, `closed` is called instead.
void showCountryInfo(int64_t country, bool afterReturn = false, std::function<void()> closed = {});

void loadPlayerInfo();
