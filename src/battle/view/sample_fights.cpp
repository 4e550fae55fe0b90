#include "battle/view/sample_fights.h"

#include "battle/fight_setups.h"
#include "battle/sides.h"
#include "battle/view/challenge_host.h"
#include "battle/view/challenge_result.h"
#include "battle/view/damage_statistics.h"
#include "battle/view/defeat_advice.h"
#include "battle/view/older_host.h"
#include "heroes/card_mgr.h"
#include "modes/arena/arena_requests.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/mirror_trial.h"
#include "modes/challenges/tower_requests.h"
#include "runtime/openers.h"

namespace {

using FightEntry = void (*)(int64_t mission, MissionType mode, CombatData data, int combatType);

// Opens a trial, even if it is closed today. Its result doesn't count. The mirror trial uses its first line-up, and the
// first two enemies flee.
void sampleTrial(FightEntry host, int id) {
    FBRefreshAfterReadyGo.fillOnce([=]() {
        CombatData data = trialCombatData(id);
        if (data.instanceType == TypeInstance4) {
            const auto& enemies = InstanceConfig[0].enemy;
            setEnemies(data, enemies);
            data.runCardDataIDs = {enemies[0], enemies[1]};
        }
        host(0, MissionType_Instance, data, CombatTypeInstance);
    });
    GetInstanceMgr().sendServer("FBreadyGo", id, id % 10);
}

void sampleTower(FightEntry host, int floor) {
    TowerReadyGoCallBack.fillOnce([=] { host(0, MissionType_Tower, towerCombatData(floor), CombatTypeTower); });
    TowerReadyGo(floor);
}

void sampleWorldBoss() {
    WorldBossReadyGoCallback.fillOnce(
        [] { BattleInfoLayer_init(0, MissionType_WorldBoss, worldBossCombatData(0), CombatTypeWorldBoss); });
    GetInstanceMgr().sendServer("WorldBossReadyGo");
}

void sampleArena() {
    GetOpponentCallback.fillOnce([](const Value& opponent) {
        CombatData data{.rankInfo = opponent,
                        .EnemyID = integer(at(opponent, 1)),
                        .EnemyAvatar = integer(field(at(opponent, 5), "faceImage")),
                        .EnemyStrenth = integer(at(opponent, 9)),
                        .EnemyName = text(field(at(opponent, 5), "playerName"))};
        ArenaReadyGoCallback.fillOnce([data](const Value& ready) mutable {
            data.seqData = number(field(ready, "currTime"));
            BattleInfoLayer_init(0, MissionType_PVP, data, CombatTypeArena);
        });
        arenaReadyGo(data.EnemyID);
    });
    getOpponent(false);
}

void sampleCampaign(int64_t mission) {
    const auto mode = MissionType(mission / 100000);
    RefreshAfterReadyGo.fillOnce(
        [=](const Value& answer) { gui03_init(mission, mode, campaignCombatData(mission, answer), CombatTypeMap); });
    GetMapMgr().sendServer("readyGo", mission, int(mode));
}

// Opens a fight between the player's heroes and copies of them.
void sampleDuel(bool replay) {
    CombatData data{.rankInfo = {{"4", challengersHeroes()}},
                    .EnemyAvatar = 2,
                    .EnemyStrenth = GetAllCardsFightStrenthDirect(ArmyType_Normal),
                    .EnemyName = "镜中人",
                    .seqData = 1,
                    .groupFriend = challengersHeroes()};
    if (!replay) return gui03_init(0, MissionType_Friend, data, CombatTypeFriend);
    data.extData_ = {{"review", true}, {"flag", 1}, {"selfRank", 120}, {"enemyRank", 155}, {"rankChange", 35}};
    gui03_init(0, MissionType_PVP, data, CombatTypeView);
}

void openSampleFight(FightEntry host, const Words& values, const std::string& usual) {
    const std::string kind = word(values, 1, usual);
    if (kind == "trial") sampleTrial(host, int(wordNumber(values, 2, 100001)));
    if (kind == "tower") sampleTower(host, int(wordNumber(values, 2, 1)));
    if (kind == "boss") sampleWorldBoss();
    if (kind == "arena") sampleArena();
    if (kind == "campaign") sampleCampaign(wordNumber(values, 2, 100101));
    if (kind == "friend" || kind == "replay") sampleDuel(kind == "replay");
}

Value sampleRewards() { return {{3, 520001, 5}, {4, 0, 2000}, {5, 0, 20}, {3, 520005, 2}}; }

Value sampleStrongest() {
    const Value heroes{{1, 50400005, 9, 60}, {2, 50400012, 7, 58}, {3, 50400023, 14, 60}, {4, 50400033, 4, 55}};
    return {{"info", {80000001, "常山赵子龙", 2, 60, "蜀汉", 18800, 5}}, {"army", {heroes, {5, 55000003, 1, 30}}}};
}

// Returns the latest fight, from which the result windows take their data. Throws an error if there is none, so that a
// tour names it instead of crashing.
GameScene& latestFight() {
    if (!gWorldData) throw std::runtime_error("there has been no fight yet");
    return *gWorldData;
}

}  // namespace

void loadSampleFights() {
    bindOpener("BattleInfoLayer_init", [](const Words& v) { openSampleFight(BattleInfoLayer_init, v, "trial"); });
    bindOpener("gui03_init", [](const Words& v) { openSampleFight(gui03_init, v, "friend"); });
    bindOpener("BattleResultLayer_init", [](const Words& v) {
        latestFight();
        BattleResultLayer_init(wordNumber(v, 1, 1), MissionType(wordNumber(v, 2, MissionType_PVP)), {}, sampleRewards(),
                               {{"Score", 1520}, {"add", 12}});
    });
    bindOpener("pveCheckView", [](const Words& v) {  // arguments: whether the fight was won, the mission, the stars
        latestFight();
        pveCheckView(
            wordNumber(v, 1, 1), MissionType_Normal,
            {.mission = wordNumber(v, 2, 100103), .rewards = sampleRewards(), .stars = int(wordNumber(v, 3, 3))});
    });
    bindOpener("gui26Init", [](const Words&) { gui26Init(latestFight()); });
    bindOpener("showStrengthenLayer", [](const Words&) {
        showStrengthenLayer(MissionType_PVP, {.rankInfo = {0.25, 0, sampleStrongest()}});
    });
    bindOpener("showTopRankArmyInfo", [](const Words&) { showTopRankArmyInfo(sampleStrongest()); });
    bindOpener("showEnsignGuider", [](const Words&) { latestFight(), showEnsignGuider(); });
    bindOpener("displayBossInfomation", [](const Words& v) {
        latestFight();
        displayBossInfomation(int(wordNumber(v, 1, 55200401)));
    });
}
