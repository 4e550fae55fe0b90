// The rules of the town's dungeons, for client and server: opening, heroes, attacks and their gold.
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
constexpr int64_t ClickNumLimit = 7200;  // taps on enemies can shorten the day's fights by at most so many seconds

constexpr int64_t TOP_DUNGEON_LEVEL = 6, KILLS_FOR_KEYS = 6;

// The reward for opening the dungeon in that row of the table. The first dungeon has no reward.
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
// The position of the dungeon's value in a timed event that holds one value for each of the six dungeons.
inline size_t flagOf(const DungeonRecord& dungeon) { return size_t(dungeon.DungeonIndex - FIRST_DUNGEON); }

// ---- Opening and upgrading dungeons

inline bool isCountingDown(const DungeonRecord& dungeon, int64_t now) {
    return dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.OpenTime > now;
}
inline bool isDungeonOpen(const DungeonRecord& dungeon, int64_t now) {
    return dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.OpenTime <= now;
}
inline int64_t finishNowPrice(const DungeonRecord& dungeon) {
    return dungeon.DungeonStatus == DUNGEON_OPENING ? dataOf(dungeon)->OpenDiamond : dataOf(dungeon)->UpgradeDiamond;
}

// The conditions for opening one of the town's dungeons, besides its price and the dungeon above it.
struct DungeonGate {
    int64_t frontier, heroes;
    const char* stage;  // the stage that the player has to win
};
inline const DungeonGate& gateOf(const DungeonRecord& dungeon) {
    static constexpr DungeonGate GATES[] = {{0, 0, ""}, {1019, 0, "3-3"}, {1031, 0, "3-15"},
                                            {0, 6, ""}, {0, 8, ""},       {0, 12, ""}};
    return GATES[flagOf(dungeon)];
}

// True if a dungeon may be upgraded. It may be at most one level above the others.
inline bool othersKeepUp(const DungeonRecord& dungeon, const Dungeons& all, int64_t now) {
    return std::ranges::all_of(all, [&](auto& entry) {
        const int64_t lead = dungeonLevel(entry.second) - dungeonLevel(dungeon);
        return lead > 0 || (lead == 0 && !isCountingDown(entry.second, now));
    });
}
// The number, 1 to 3, of the strongest enemy that the player has defeated in a dungeon; 0 for none.
constexpr int64_t topEnemyKilled(int64_t kills) { return kills == 0 ? 0 : kills <= 10 ? 1 : kills <= 100 ? 2 : 3; }
inline bool isClearedForUpgrade(const DungeonRecord& dungeon) {
    return topEnemyKilled(dungeon.EnemyKilled) == 3 && dungeon.BossID == 0 && dungeon.EnemyIndex == 0;
}

// ---- The heroes in a dungeon

inline int64_t heroCount(const DungeonRecord& dungeon) { return 4 - std::ranges::count(dungeon.CardID, 0); }
constexpr int64_t heroesNeeded(int64_t enemy) { return enemy == 3 ? 2 : 1; }

// Moves a dungeon's heroes together, so that the empty slots come last.
inline void fixCardPos(DungeonRecord& dungeon) {
    std::ranges::stable_partition(dungeon.CardID, [](int64_t hero) { return hero != 0; });
}

// Changes a dungeon's heroes. Adds `hero`, or puts `instead` in the place of `hero`. Without a hero, slot 1 to 4 is
// emptied.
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

// The damage per second of the heroes in a dungeon. Each hero has a destiny value for each element, such as wind. The
// values for the dungeon's element are added up.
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

// The shortest time in seconds in which an enemy can be defeated during the town's lessons. It leaves the player enough
// time to learn how to tap the enemy, or how to call the dragon.
inline int64_t lessonKillSeconds(int64_t lessonMark, const DungeonRecord& dungeon) {
    if (dungeon.DungeonIndex == LESSON_CAVE && lessonMark < MARK_FIRST_KILL_BEGUN) return 40;
    return dungeon.DungeonIndex == LESSON_DEEP_CAVE && lessonMark < MARK_DEEP_KILL_BEGUN ? 600 : 0;
}

// The seconds that are left of a dungeon's speed-up at `moment`.
inline int64_t speedUpLeft(const DungeonRecord& dungeon, int64_t moment) {
    return std::max<int64_t>(dungeon.SpeedUpEndTime - std::max(moment, dungeon.SpeedUpStartTime), 0);
}

// Changes a dungeon's heroes. A running attack continues with the hit points that the enemy has left.
inline void changeHeroes(DungeonRecord& dungeon, int64_t hero, int64_t slot, int64_t instead, const HeroLookup& heroes,
                         int64_t now) {
    const int64_t before = std::max<int64_t>(dungeonDamage(dungeon, heroes), 1);
    placeHero(dungeon, hero, slot, instead);
    // Each second of a speed-up has brought the enemy's end closer by two more seconds.
    const int64_t fast = dungeon.SpeedUpEndTime - dungeon.SpeedUpStartTime - speedUpLeft(dungeon, now),
                  left = dungeon.EnemyEndTime - now - 2 * fast;
    if (dungeon.EnemyIndex != 0 && left > 0)
        dungeon.EnemyEndTime += killSeconds(double(left * before), dungeonDamage(dungeon, heroes)) - left;
}

// ---- Defeating the enemies in dungeons

// The hit points of an enemy. Destiny values are much smaller than the attack values of fights, so the enemy has only a
// fraction of its normal hit points. While the third dungeon is locked, enemies have the fixed hit points of the
// lessons.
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

// The time at which the enemy falls, if taps and critical hits save `cut` seconds. One second of a speed-up counts as
// three.
inline int64_t endOfKill(const DungeonRecord& dungeon, int64_t cut = 0) {
    const int64_t end = dungeon.EnemyEndTime - cut, fast = dungeon.SpeedUpEndTime - dungeon.SpeedUpStartTime;
    if (fast <= 0 || end <= dungeon.SpeedUpStartTime) return end;
    return std::max(dungeon.SpeedUpStartTime + (end - dungeon.SpeedUpStartTime + 2) / 3, end - 2 * fast);
}
inline int64_t lengthOfKill(const DungeonRecord& dungeon) {
    return std::max<int64_t>(dungeon.OriginalEndTime - dungeon.EnemyStartTime, 1);
}

// Encodes the seconds that taps have saved in a dungeon's fight, for the request that reports them to the server.
constexpr int64_t encodeCut(int64_t seconds) { return (seconds + 1) * 2; }
constexpr int64_t decodeCut(int64_t sent) { return sent / 2 - 1; }

// Bonuses on the gold from a dungeon, in percent: for each hero whose best element is the dungeon's, and for month
// cards, which players buy for a month of rewards.
inline int64_t elementBonus(const DungeonRecord& dungeon, const HeroLookup& heroes) {
    return 5 * std::ranges::count_if(dungeon.CardID, [&](int64_t uuid) {
               const CardRecord* hero = uuid ? heroes(uuid) : nullptr;
               return hero && std::ranges::max_element(hero->ChartValue) - hero->ChartValue.begin() + 1 ==
                                  dataOf(dungeon)->Chart;
           });
}
inline int64_t monthCardBonus(const BasicRecord& player, int64_t now) {
    return (monthCardIsValid(player.Card1Count, player.Card1Time, now) ? 5 : 0) +
           (monthCardIsValid(player.Card2Count, player.Card2Time, now) ? 10 : 0);
}
// The gold for defeating an enemy in a dungeon, including the gold from taps. Players who take the town's lessons get
// much more: for the first enemy until they have all keys, and for each other enemy once. `fallen` has one bit for each
// enemy that has fallen.
inline int64_t killGold(const DungeonRecord& dungeon, int64_t enemy, const BasicRecord& player, bool thirdLocked,
                        int64_t fallen, int64_t bonus) {
    if (enemy < 1 || enemy > 3) return 0;
    const size_t n = size_t(enemy - 1);
    const bool isRich = thirdLocked && takesLessons(player) &&
                        (enemy == 1 ? dungeon.EnemyKilled < KILLS_FOR_KEYS : !(fallen >> enemy & 1));
    return (isRich ? std::array{2000, 10000, 30000}[n] : dataOf(dungeon)->GoldReward[n]) * (100 + bonus) / 100;
}
// The price in diamonds for defeating the enemy at once.
inline int64_t instantKillPrice(const DungeonRecord& dungeon, int64_t gold, int64_t now) {
    return std::max<int64_t>(gold * (endOfKill(dungeon) - now) / lengthOfKill(dungeon) / 500, 10);
}
// The price of the dragon's strike, which is available once a day in each dungeon. It is free while the lessons teach
// it.
inline int64_t dragonStrikePrice(int64_t dungeon, const BasicRecord& player) {
    if (player.RookieStep <= 0 && player.RookieStepNew < MARK_DRAGON_STRUCK) return 0;
    return dungeon <= 1003 ? 50 : 100;
}

// ---- Speed-ups of the fights in dungeons, for VIP players

constexpr std::array<int64_t, 3> SPEED_UP_SECONDS{1800, 3600, 7200};
constexpr int64_t speedUpMinutes(int vipLevel) {  // minutes of speed-up per day
    return std::array{
        0, 60, 120, 240, 360, 720, 1080, 1440, 1800, 2160, 2520, 2880, 3600, 4320}[size_t(std::clamp(vipLevel, 0, 13))];
}
