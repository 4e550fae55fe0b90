// Copies of a hero that another hero's advancement uses up, for the question before it and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/town/dungeon_record.h"
#include "profile/army_record.h"

using Armies = std::map<int64_t, ArmyRecord>;

// True if the player has put this hero into a line-up, such as that of the challenge tower.
inline bool isLinedUp(const Armies& armies, int64_t hero) {
    return std::ranges::any_of(armies, [hero](auto& army) {
        return army.second.ChangedFlag != 0 && std::ranges::count(army.second.CardID, hero) > 0;
    });
}

// True if the hero works in one of the town's dungeons.
inline bool worksInDungeon(const std::map<int64_t, DungeonRecord>& dungeons, int64_t hero) {
    return std::ranges::any_of(dungeons,
                               [hero](auto& dungeon) { return std::ranges::count(dungeon.second.CardID, hero) > 0; });
}

// The copies of hero `copy` that may be given up to advance hero `advancing`, the least raised ones first. Of copies
// that are equal, those in a dungeon or a line-up come last. Heroes who march or are in paid training are spared.
inline std::vector<const CardRecord*> spareCopies(const std::map<int64_t, CardRecord>& heroes, const Armies& armies,
                                                  const std::map<int64_t, DungeonRecord>& dungeons, int64_t advancing,
                                                  int64_t copy) {
    std::vector<const CardRecord*> copies;
    for (auto& [uuid, hero] : heroes)
        if (uuid != advancing && CheckIsCard(hero.DataID) && !hero.marches() && hero.Practicing == 0 &&
            heroNumber(hero.DataID) == heroNumber(copy))
            copies.push_back(&hero);
    std::ranges::stable_sort(copies, {}, [&](auto* hero) {
        const int64_t skills = std::reduce(hero->SkillLv.begin(), hero->SkillLv.end());
        return std::tuple(hero->Level, getCardStar(hero->DataID), hero->Advanced, hero->Quality, hero->Soul, skills,
                          isLinedUp(armies, hero->UUID), worksInDungeon(dungeons, hero->UUID));
    });
    return copies;
}
