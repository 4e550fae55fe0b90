#include "battle/result_upload.h"

#include "battle/sides.h"
#include "battle/stage_run.h"
#include "battle/view/older_result.h"
#include "dialogs/reward.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/main_scene.h"
#include "home/town/dungeon_mgr.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"
#include "ui/features.h"
#include "ui/network_wait.h"
#include "ui/scene.h"

namespace {

constexpr int64_t END_SECONDS = 2, CHALLENGE_SCORE = 1000, COMBAT_VERSION = 1, REVERSED = 2;

// ---- What each kind of fight reports

Value arenaResult(const GameScene& world, bool finish, int64_t releases) {
    const BasicRecord& player = GetBasicInfo().unit;
    const CombatData& data = world.combatData;
    const Value challenge{{"id", GetPlayerBase().GetPlayerId()},
                          {"name", GetPlayerBase().GetPlayerName()},
                          {"cup", player.TotalCup},
                          {"score", player.ArenaScore},
                          {"avatar", GetPlayerBase().GetFaceImage()}};
    const Value challenged{{"id", data.EnemyID},
                           {"name", data.EnemyName},
                           {"cup", data.EnemyTotalCup},
                           {"score", data.EnemyScore},
                           {"avatar", data.EnemyAvatar}};
    return {{"finish", finish},
            {"rankInfo", data.rankInfo},
            {"groupFriend", challengersHeroes()},
            {"groupEnemy", at(data.rankInfo, 4)},
            {"data", data.seqData},
            {"check", {{"time", world.time}}},
            {"releaseEnsignCount", releases},
            {"version", COMBAT_VERSION},
            {"isInCombatBuff", data.isInCombatBuff},
            {"recordInfo", {{"challenge", challenge}, {"challenged", challenged}}}};
}

Value trialResult(const GameScene& world, bool finish, int64_t releases) {
    double score = finish ? world.time : -1, bossHPPct = -1;
    if (world.combatData.instanceType == TypeInstance3) {
        finish = true;
        score = 0, bossHPPct = 1;
        if (const Card* boss = world.boss) {
            score = std::min(boss->getTotalDamaged(), boss->getMaxHP());
            bossHPPct = std::clamp(boss->getHP() / boss->getMaxHP(), 0., 1.);
        }
    }
    return {{"finish", finish},
            {"score", score},
            {"bossHPPct", bossHPPct},
            {"releaseEnsignCount", releases},
            {"dropCardChips", world.combatData.dropCardChips}};
}

// What is left of a figure, in percent; the fallen have nothing.
Value whatIsLeft(const GameScene& world, int side, int64_t uuid) {
    for (const Card* card : world.currentCards[size_t(side)])
        if (card->UUID == uuid && !card->isDead())
            return {{"HP", int64_t(card->getHP() / card->getMaxHP() * 100)},
                    {"Anger", int64_t(card->getAnger() / card->getMaxAnger() * 100)}};
    return {{"HP", 0}, {"Anger", 0}};
}

// Enemies are found by their slot, since two of a stage may be of one kind.
Value marchResult(const GameScene& world) {
    const ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_March);
    const MarchRecord* march = GetMarch().getUnit(world.combatData.marchID);
    Value self = Value::array(), enemy = Value::array();
    for (size_t slot = 0; army && slot < ArmyCardMaxNum && army->CardID[slot]; ++slot)
        self.push_back(whatIsLeft(world, CardGroupFriend, army->CardID[slot]));
    for (size_t slot = 0; march && slot < ArmyCardMaxNum && march->EnemyId[slot]; ++slot)
        enemy.push_back(whatIsLeft(world, CardGroupEnemy, MONSTER_UUID + int64_t(slot) + 1));
    return {{"self", self}, {"enemy", enemy}};
}

Value worldBossResult(const GameScene& world, bool finish) {
    double damage = 0;
    for (auto& card : world.allCards)
        if (card->group == CardGroupEnemy) damage += card->getTotalDamaged();
    return {{"finish", finish ? 2 : 0}, {"damage", checkedStrength(int64_t(damage))}};
}

// A floor of one country is won by its heroes alone.
bool towerWon(const GameScene& world) {
    const int country = Repository.Tower[world.combatData.towerID]->Country;
    std::vector<int64_t> heroes;
    for (auto& card : world.allCards)
        if (card->group == CardGroupFriend && GetCardMgr().getUnit(card->UUID)) heroes.push_back(card->UUID);
    return country == 0 || checkCardCountryIsNeedCountry(country, heroes);
}

// A new login has units of its own: the request goes to those of its time.
template <class Unit, class... Arguments>
std::function<void()> send(const char* operation, Arguments... arguments) {
    return [=] {
        ShowNetWorking();
        Unit::current().sendServer(operation, arguments...);
    };
}

// The request, with everything that it says.
std::function<void()> reportOf(const GameScene& world, int64_t wayPoint, bool finish, int64_t releases) {
    const Value checks = Value::array({fightCheck.CheckErrorCardStats, fightCheck.CheckFightStrength});
    const CombatData& data = world.combatData;
    Value result{
        {"wayPoint", wayPoint}, {"finish", finish}, {"combatType", world.combatType}, {"releaseEnsignCount", releases}};
    switch (world.combatType) {
        case CombatTypeMap:
            return [=] { GetMapMgr().UploadPVE(result); };
        case CombatTypeDekaron:
            result["score"] = CHALLENGE_SCORE;
            return [=] {
                // The boss's idle gold is in the purse when the run reports its next stage.
                MapUploadCallback.fillOnce([] { setHangupViewTotalTitle(GetCoinInfo().coin); });
                GetCityMapMgr().UploadPVE(result);
            };
        case CombatTypeCountryWar:
            result["cityId"] = wayPoint;
            result.erase("wayPoint");
            return send<basicInfo>("countryWarUpload", result);
        case CombatTypeArena:
            return send<basicInfo>("arenaUpload", arenaResult(world, finish, releases));
        case CombatTypeTower:
            return send<basicInfo>("towerUpload", data.towerID - 100000, finish && towerWon(world), releases, checks[0],
                                   checks[1]);
        case CombatTypeInstance:
            return send<instanceMgr>("FBUpload", data.instanceID, trialResult(world, finish, releases), checks[0],
                                     checks[1]);
        case CombatTypeWorldBoss:
            return send<instanceMgr>("WorldBossUpload", worldBossResult(world, finish), checks[0], checks[1]);
        case CombatTypeMarch:
            return send<marchMgr>("upload", data.marchID, finish, marchResult(world), releases,
                                  world.ensigns[CardGroupFriend].ensignAnger, checks[0], checks[1]);
        case CombatTypeMirror:
            return send<dungeonMgr>("upload", data.dungeonIndex, finish, releases, checks[0], checks[1]);
        default:
            return {};
    }
}

// Replays and friendly fights count for nothing: their result opens at once.
void showUncounted(const GameScene& world, bool finish) {
    ReConnectToCheckViewCallBack.clear();
    if (world.combatType == CombatTypeView && integer(field(world.combatData.extData_, "flag")) == REVERSED)
        finish = !finish;
    pveCheckView(finish, world.combatType == CombatTypeView ? MissionType_PVP : MissionType_Friend,
                 {.extData = world.combatData.extData_});
}

void leaveRefusedFight() {
    auto run = gStageRun.lock();
    if (run && run->world->combatType == CombatTypeDekaron) run->reStartMapCombat();
    else gotoMainScene();
}

}  // namespace

void UploadBattleInfo(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount, double delay) {
    auto report = reportOf(world, wayPoint, finish, releaseEnsignCount);
    if (!report) return showUncounted(world, finish);
    const bool isStage = world.combatType == CombatTypeMap;
    auto upload = [=, player = g_client.GetPlayerId()] {
        if (g_client.GetPlayerId() != player) return;  // he has logged out meanwhile
        if (isStage) ReConnectToCheckViewCallBack.fillOnce([] { GetMapMgr().repeatUploads(); });
        else ReConnectToCheckViewCallBack.fillOnce(report);
        report();
    };
    if (delay > 0) director().after(delay, upload);
    else upload();
}

void showResultLayer(GameScene& world, int losingSide) {
    const bool finish = losingSide == CardGroupEnemy;
    g_CurrMusicFileName = finish ? "battle_win.mp3" : "battle_fail.mp3";
    if (GetIsMusicOn()) playMusic(g_CurrMusicFileName, false);
    world.isOver = true;
    const int64_t held = world.overDelayOsTime - gameTime();
    UploadBattleInfo(world, world.combatData.wayPoint, finish,
                     world.releaseEnsignAtkCount + world.releaseEnsignDefCount, double(std::max(held, END_SECONDS)));
}

Reply resultReply(const char* operation, Slot<Value>& slot) {
    return {.operation = operation, .slot = &slot, .other = "错误代码：", .refusal = leaveRefusedFight, .always = [] {
                ReConnectToCheckViewCallBack.clear();
            }};
}

// A fight with guard boss n from the request to its rewards, as the conquest map leads through it.
static void challengeGuardBoss(const Words& values) {
    const int64_t key = 1000 + wordNumber(values, 1, 1);
    cityMapReadyGoCallback.fillOnce([key](const Value&) {
        if (auto run = gStageRun.lock()) run->startDekaronCombat(key);
    });
    cityMapUploadCallback.fillOnce([](const Value& answer) {
        showBattleRewardLayerHorizon(director().scene()->shared_from_this(), flag(field(answer, "finished")),
                                     field(answer, "rewardTab"), [] {
                                         if (auto run = gStageRun.lock()) run->reStartMapCombat();
                                     });
    });
    GetCityMapMgr().PVEReadyGo(key);
}

void loadResultUpload() {
    bindOpener("startDekaronCombat", challengeGuardBoss);
    registerReplies<basicInfo>({resultReply("arenaUpload", ArenaUploadCallback),
                                resultReply("towerUpload", TowerUploadCallBack),
                                resultReply("countryWarUpload", countryWarUploadCallback)});
}
