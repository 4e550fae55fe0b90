// Random numbers for things that don't affect the game: proposed names, default portraits. Fights and the server have
// generators of their own.
#pragma once

#include <random>

inline std::mt19937 clientChance;  // seeded when the game starts

inline int64_t anyOf(int64_t from, int64_t to) { return std::uniform_int_distribution(from, to)(clientChance); }
