// Copies of a hero that another hero's advancement uses up, for the question before it and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/town/dungeon_record.h"
#include "items/older/piece_rules.h"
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

// Counts the steps by which the player has raised a hero in the town: quality, soul, skills, new destiny values and
// equipment. The player loses all of that when the hero is used up.
inline int64_t stepsInTown(const CardRecord& hero, const std::map<int64_t, ItemRecord>& equipment) {
    int64_t steps = hero.Quality - 1 + hero.Soul;
    for (int64_t level : hero.SkillLv) steps += level - 1;
    steps += !std::ranges::equal(hero.ChartValue, Repository.Card[hero.DataID]->ChartValue);
    for (int64_t id : hero.ItemID)
        if (auto worn = equipment.find(id); worn != equipment.end()) {
            const ItemRecord& piece = worn->second;
            steps +=
                piece.Level - 1 + piece.Quality + piece.SuitLV + piece.DataID - firstOlderPiece(slotOfPiece(piece));
        }
    return steps;
}

// The copies of hero `copy` that may be given up to advance hero `advancing`, the least raised ones first. Among
// equally raised copies, those in a line-up or a dungeon come last. Heroes who march or are in paid training are
// spared.
inline std::vector<const CardRecord*> spareCopies(const std::map<int64_t, CardRecord>& heroes,
                                                  const std::map<int64_t, ItemRecord>& equipment,
                                                  const HeroPlaces& places, int64_t advancing, int64_t copy) {
    std::vector<const CardRecord*> copies;
    for (auto& [uuid, hero] : heroes)
        if (uuid != advancing && CheckIsCard(hero.DataID) && !hero.marches() && hero.Practicing == 0 &&
            heroNumber(hero.DataID) == heroNumber(copy))
            copies.push_back(&hero);
    std::ranges::stable_sort(copies, {}, [&](auto* hero) {
        return std::tuple(hero->Level, getCardStar(hero->DataID), hero->Advanced, stepsInTown(*hero, equipment),
                          places.hold(hero->UUID));
    });
    return copies;
}
