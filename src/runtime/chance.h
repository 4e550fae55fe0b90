// Chance for what only the eye sees: proposed names, default portraits. Fights and the server roll with generators of their own.
#pragma once

#include <random>

inline int64_t anyOf(int64_t from, int64_t to) {
    static std::mt19937_64 random{std::random_device()()};
    return std::uniform_int_distribution(from, to)(random);
}
