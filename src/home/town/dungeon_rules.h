// Rules of the home dungeons that client and server share: slots, damage, hit points, the end of a kill.
#pragma once

#include "heroes/card_record.h"
#include "home/town/dungeon_record.h"
#include "runtime/repository.h"

enum DungeonStatus { DUNGEON_LOCKED, DUNGEON_OPENING, DUNGEON_OPEN, DUNGEON_UPGRADING };
constexpr int64_t FIRST_DUNGEON = 1001, LAST_DUNGEON = 1006;
constexpr int64_t ClickNumLimit = 7200;  // seconds that a day's taps take off the kills

// Moves heroes up into the gap before them.
inline void fixCardPos(DungeonRecord& dungeon) {
    std::ranges::stable_partition(dungeon.CardID, [](int64_t hero) { return hero != 0; });
}

// Adds a hero, puts `instead` in his place, or, without a hero, empties a slot from 1 to 4.
inline void placeHero(DungeonRecord& dungeon, int64_t hero, int64_t slot, int64_t instead) {
    auto& slots = dungeon.CardID;
    if (hero == 0 && slot >= 1 && slot <= 4) slots[size_t(slot - 1)] = 0;
    fixCardPos(dungeon);
    if (hero == 0) return;
    auto place = std::ranges::find_if(slots, [&](int64_t held) { return held == hero || held == 0; });
    if (place == slots.end()) return;
    if (*place == 0) *place = hero;
    else if (instead) *place = instead;
}

// What a hero does a second in a dungeon: his destiny value of its element.
inline int64_t dungeonDamage(const DungeonRecord& dungeon, const std::function<const CardRecord*(int64_t uuid)>& hero) {
    const int chart = Repository.Dungeon[dungeon.DungeonID]->Chart;
    int64_t sum = 0;
    for (int64_t uuid : dungeon.CardID)
        if (const CardRecord* one = uuid ? hero(uuid) : nullptr)
            sum += chart >= 1 && chart <= 6 ? one->ChartValue[size_t(chart - 1)]
                                            : *std::ranges::max_element(one->ChartValue);
    return sum;
}

// While the third dungeon is locked the enemies of the lesson have fixed hit points.
inline double dungeonEnemyHP(const DungeonRecord& dungeon, int64_t enemy, bool thirdLocked, bool rookieTime) {
    if (enemy < 1 || enemy > 3) return 0;
    if (thirdLocked) return std::array{600, 5500, 22000}[size_t(enemy - 1)];
    const int card = Repository.Dungeon[dungeon.DungeonID]->EnemyID[size_t(enemy - 1)];
    return Repository.Stats[Repository.Card[card]->StatsID]->MaxHP * (rookieTime ? .5 : 1);
}

// A change of heroes goes on with what is left of the enemy.
inline int64_t endOfKill(double hp, int64_t start, int64_t now, int64_t damageBefore, int64_t damageNow) {
    return now + int64_t(std::ceil((hp - double(now - start) * double(damageBefore)) /
                                   double(std::max<int64_t>(damageNow, 1))));
}

constexpr int64_t unlockedEnemies(int64_t kills) { return kills < 10 ? 1 : kills < 100 ? 2 : 3; }
