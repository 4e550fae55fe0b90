// What a screen hands over when it opens a fight. Which fields count depends on the kind of fight.
#pragma once

#include "battle/card.h"
#include "runtime/value.h"

struct CombatData {
    // ---- Enemies of the modes that choose them: tower, instance, world boss, expedition, mirror boss. Slot n has the
    // record id 100 + n.
    std::vector<CardEntry> enemies;
    int64_t bossUUID = 0;
    int bossDataID = 0;
    // The other player's record of an arena fight, a replay or a friendly one: his id, identity, line-up, …, equipment.
    Value rankInfo;
    double seed = 0;  // of a fight that is played again

    int64_t armyIndex = 0;                // whose line-up fights for the player; 0: the heroes on duty
    std::array<int, 2> extStatsID{};      // bonuses of the tower
    int instanceID = 0, instanceType = 0;
    std::vector<int> runCardDataIDs;      // enemies of a trial who flee
    int64_t marchID = 0, towerID = 0, dungeonIndex = 0;
    int64_t wayPoint = 0;  // city or stage that the result names
    Value extra;           // for the result alone; a replay's `flag` 2 turns its outcome round
};
