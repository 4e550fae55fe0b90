// Copies of a hero that another hero's advancement uses up, for the question before it and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"

// The copies of hero `copy` that may be given up to advance hero `advancing`, the least raised ones first. Heroes who
// march or are in paid training are spared.
inline std::vector<const CardRecord*> spareCopies(const std::map<int64_t, CardRecord>& heroes, int64_t advancing,
                                                  int64_t copy) {
    std::vector<const CardRecord*> copies;
    for (auto& [uuid, hero] : heroes)
        if (uuid != advancing && CheckIsCard(hero.DataID) && !hero.marches() && hero.Practicing == 0 &&
            heroNumber(hero.DataID) == heroNumber(copy))
            copies.push_back(&hero);
    std::ranges::stable_sort(copies, {}, [](auto* hero) {
        const int64_t skills = std::reduce(hero->SkillLv.begin(), hero->SkillLv.end());
        return std::tuple(hero->Level, getCardStar(hero->DataID), hero->Advanced, hero->Quality, hero->Soul, skills);
    });
    return copies;
}
