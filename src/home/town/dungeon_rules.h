// Rules of the home dungeons that client and server share: opening, slots, a kill's end and its gold.
#pragma once

#include "heroes/card_record.h"
#include "home/town/dungeon_record.h"
#include "profile/basic_record.h"
#include "quests/older/lesson_marks.h"
#include "runtime/repository.h"
#include "runtime/reward_table.h"
#include "shop/recharge_table.h"

enum DungeonStatus { DUNGEON_LOCKED, DUNGEON_OPENING, DUNGEON_OPEN, DUNGEON_UPGRADING };
constexpr int64_t FIRST_DUNGEON = 1001, LAST_DUNGEON = 1006;
constexpr int64_t ClickNumLimit = 7200;  // seconds that a day's taps take off the kills

constexpr int64_t TOP_DUNGEON_LEVEL = 6, KILLS_FOR_KEYS = 6;

// What the opening of the dungeon in that row gives; the first gives nothing.
inline std::vector<Reward> openingReward(int64_t row) {
    static constexpr RewardTable DungeonOpenReward{"DungeonOpenReward"};
    for (const RewardTier& tier : DungeonOpenReward)
        if (tier.needs() == row) return tier.rewards;
    return {};
}

using Dungeons = std::map<int64_t, DungeonRecord>;
using HeroLookup = std::function<const CardRecord*(int64_t uuid)>;

inline Row<DungeonRow> dataOf(const DungeonRecord& dungeon) { return Repository.Dungeon[dungeon.DungeonID]; }
inline Row<MirrorRow> mirrorOf(const DungeonRecord& dungeon) { return Repository.Mirror[dataOf(dungeon)->MirrorID]; }
inline int64_t dungeonLevel(const DungeonRecord& dungeon) { return dungeon.DungeonID / 10000; }
// Its place among the six flags of a timed event.
inline size_t flagOf(const DungeonRecord& dungeon) { return size_t(dungeon.DungeonIndex - FIRST_DUNGEON); }

// ---- Opening and upgrading

inline bool isCountingDown(const DungeonRecord& dungeon, int64_t now) {
    return dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.OpenTime > now;
}
inline bool isDungeonOpen(const DungeonRecord& dungeon, int64_t now) {
    return dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.OpenTime <= now;
}
inline int64_t finishNowPrice(const DungeonRecord& dungeon) {
    return dungeon.DungeonStatus == DUNGEON_OPENING ? dataOf(dungeon)->OpenDiamond : dataOf(dungeon)->UpgradeDiamond;
}

// What a dungeon asks for besides its price, once the one above it is unlocked.
struct DungeonGate {
    int64_t frontier, heroes;
    const char* stage;  // that has to be won for this frontier
};
inline const DungeonGate& gateOf(const DungeonRecord& dungeon) {
    static constexpr DungeonGate GATES[] = {{0, 0, ""}, {1019, 0, "3-3"}, {1031, 0, "3-15"},
                                            {0, 6, ""}, {0, 8, ""},       {0, 12, ""}};
    return GATES[flagOf(dungeon)];
}

// No dungeon runs ahead of the others by more than a level.
inline bool othersKeepUp(const DungeonRecord& dungeon, const Dungeons& all, int64_t now) {
    return std::ranges::all_of(all, [&](auto& entry) {
        const int64_t lead = dungeonLevel(entry.second) - dungeonLevel(dungeon);
        return lead > 0 || (lead == 0 && !isCountingDown(entry.second, now));
    });
}
// The highest enemy who has fallen.
constexpr int64_t topEnemyKilled(int64_t kills) { return kills == 0 ? 0 : kills <= 10 ? 1 : kills <= 100 ? 2 : 3; }
inline bool isClearedForUpgrade(const DungeonRecord& dungeon) {
    return topEnemyKilled(dungeon.EnemyKilled) == 3 && dungeon.BossID == 0 && dungeon.EnemyIndex == 0;
}

// ---- Heroes

inline int64_t heroCount(const DungeonRecord& dungeon) { return 4 - std::ranges::count(dungeon.CardID, 0); }
constexpr int64_t heroesNeeded(int64_t enemy) { return enemy == 3 ? 2 : 1; }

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
inline int64_t dungeonDamage(const DungeonRecord& dungeon, const HeroLookup& hero) {
    const int chart = Repository.Dungeon[dungeon.DungeonID]->Chart;
    int64_t sum = 0;
    for (int64_t uuid : dungeon.CardID)
        if (const CardRecord* one = uuid ? hero(uuid) : nullptr)
            sum += chart >= 1 && chart <= 6 ? one->ChartValue[size_t(chart - 1)]
                                            : *std::ranges::max_element(one->ChartValue);
    return sum;
}

inline int64_t killSeconds(double hp, int64_t damage) {
    return int64_t(std::ceil(hp / double(std::max<int64_t>(damage, 1))));
}

// The first of its kind in a lesson lasts long enough to be tapped at, or to be struck by the dragon.
inline int64_t lessonKillSeconds(int64_t lessonMark, const DungeonRecord& dungeon) {
    if (dungeon.DungeonIndex == LESSON_CAVE && lessonMark < MARK_FIRST_KILL_BEGUN) return 40;
    return dungeon.DungeonIndex == LESSON_DEEP_CAVE && lessonMark < MARK_DEEP_KILL_BEGUN ? 600 : 0;
}

// A running kill goes on with what is left of the enemy.
inline void changeHeroes(DungeonRecord& dungeon, int64_t hero, int64_t slot, int64_t instead, const HeroLookup& heroes,
                         int64_t now) {
    const int64_t before = std::max<int64_t>(dungeonDamage(dungeon, heroes), 1);
    placeHero(dungeon, hero, slot, instead);
    if (dungeon.EnemyIndex != 0 && now < dungeon.EnemyEndTime)
        dungeon.EnemyEndTime =
            now + killSeconds(double((dungeon.EnemyEndTime - now) * before), dungeonDamage(dungeon, heroes));
}

// ---- Kills

// Destiny values are far smaller than a fighter's attack, so an enemy stands here with a part of his hit points. While
// the third dungeon is locked the enemies of the lesson have fixed ones.
inline double dungeonEnemyHP(const DungeonRecord& dungeon, int64_t enemy, bool thirdLocked, bool rookieTime) {
    if (enemy < 1 || enemy > 3) return 0;
    if (thirdLocked) return std::array{600, 5500, 22000}[size_t(enemy - 1)];
    const int card = Repository.Dungeon[dungeon.DungeonID]->EnemyID[size_t(enemy - 1)];
    return Repository.Stats[Repository.Card[card]->StatsID]->MaxHP / 15 * (rookieTime ? .5 : 1);
}

constexpr int64_t KILLS_FOR_ENEMY[] = {0, 10, 100};
constexpr int64_t unlockedEnemies(int64_t kills) {
    return kills < KILLS_FOR_ENEMY[1] ? 1 : kills < KILLS_FOR_ENEMY[2] ? 2 : 3;
}
inline int64_t attackPrice(const DungeonRecord& dungeon, int64_t enemy) {
    return enemy == 2 ? dataOf(dungeon)->Gold2 : enemy == 3 ? dataOf(dungeon)->Gold3 : 0;
}

// When the kill ends if taps and criticals take `cut` seconds off. A second of a speed-up counts for three.
inline int64_t endOfKill(const DungeonRecord& dungeon, int64_t cut = 0) {
    const int64_t end = dungeon.EnemyEndTime - cut, fast = dungeon.SpeedUpEndTime - dungeon.SpeedUpStartTime;
    if (fast <= 0 || end <= dungeon.SpeedUpStartTime) return end;
    return std::max(dungeon.SpeedUpStartTime + (end - dungeon.SpeedUpStartTime + 2) / 3, end - 2 * fast);
}
inline int64_t lengthOfKill(const DungeonRecord& dungeon) {
    return std::max<int64_t>(dungeon.OriginalEndTime - dungeon.EnemyStartTime, 1);
}

// How the seconds of taps travel with a kill's requests.
constexpr int64_t encodeCut(int64_t seconds) { return (seconds + 1) * 2; }
constexpr int64_t decodeCut(int64_t sent) { return sent / 2 - 1; }

// Percent more gold: for each hero whose best element is the dungeon's, and for the month cards.
inline int64_t elementBonus(const DungeonRecord& dungeon, const HeroLookup& heroes) {
    return 5 * std::ranges::count_if(dungeon.CardID, [&](int64_t uuid) {
               const CardRecord* hero = uuid ? heroes(uuid) : nullptr;
               return hero && std::ranges::max_element(hero->ChartValue) - hero->ChartValue.begin() + 1 ==
                                  dataOf(dungeon)->Chart;
           });
}
inline int64_t monthCardBonus(const BasicRecord& player, int64_t now) {
    return (monthCardDaysLeft(player.Card1Count, player.Card1Time, now) > 0 ? 5 : 0) +
           (monthCardDaysLeft(player.Card2Count, player.Card2Time, now) > 0 ? 10 : 0);
}
// All that a kill pays. What taps have brought is a part of it. The lessons' sums are a hundred times the later ones.
// A pupil gets them for as many kills of the first enemy as the keys ask for, and once for each other: `fallen` has
// the bits of those who fell.
inline int64_t killGold(const DungeonRecord& dungeon, int64_t enemy, const BasicRecord& player, bool thirdLocked,
                        int64_t fallen, int64_t bonus) {
    if (enemy < 1 || enemy > 3) return 0;
    const size_t n = size_t(enemy - 1);
    const bool isRich = thirdLocked && takesLessons(player) &&
                        (enemy == 1 ? dungeon.EnemyKilled < KILLS_FOR_KEYS : !(fallen >> enemy & 1));
    return (isRich ? std::array{2000, 10000, 30000}[n] : dataOf(dungeon)->GoldReward[n]) * (100 + bonus) / 100;
}
// Diamonds that end it at once.
inline int64_t instantKillPrice(const DungeonRecord& dungeon, int64_t gold, int64_t now) {
    return std::max<int64_t>(gold * (endOfKill(dungeon) - now) / lengthOfKill(dungeon) / 500, 10);
}
// The dragon's strike, once a day in each dungeon, is free while the older lessons teach it.
inline int64_t dragonStrikePrice(int64_t dungeon, const BasicRecord& player) {
    if (player.RookieStep <= 0 && player.RookieStepNew < MARK_DRAGON_STRUCK) return 0;
    return dungeon <= 1003 ? 50 : 100;
}

// ---- Speed-ups

constexpr std::array<int64_t, 3> SPEED_UP_SECONDS{1800, 3600, 7200};
constexpr int64_t speedUpMinutes(int vipLevel) {  // a day
    return std::array{
        0, 60, 120, 240, 360, 720, 1080, 1440, 1800, 2160, 2520, 2880, 3600, 4320}[size_t(std::clamp(vipLevel, 0, 13))];
}
