// The players that the server makes up. Who they are follows from the world's seed, how far they have come from its
// age.
#pragma once

struct PlayerProfile;

constexpr int SIMULATED_PLAYERS = 500;
constexpr int64_t FIRST_SIMULATED_ID = 80000000;

// Their names by place, all different.
std::vector<std::string> simulatedNames(uint64_t seed);
// All of a profile but its name, on a day of the world, counted from 0. `dayBegan` is that day's first moment.
PlayerProfile simulatedPlayer(uint64_t seed, int place, int64_t day, int64_t dayBegan);
