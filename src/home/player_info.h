// The dialog behind the portrait of the main screen: the player, his country and his limits.
#pragma once

// Dismissing it after a return offers the day's ranking; after the guided return, `closed` runs instead.
void showCountryInfo(int64_t country, bool afterReturn = false, std::function<void()> closed = {});

void loadPlayerInfo();
