// Lists what a simulated player has, which shows whether a day has brought something new.
#pragma once

#include "tools/balance/player.h"

// A line for each of the player's heroes, colours of equipment, idle tasks, cities, guard bosses, levels of the trials,
// grades of the dragon soul and steps of achievements.
std::vector<std::string> possessions(const Player& player);
