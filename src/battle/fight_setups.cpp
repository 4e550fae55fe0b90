/*
 * Fills a CombatData for a trial, a tower floor, the world boss or a campaign mission. The world
 * boss is a single enemy fixed here; the other functions look up their table row and let
 * setEnemies build the list. The ids that setEnemies gives out encode the slots, and the campaign
 * derives its levels from them.
 */
#include "battle/fight_setups.h"

#include "modes/campaign/campaign_rules.h"
#include "modes/challenges/instance_record.h"
#include "profile/army_record.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"

void setEnemies(CombatData& data, std::span<const int> monsters, int boss, int level) {
    data.enemies.clear();
    int64_t uuid = MONSTER_UUID;
    for (int id : monsters) {
        // Empty slots use up an id too, so that an id always tells the slot: {7, 0, 9} gives
        // MONSTER_UUID + 1 and MONSTER_UUID + 3.
        ++uuid;
        if (id == 0) continue;
        data.enemies.push_back({.UUID = uuid, .DataID = id, .Level = level});
        if (id == boss) data.bossUUID = uuid, data.bossDataID = id;
    }
}

CombatData trialCombatData(int instanceID) {
    const auto row = Repository.Instance[instanceID];
    CombatData data{.armyIndex = instanceID, .instanceID = instanceID, .instanceType = GetFBNumber(instanceID) - 1};
    // Enemies are five levels below the player, but at least level 1: 30 gives 25, and 3 gives 1.
    setEnemies(data, row->MonsterID, row->BossID, int(std::max<int64_t>(GetBasicInfo().unit.RoleLV - 5, 1)));
    return data;
}

CombatData towerCombatData(int floor) {
    const auto row = Repository.Tower[TOWER_FLOORS + floor];
    CombatData data{.armyIndex = ArmyType_Tower, .towerID = TOWER_FLOORS + floor};
    setEnemies(data, row->CardID, row->BossID);
    return data;
}

CombatData worldBossCombatData(int level) {
    constexpr int BOSS = 55600001;
    return {.enemies = {{.UUID = BOSS, .DataID = BOSS, .Level = level}},
            .bossUUID = BOSS,
            .bossDataID = BOSS,
            .armyIndex = ArmyType_WorldBoss};
}

CombatData campaignCombatData(int64_t mission, const Value& readyGo) {
    constexpr int64_t BAND = 10;  // number of neighbouring enemy slots that share one level
    const auto row = Repository.Mission[mission];
    CombatData data{.isInCombatBuff = flag(field(readyGo, "isInCombatBuff")),
                    .armyIndex = ArmyType_Campaign,
                    .MissionID = mission,
                    .wayPoint = integer(field(readyGo, "key")),
                    .dropTable = field(readyGo, "dropTable")};
    setEnemies(data, row->Monster, row->EliteMonster == 1 ? row->BossStatsID : 0);
    // Ids begin at MONSTER_UUID + 1, so the tenth slot gives 9 / 10 = 0 and the eleventh 10 / 10 =
    // 1, the second band.
    for (CardEntry& enemy : data.enemies)
        enemy.Level = row->BandStatsLv[size_t((enemy.UUID - MONSTER_UUID - 1) / BAND)];
    return data;
}
