// The record of a line-up: hero ids by slot, 0 for an empty slot.
#pragma once

#include "net/record.h"

constexpr int64_t ArmyType_Normal = 1001, ArmyType_PVP = 1002, ArmyType_PVPDefence = 1003, ArmyType_Tower = 1004,
                  ArmyType_March = 1005, ArmyType_DungeonBoss = 1006, ArmyType_WorldBoss = 1007,
                  ArmyType_AllCardsStrength = 9998, ArmyType_TopStrength = 9999;
// True for line-ups that hold heroes. The record `ArmyType_AllCardsStrength` only holds the strength of all heroes, and
// `ArmyType_TopStrength` that of the best six.
constexpr bool holdsHeroes(int64_t army) { return army != ArmyType_AllCardsStrength && army != ArmyType_TopStrength; }

constexpr int ARMY_PLACES = 6;  // how many heroes a line-up can have

struct ArmyRecord {
    int64_t ArmyIndex = 0;
    std::array<int64_t, 12> CardID{};  // only the first `ARMY_PLACES` are used
    int64_t fightStrenth = 0, ChangedFlag = 0;

    static constexpr UnitName UNIT{SYS_ARMY, "mArmyMgr", "army"};
    int64_t key() const { return ArmyIndex; }
    static void registerKeys(Keys<ArmyRecord>& keys);
};
