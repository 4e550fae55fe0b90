// Chance for what only the eye sees: proposed names, default portraits. Fights and the server roll with generators of
// their own.
#pragma once

#include <random>

inline std::mt19937 clientChance;  // the game seeds it when it begins

inline int64_t anyOf(int64_t from, int64_t to) { return std::uniform_int_distribution(from, to)(clientChance); }
