// The data that a screen passes when it opens a fight. Which fields are used depends on the kind of fight.
#pragma once

#include "battle/rules/card.h"
#include "host/value.h"

inline constexpr int MONSTER_UUID = 100;         // the monster in slot n has the record id MONSTER_UUID + n
inline constexpr int64_t TOWER_FLOORS = 100000;  // floor n of the tower has the table row TOWER_FLOORS + n

struct CombatData {
    // ---- Enemies, in the modes that choose them here: tower, trials, world boss, expedition, mirror boss, campaign
    std::vector<CardEntry> enemies;
    int64_t bossUUID = 0;
    int bossDataID = 0;
    // The other player of an arena fight, a replay or a friendly fight, as a record of id, identity, line-up and more.
    Value rankInfo;
    int64_t EnemyID = 0, EnemyTotalCup = 0, EnemyScore = 0, EnemyAvatar = 0,
            EnemyStrenth = 0;  // the arena opponent's values, as the arena's records name them
    std::string EnemyName;
    int64_t FriendID = 0, FriendAvatar = 0, FriendStrenth = 0;  // the player on the left, if that isn't this player
    std::string FriendName;
    double seqData = 0;  // the random seed of arena fights, replays and friendly fights
    Value groupFriend;   // for a replay: the challenger's heroes, as the server's result has listed them
    bool isInCombatBuff = false;

    int64_t armyIndex = 0;                 // the line-up that fights for the player; 0: all heroes who aren't resting
    int extStatsID1 = 0, extStatsID2 = 0;  // the player's bonuses in the tower, as rows of the Stats table
    int Chart = 0, PlusStatsID = 0;        // mirror boss's fight: heroes of this element gain these stats
    int instanceID = 0, instanceType = 0;
    std::vector<int> runCardDataIDs;  // enemies of a trial who flee
    Value dropCardChips;              // items that the fleeing enemies leave, for the result's screen
    int64_t marchID = 0, towerID = 0, dungeonIndex = 0;
    int64_t MissionID = 0;     // the mission of the chapter campaign; 0 in the main screen's endless fight
    int64_t wayPoint = 0;      // the city or stage that the fight's result names
    Value dropTable;           // the drops that enemies visibly carry; only their number counts
    bool isOlderMode = false;  // true for fights of the town's modes, which have their own tower and arena
    Value extData_;            // more data for the result's screen; a replay with `flag` 2 has its outcome reversed
};
