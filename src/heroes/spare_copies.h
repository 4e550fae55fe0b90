// Copies of a hero that another hero's advancement uses up, for the question before it and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/town/dungeon_record.h"
#include "profile/army_record.h"

// The places where a player may have put heroes: the line-ups of all modes, and the town's dungeons.
struct HeroPlaces {
    const std::map<int64_t, ArmyRecord>& armies;
    const std::map<int64_t, DungeonRecord>& dungeons;

    bool hold(int64_t hero) const {
        auto holds = [hero](auto& place) { return std::ranges::count(place.second.CardID, hero) > 0; };
        // A line-up that was never changed isn't in use: the main one fights in its place.
        return std::ranges::any_of(dungeons, holds) ||
               std::ranges::any_of(armies, [&](auto& army) { return army.second.ChangedFlag != 0 && holds(army); });
    }
};

// The copies of hero `copy` that may be given up to advance hero `advancing`, the least raised ones first. Among
// equally raised copies, those in a line-up or a dungeon come last. Heroes who march or are in paid training are
// spared.
inline std::vector<const CardRecord*> spareCopies(const std::map<int64_t, CardRecord>& heroes, const HeroPlaces& places,
                                                  int64_t advancing, int64_t copy) {
    std::vector<const CardRecord*> copies;
    for (auto& [uuid, hero] : heroes)
        if (uuid != advancing && CheckIsCard(hero.DataID) && !hero.marches() && hero.Practicing == 0 &&
            heroNumber(hero.DataID) == heroNumber(copy))
            copies.push_back(&hero);
    std::ranges::stable_sort(copies, {}, [&](auto* hero) {
        const int64_t skills = std::reduce(hero->SkillLv.begin(), hero->SkillLv.end());
        return std::tuple(hero->Level, getCardStar(hero->DataID), hero->Advanced, hero->Quality, hero->Soul, skills,
                          places.hold(hero->UUID));
    });
    return copies;
}
