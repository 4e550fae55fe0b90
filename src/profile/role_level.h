// What a role level brings. It comes from returns to the city, and for who has begun in the town from experience, too.
// Anybody else's experience only fills its bar.
#pragma once

constexpr int ROLE_LEVEL_MAX = 100;

struct RoleLevelRow {
    int64_t experience;  // from the level below
    int64_t stamina;     // the most that regenerates
    int64_t grant;       // stamina given on reaching the level
};

// Levels outside 1 to 100 read as the nearest one.
constexpr RoleLevelRow RoleLvUpExpend(int64_t level) {
    const int64_t above = std::clamp<int64_t>(level, 1, ROLE_LEVEL_MAX) - 1;
    return {above * (60 + above * 6), 60 + above * 60 / (ROLE_LEVEL_MAX - 1), 10 + above * 40 / (ROLE_LEVEL_MAX - 1)};
}

// The fight strength that a level suggests; 999999 for a level that doesn't exist.
int64_t SuggestSword(int64_t level);

// Fills the table `Exp`, which has no file of its own: experience and fight strength by level.
void loadLevels();
