// The dialog behind the portrait of the main screen: the player, his country and his limits.
#pragma once

// `closed` runs when he has dismissed it.
void showCountryInfo(int64_t country, bool afterReturn = false, std::function<void()> closed = {});

void loadPlayerInfo();
