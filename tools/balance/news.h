// What a player can have for the first time, so that no day passes without something new.
#pragma once

#include "tools/balance/player.h"

// In words: heroes, colours of equipment, idle tasks, cities, guard bosses, levels of the trials, grades of the dragon
// soul, steps of achievements.
std::vector<std::string> possessions(const Player& player);
