// The names of the grades in the arena by score. Grade 1 is the best, 4 the lowest.
#pragma once

inline std::string arenaGradeName(int64_t grade) {
    constexpr const char* NAMES[] = {"甲级", "乙级", "丙级", "丁级"};
    return NAMES[std::clamp<int64_t>(grade, 1, 4) - 1];
}
