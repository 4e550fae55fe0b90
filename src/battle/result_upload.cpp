#include "battle/result_upload.h"

#include "battle/stage_run.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "home/dungeon_mgr.h"
#include "home/main_scene.h"
#include "modes/city_map_mgr.h"
#include "modes/instance_mgr.h"
#include "modes/map_mgr.h"
#include "modes/march_mgr.h"
#include "net/connection.h"
#include "net/player_base.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "ui/features.h"
#include "ui/network_wait.h"
#include "ui/scene.h"

namespace {

constexpr int64_t END_SECONDS = 2, CHALLENGE_SCORE = 1000, COMBAT_VERSION = 1, TRIAL_BY_DAMAGE = 2, REVERSED = 2;

// ---- What each kind of fight reports

Value recordValue(const CardRecord& hero) {
    Value value = Value::object();
    for (int code = 1; code <= keysOf<CardRecord>().size(); ++code) value[keysOf<CardRecord>().name(code)] = keysOf<CardRecord>().get(hero, code);
    return value;
}

Value arenaResult(const GameScene& world, bool finish, int64_t releases) {
    const BasicRecord& player = GetBasicInfo().unit;
    const Value &opponent = world.combatData.rankInfo, &who = at(opponent, 5), &score = at(opponent, 6);
    Value heroes = Value::array();
    for (auto& [uuid, hero] : GetCardMgr().units)
        if (CheckIsCard(hero.DataID) && hero.isWork == 0) heroes.push_back(recordValue(hero));
    return {{"finish", finish},
            {"rankInfo", opponent},
            {"groupFriend", heroes},
            {"groupEnemy", at(opponent, 4)},
            {"data", world.combatData.seed},
            {"check", {{"time", world.time}}},
            {"releaseEnsignCount", releases},
            {"version", COMBAT_VERSION},
            {"isInCombatBuff", false},
            {"recordInfo",
             {{"challenge",
               {{"id", GetPlayerBase().GetPlayerId()}, {"name", GetPlayerBase().GetPlayerName()}, {"cup", player.TotalCup},
                {"score", player.ArenaScore}, {"avatar", GetPlayerBase().GetFaceImage()}}},
              {"challenged",
               {{"id", at(opponent, 1)}, {"name", field(who, "playerName")}, {"cup", field(score, "TotalCup")},
                {"score", field(score, "ArenaScore")}, {"avatar", field(who, "faceImage")}}}}}};
}

Value trialResult(const GameScene& world, bool finish, int64_t releases) {
    double score = finish ? world.time : -1, bossHPPct = -1;
    if (world.combatData.instanceType == TRIAL_BY_DAMAGE) {
        finish = true;
        score = 0, bossHPPct = 1;
        for (auto& card : world.allCards)
            if (card->group == CardGroupEnemy && card->UUID == world.combatData.bossUUID)
                score = std::min(card->getTotalDamaged(), card->getMaxHP()), bossHPPct = card->getHP() / card->getMaxHP();
    }
    return {{"finish", finish}, {"score", score}, {"bossHPPct", bossHPPct}, {"releaseEnsignCount", releases},
            {"dropCardChips", field(world.combatData.extra, "dropCardChips")}};
}

// What is left of each slot of a line-up, in percent; the fallen have nothing.
template <class Slots, class Fits>
Value survivors(const GameScene& world, const Slots& slots, Fits fits) {
    Value list = Value::array();
    for (size_t slot = 0; slot < 6 && slots[slot] != 0; ++slot) {
        Value left{{"HP", 0}, {"Anger", 0}};
        for (auto& card : world.allCards)
            if (!card->isDead() && fits(*card, slots[slot]))
                left = {{"HP", int64_t(card->getHP() / card->getMaxHP() * 100)}, {"Anger", int64_t(card->getAnger() / card->getMaxAnger() * 100)}};
        list.push_back(left);
    }
    return list;
}

Value marchResult(const GameScene& world) {
    ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_March);
    MarchRecord* march = GetMarch().getUnit(world.combatData.marchID);
    return {{"self", survivors(world, army ? army->CardID : decltype(army->CardID){},
                               [](const Card& card, int64_t uuid) { return card.group == CardGroupFriend && card.No == uuid; })},
            {"enemy", survivors(world, march ? march->EnemyId : decltype(march->EnemyId){},
                                [](const Card& card, int64_t id) { return card.group == CardGroupEnemy && card.ID == id; })}};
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
    Value result{{"wayPoint", wayPoint}, {"finish", finish}, {"combatType", world.combatType}, {"releaseEnsignCount", releases}};
    switch (world.combatType) {
        case CombatTypeMap: return [=] { GetMapMgr().UploadPVE(result); };
        case CombatTypeDekaron:
            result["score"] = CHALLENGE_SCORE;
            return [=] { GetCityMapMgr().UploadPVE(result); };
        case CombatTypeCountryWar:
            result["cityId"] = wayPoint;
            result.erase("wayPoint");
            return send<basicInfo>("countryWarUpload", result);
        case CombatTypeArena: return send<basicInfo>("arenaUpload", arenaResult(world, finish, releases));
        case CombatTypeTower:
            return send<basicInfo>("towerUpload", data.towerID - 100000, finish && towerWon(world), releases, checks[0], checks[1]);
        case CombatTypeInstance:
            return send<instanceMgr>("FBUpload", data.instanceID, trialResult(world, finish, releases), checks[0], checks[1]);
        case CombatTypeWorldBoss: return send<instanceMgr>("WorldBossUpload", worldBossResult(world, finish), checks[0], checks[1]);
        case CombatTypeMarch:
            return send<marchMgr>("upload", data.marchID, finish, marchResult(world), releases, world.ensigns[CardGroupFriend].anger,
                        checks[0], checks[1]);
        case CombatTypeMirror: return send<dungeonMgr>("upload", data.dungeonIndex, finish, releases, checks[0], checks[1]);
        default: return {};
    }
}

// Replays and friendly fights count for nothing: their result opens at once.
void showUncounted(const GameScene& world, bool finish) {
    ReConnectToCheckViewCallBack = nullptr;
    if (world.combatType == CombatTypeView && integer(field(world.combatData.extra, "flag")) == REVERSED) finish = !finish;
    if (!openScreen("pveCheckView", {finish ? "1" : "0", std::to_string(world.combatType)})) gotoMainScene();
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
    ReConnectToCheckViewCallBack = world.combatType == CombatTypeMap ? [] { GetMapMgr().repeatUploads(); } : report;
    if (delay > 0) director().after(delay, report);
    else report();
}

void showResultLayer(GameScene& world, int losingSide) {
    const bool finish = losingSide == CardGroupEnemy;
    g_CurrMusicFileName = finish ? "battle_win.mp3" : "battle_fail.mp3";
    if (GetIsMusicOn()) playMusic(g_CurrMusicFileName, false);
    world.isOver = true;
    const int64_t held = world.overDelayOsTime - gameTime();
    UploadBattleInfo(world, world.combatData.wayPoint, finish, world.releaseEnsignCount, double(std::max(held, END_SECONDS)));
}

Reply resultReply(const char* operation, CallbackSlot& slot) {
    return {.operation = operation, .slot = &slot, .other = "错误代码：", .refusal = leaveRefusedFight, .always = [] {
                ReConnectToCheckViewCallBack = nullptr;
            }};
}

void loadResultUpload() {
    registerReplies<basicInfo>({resultReply("arenaUpload", ArenaUploadCallback), resultReply("towerUpload", TowerUploadCallBack),
                                resultReply("countryWarUpload", countryWarUploadCallback)});
}
