#include "modes/challenges/world_boss_standing.h"

#include "heroes/card_mgr.h"
#include "modes/challenges/world_boss.h"
#include "modes/mode_rewards.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/player_base.h"
#include "quests/guide/gates.h"

static BossFighter bossFighterOf(int64_t id, const Value& row) {
    return {id,
            integer(field(row, "damage")),
            integer(field(row, "fightStrenth")),
            integer(field(row, "playerLv")),
            integer(field(row, "avatarIndex")),
            text(field(row, "playerName"))};
}

void WorldBossStanding::take(const Value& news) {
    const Value &boss = field(at(news, 2), "bossData"), &players = field(at(news, 2), "playerData");
    *this = {.worldBossOpenFlag = integer(at(news, 1)),
             .worldBossEnemyIndex = integer(field(at(news, 2), "index"), 1),
             .WorldBossLv = integer(field(boss, "WorldBossLv")),
             .WorldBossHP = integer(field(boss, "WorldBossHP"), WorldBossHPTab),
             .selfData = bossFighterOf(GetPlayerBase().GetPlayerId(), field(players, "selfData")),
             .selfRank = integer(field(players, "selfRank"))};
    worldBossData->WorldBossHP = WorldBossHP;
    addPage(field(players, "playerData"));
    for (const BossFighter& fighter : worldBossPlayerData) allDamage += fighter.damage;

    // For a player without a rank, the server only sends the damage. The player's name, level and other values are
    // filled in here.
    if (selfRank != 0) return;
    selfData.fightStrenth = GetAllCardsFightStrenthDirect(ArmyType_Normal);
    selfData.playerLv = GetRoleLV();
    selfData.avatarIndex = GetPlayerBase().GetFaceImage();
    selfData.playerName = GetPlayerBase().GetPlayerName();
}

void WorldBossStanding::addPage(const Value& fighters) {
    for (auto& [key, row] : fighters.items()) {
        const int64_t id = std::atoll(key.c_str());
        std::erase_if(worldBossPlayerData, [id](const BossFighter& known) { return known.playerId == id; });
        worldBossPlayerData.push_back(bossFighterOf(id, row));
    }
    std::ranges::stable_sort(worldBossPlayerData, std::greater(), &BossFighter::damage);
}

void WorldBossStanding::turnPages(int64_t pages) {
    _begin = std::max<int64_t>(_begin + pages * BOSS_RANKS_A_PAGE, 1);
    _end = _begin + BOSS_RANKS_A_PAGE - 1;
}

std::string WorldBossStanding::damageAndShare(int64_t damage) const {
    return std::to_string(damage) + "(" + std::to_string(allDamage ? damage * 100 / allDamage : 0) + "%)";
}

bool damageTierIsDue(int tier, int64_t damage) {
    return damage >= WorldBossDamageRewardTab[tier].needs() &&
           valueOfEvent(joinedId(COOL_WORLD_BOSS_REWARD, tier)) != 1;
}

bool signDayIsDue(int day) {
    return day == flagOfEvent(COOL_WORLD_BOSS_SIGN, BOSS_DAYS_CLAIMED) + 1 &&
           day <= flagOfEvent(COOL_WORLD_BOSS_SIGN, BOSS_DAYS_SIGNED);
}

bool fightGoalIsDue(int goal) {
    return valueOfEvent(COOL_WORLD_BOSS) >= WorldBossSignDailyRewardTab[goal].needs() &&
           !GetCooldownMgr().GetCoolDownInfoByID(joinedId(COOL_WORLD_BOSS_DAILY_SIGN, goal));
}

bool damageRewardIsDue() {
    const int64_t damage = flagOfEvent(COOL_WORLD_BOSS, BOSS_DAMAGE);
    for (int tier = 1; tier <= WorldBossDamageRewardTab.size(); ++tier)
        if (damageTierIsDue(tier, damage)) return true;
    return false;
}

bool bossSignRewardIsDue() {
    for (int goal = 1; goal <= WorldBossSignDailyRewardTab.size(); ++goal)
        if (fightGoalIsDue(goal)) return true;
    return signDayIsDue(int(flagOfEvent(COOL_WORLD_BOSS_SIGN, BOSS_DAYS_CLAIMED)) + 1);
}

bool bossRewardWaits() { return whyWorldBossIsShut().empty() && (bossSignRewardIsDue() || damageRewardIsDue()); }
