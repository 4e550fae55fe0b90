// The effects of the player's own level, the role level. It rises when the player returns to the city to start again at
// stage 1. For players who began in the town, it also rises with experience. For all others, experience only fills the
// bar.
#pragma once

constexpr int ROLE_LEVEL_MAX = 100;

struct RoleLevelRow {
    int64_t experience;  // the experience that a player needs to rise to this level from the one below
    int64_t stamina;     // stamina regenerates up to this amount
    int64_t grant;       // stamina that the player gets on reaching the level
};

// Returns the values of a level. Levels outside 1 to 100 use the nearest one.
constexpr RoleLevelRow RoleLvUpExpend(int64_t level) {
    const int64_t above = std::clamp<int64_t>(level, 1, ROLE_LEVEL_MAX) - 1;
    return {above * (60 + above * 6), 60 + above * 60 / (ROLE_LEVEL_MAX - 1), 10 + above * 40 / (ROLE_LEVEL_MAX - 1)};
}

// The army strength that is recommended for a level; 999999 for a level that doesn't exist.
int64_t SuggestSword(int64_t level);

// Fills the table `Exp` with experience and army strength by level. That table has no file.
void loadLevels();
