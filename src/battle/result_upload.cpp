/*
 * Carries a finished fight from its last moment to the server and reacts to the answer. The world
 * made by singleFight calls showResultLayer when a side has lost; from there UploadBattleInfo lets
 * reportOf compute the arguments at once and sends them after a delay through sendReport. Except
 * for CombatTypeMap, the report is also kept in unansweredReport, and repeatReports sends it again
 * after a reconnection until reportAnswered clears it. reportOf and sendReport must agree on the
 * order of the arguments for each kind of fight.
 */
#include "battle/result_upload.h"

#include "battle/sides.h"
#include "battle/stage_run.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/town/dungeon_mgr.h"
#include "host/analytics.h"
#include "modes/arena/arena_requests.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"
#include "net/connection.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"

namespace {

constexpr int64_t END_SECONDS = 2, CHALLENGE_SCORE = 1000, COMBAT_VERSION = 1;

// ---- What the server is told about each kind of fight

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
    // The player's line-up is taken from the world, but the opponent's from the fourth entry of
    // his record, which is also sent whole.
    return {{"finish", finish},
            {"rankInfo", data.rankInfo},
            {"groupFriend", challengersHeroes(lineUpOf(world))},
            {"groupEnemy", at(data.rankInfo, 4)},
            {"data", data.seqData},
            {"check", {{"time", world.time}}},
            {"releaseEnsignCount", releases},
            {"version", COMBAT_VERSION},
            {"isInCombatBuff", data.isInCombatBuff},
            {"recordInfo", {{"challenge", challenge}, {"challenged", challenged}}}};
}

Value trialResult(const GameScene& world, bool finish, int64_t releases) {
    // A lost fight has the score -1, a won one its duration. bossHPPct stays -1 except for the
    // type handled below.
    double score = finish ? world.time : -1, bossHPPct = -1;
    if (world.combatData.instanceType == TypeInstance3) {
        // This type counts as finished even if the boss survives, because the damage is what is
        // scored. Without a boss the score is 0 and the boss's share stays 1.
        finish = true;
        score = 0, bossHPPct = 1;
        if (const Card* boss = world.boss) {
            // Damage counts up to the boss's full hit points: 6200 against a boss of 5000 scores
            // 5000. If 1250 of them are left, bossHPPct is 0.25.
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

// Returns a fighter's remaining hit points and anger in percent. Only fallen fighters have 0 hit points left, so that
// nobody has to be revived who still stood at the end.
Value whatIsLeft(const GameScene& world, int side, int64_t uuid) {
    // Shares are cut to whole percents: 3 of 1000 hit points would become 0, so a living fighter
    // is raised to 1. Anger has no such minimum.
    for (const Card* card : world.currentCards[size_t(side)])
        if (card->UUID == uuid && !card->isDead())
            return {{"HP", std::max<int64_t>(int64_t(card->getHP() / card->getMaxHP() * 100), 1)},
                    {"Anger", int64_t(card->getAnger() / card->getMaxAnger() * 100)}};
    // Reached for a fallen fighter and also for an id that is not among the side's current cards.
    return {{"HP", 0}, {"Anger", 0}};
}

// The result of an expedition's fight. Enemies are identified by their slot, because a stage can have several of one
// kind.
Value marchResult(const GameScene& world) {
    const MarchRecord* march = GetMarch().getUnit(world.combatData.marchID);
    Value self = Value::array(), enemy = Value::array();
    for (const CardRecord* hero : fightingHeroes(ArmyType_March))
        self.push_back(whatIsLeft(world, CardGroupFriend, hero->UUID));
    // The list ends at the first empty slot, and stays empty if there is no record of the
    // expedition. Slot 0 looks for MONSTER_UUID + 1, which is how setEnemies numbers the first
    // slot.
    for (size_t slot = 0; march && slot < ArmyCardMaxNum && march->EnemyId[slot]; ++slot)
        enemy.push_back(whatIsLeft(world, CardGroupEnemy, MONSTER_UUID + int64_t(slot) + 1));
    return {{"self", self}, {"enemy", enemy}};
}

Value worldBossResult(const GameScene& world, bool finish) {
    // The fraction is cut from the sum and not from each part: 10.6 and 10.6 give 21.
    double damage = 0;
    for (auto& card : world.allCards)
        if (card->group == CardGroupEnemy) damage += card->getTotalDamaged();
    return {{"finish", finish ? 2 : 0}, {"damage", checkedStrength(int64_t(damage))}};
}

// True if a floor of the tower was won. Some floors must be won by heroes of one country only.
bool towerWon(const GameScene& world) {
    // Country 0 sets no condition.
    const int country = Repository.Tower[world.combatData.towerID]->Country;
    std::vector<int64_t> heroes;
    // Only fighters whom the player's own card collection knows enter the country check; others on
    // his side are left out.
    for (auto& card : world.allCards)
        if (card->group == CardGroupFriend && GetCardMgr().getUnit(card->UUID)) heroes.push_back(card->UUID);
    return country == 0 || checkCardCountryIsNeedCountry(country, heroes);
}

// ---- Sending a fight's result to the server

template <class Unit, class... Arguments>
void send(const char* operation, const Arguments&... arguments) {
    ShowNetWorking();
    Unit::current().sendServer(operation, arguments...);
}

// Sends a fight's result to the server. `values` comes from `reportOf`.
void sendReport(int combatType, bool isOlderMode, const Value& values) {
    // Positions count from 1 and follow the lists in reportOf: for the tower, value(1) is the
    // floor, value(2) whether it was won and value(5) the strength check.
    auto value = [&](int n) -> const Value& { return at(values, n); };
    // Replays and friendly fights need no case, because UploadBattleInfo returns before it creates
    // a report for them.
    switch (combatType) {
        case CombatTypeMap:
            return GetMapMgr().UploadPVE(value(1));
        case CombatTypeDekaron:
            return GetCityMapMgr().UploadPVE(value(1));
        case CombatTypeCountryWar:
            return send<basicInfo>("countryWarUpload", value(1));
        case CombatTypeArena:
            return isOlderMode ? PVPUpload(value(1)) : send<basicInfo>("arenaUpload", value(1));
        case CombatTypeTower:
            analyticsMission("无尽之塔" + std::to_string(integer(value(1))), flag(value(2)) ? "completed" : "failed");
            return send<basicInfo>("towerUpload", value(1), value(2), value(3), value(4), value(5));
        case CombatTypeInstance:
            return send<instanceMgr>("FBUpload", value(1), value(2), value(3), value(4));
        case CombatTypeWorldBoss:
            return send<instanceMgr>("WorldBossUpload", value(1), value(2), value(3));
        case CombatTypeMarch:
            return send<marchMgr>("upload", value(1), value(2), value(3), value(4), value(5), value(6), value(7));
        case CombatTypeMirror:
            return send<dungeonMgr>("upload", value(1), value(2), value(3), value(4), value(5));
    }
}

// Sends the result of the latest single fight again, until the server has answered it. The player may be on the main
// screen again by then. `GetMapMgr` does the same for the campaign and for the main screen's endless fight.
Declared<std::function<void()>> unansweredReport;

void repeatReports() {
    // Registers itself again before sending, so that a further loss of the connection leads to
    // another repetition.
    ReConnectToCheckViewCallBack.fillOnce(repeatReports);
    GetMapMgr().repeatUploads();
    // Empty once the answer has arrived, or if no single fight has been reported yet.
    if (*unansweredReport) (*unansweredReport)();
}

}  // namespace

Value reportOf(const GameScene& world, int64_t wayPoint, bool finish, int64_t releases) {
    const CombatData& data = world.combatData;
    const Value &errors = fightCheck.CheckErrorCardStats, &strength = fightCheck.CheckFightStrength;
    Value result{{"finish", finish}, {"combatType", world.combatType}, {"releaseEnsignCount", releases}};
    // This object is the whole report for the kinds of fight that reach the default case below;
    // the others build their own list and ignore it.
    result[world.combatType == CombatTypeCountryWar ? "cityId" : "wayPoint"] = wayPoint;
    if (world.isCampaign()) result["MissionID"] = data.MissionID, result["seconds"] = int64_t(world.secondsFought);
    if (world.combatType == CombatTypeDekaron) result["score"] = CHALLENGE_SCORE;
    switch (world.combatType) {
        case CombatTypeView:
        case CombatTypeFriend:
            // The null value tells UploadBattleInfo that the fight is only shown and not sent.
            return {};
        case CombatTypeArena:
            // Value::array makes a list even of one argument, which sendReport needs because it
            // reads by position.
            return Value::array({arenaResult(world, finish, releases)});
        case CombatTypeTower:
            // Takes off the offset that towerCombatData added, so floor 12 is reported as 12. A
            // victory that breaks the floor's country condition is reported as not won.
            return {data.towerID - TOWER_FLOORS, finish && towerWon(world), releases, errors, strength};
        case CombatTypeInstance:
            return {data.instanceID, trialResult(world, finish, releases), errors, strength};
        case CombatTypeWorldBoss:
            return {worldBossResult(world, finish), errors, strength};
        case CombatTypeMarch:
            return {data.marchID, finish,  marchResult(world), releases, world.ensigns[CardGroupFriend].ensignAnger,
                    errors,       strength};
        case CombatTypeMirror:
            return {data.dungeonIndex, finish, releases, errors, strength};
        default:
            return Value::array({result});
    }
}

void UploadBattleInfo(const GameScene& world, int64_t wayPoint, bool finish, int64_t releaseEnsignCount, double delay) {
    const Value values = reportOf(world, wayPoint, finish, releaseEnsignCount);
    // Such a fight shows its result at once, without the delay.
    if (values.is_null()) return showUncounted(world, finish);
    const int type = world.combatType;
    // Captures copies and nothing of the world, so it can run after the fight is gone, and more
    // than once.
    auto report = [=, older = world.combatData.isOlderMode] { sendReport(type, older, values); };
    // The player's id is stored now and compared when the delay is over, so that a result is not
    // sent for another account.
    auto upload = [=, player = g_client.GetPlayerId()] {
        if (g_client.GetPlayerId() != player) return;  // the player has logged out meanwhile
        // Campaign reports are left out because GetMapMgr repeats those itself; keeping them here
        // too would send them twice. The report is stored before it is sent, so that its answer
        // finds something to clear.
        if (type != CombatTypeMap) *unansweredReport = report;
        ReConnectToCheckViewCallBack.fillOnce(repeatReports);
        report();
    };
    if (delay > 0) director().after(delay, upload);
    else upload();
}

std::shared_ptr<GameScene> singleFight(int combatType, CombatData data) {
    auto world = std::make_shared<GameScene>(combatType);
    world->combatData = std::move(data);
    // The callback is stored in the world itself, so it holds a plain reference. A shared pointer
    // here would make the world own itself, and it would never be deleted.
    world->checkNextRound = [&fight = *world](int losingSide) {
        fight.rate = 1;
        fight.successAnimation(losingSide);
        showResultLayer(fight, losingSide);
    };
    return world;
}

void showResultLayer(GameScene& world, int losingSide) {
    // The argument names the loser, so the player has won if it is the enemy's side.
    const bool finish = losingSide == CardGroupEnemy;
    playEndOfFight(finish);
    // From now on startEnsignAnima refuses to start a skill.
    world.isOver = true;
    // The report waits for the time that the fight still holds the screen, but at least
    // END_SECONDS: 5 seconds left give a delay of 5, while 1 or a time already past gives 2.
    const int64_t held = world.overDelayOsTime - gameTime();
    UploadBattleInfo(world, world.combatData.wayPoint, finish,
                     world.releaseEnsignAtkCount + world.releaseEnsignDefCount, double(std::max(held, END_SECONDS)));
}

void reportAnswered() { *unansweredReport = nullptr; }

// The endless fight is held only weakly. If it no longer exists, nothing is restarted and just the
// refused fight's screen is told to close.
void leaveRefusedFight() {
    // After a fight against a guard boss, the main screen's endless fight continues.
    if (auto run = gStageRun.lock()) run->reStartMapCombat();
    UploadRefused();
}

Reply resultReply(const char* operation, Slot<Value>& slot) {
    // reportAnswered is set for every answer, refusals included, so that a refused report is not
    // sent again after the next reconnection.
    return {.operation = operation,
            .slot = &slot,
            .other = "错误代码：",
            .refusal = leaveRefusedFight,
            .always = reportAnswered};
}

void loadResultUpload() {
    // The operation names must match those in sendReport, and the unit must be the one that sends
    // them, here basicInfo. Otherwise the answer would not reach its callback and the report would
    // stay unanswered.
    registerReplies<basicInfo>(
        {resultReply("arenaUpload", ArenaUploadCallback), resultReply("countryWarUpload", countryWarUploadCallback)});
}
