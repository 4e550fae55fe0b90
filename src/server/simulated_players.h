// Simulated players, whom the server makes up. Who they are follows from the world's seed. How far they have come
// follows from the world's age.
#pragma once

struct PlayerProfile;

constexpr int SIMULATED_PLAYERS = 500;
constexpr int64_t FIRST_SIMULATED_ID = 80000000;

// Returns the names of all simulated players, the weakest player first. All names are different.
std::vector<std::string> simulatedNames(uint64_t seed);
// Returns a simulated player's profile without the name. `day` is a day of the world, counted from 0, and `dayBegan`
// its first moment.
PlayerProfile simulatedPlayer(uint64_t seed, int place, int64_t day, int64_t dayBegan);
// Returns the furthest match-3 level that a simulated player has reached on a day of the world. They advance ever more
// slowly and don't overtake each other.
int64_t puzzleLevelOn(int64_t day, int place);
