// The simulated player's fights in the challenge hub: arena, trials, tower and world boss.
#include "battle/fight_setups.h"
#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "items/goods_record.h"
#include "modes/challenges/trial_rules.h"
#include "modes/challenges/world_boss.h"
#include "modes/challenges/world_boss_rules.h"
#include "profile/feature_gates.h"
#include "tools/balance/habits.h"

bool fightAndReport(Player& player, int combatType, CombatData data, SystemId system, const char* upload,
                    int64_t wayPoint) {
    GameScene world(combatType);
    world.combatData = std::move(data);
    const bool won = player.fight(world);
    if (world.combatData.armyIndex) CheckCardsBeforeFighting(world.combatData.armyIndex);
    player.askWith(system, upload, reportOf(world, wayPoint, won, 0));
    return won;
}

// ---- Arena

bool fightInArena(Player& player) {
    player.errand = "arena";
    const Value opponent = player.ask(SYS_BASIC, "getArenaOpponent", false);
    if (!player.tries(SYS_BASIC, "arenaReadyGo", at(opponent, 1))) return false;
    return fightAndReport(player, CombatTypeArena,
                          {.rankInfo = opponent, .seqData = number(field(player.answer, "currTime"))}, SYS_BASIC,
                          "arenaUpload");
}

void visitArena(Player& player) {
    constexpr int FIGHTS = 3;
    for (int n = 0; n < FIGHTS && player.basic().RookieStep > STEP_CLAIM_ARENA; ++n) fightInArena(player);
}

// ---- Trials

bool fightTrial(Player& player, int family, int level) {
    player.errand = "trials";
    const int64_t id = trialId(family, level);
    player.ask(SYS_INSTANCE, "FBreadyGo", id, level);
    return fightAndReport(player, CombatTypeInstance, trialCombatData(int(id)), SYS_INSTANCE, "FBUpload");
}

// Plays the trials. First the player draws multipliers until the rewards are tripled. Then they spend all tries on the
// highest level won so far. At last they fight the next levels, which cost no tries.
void visitTrials(Player& player) {
    constexpr int64_t TRIPLE = 300, MOST_DRAWS = 10;
    if (player.basic().RookieStep <= STEP_CLAIM_TRIAL) return;
    for (int family = 1; family <= TRIAL_FAMILIES && CheckOpenTrial(player.basic(), family); ++family) {
        auto record = [&](int level) { return player.records().instances.read(trialId(family, level)); };
        auto triesLeft = [&] { return trialTriesLeft(*record(1), serverNow()); };
        if (triesLeft() == 0) continue;
        player.errand = "trial multipliers";
        for (int n = 0; n < MOST_DRAWS && player.flags(COOL_FB1_REWARD_LV + family - 1)[0] < TRIPLE; ++n)
            player.tries(SYS_INSTANCE, "FBRefresh", family, 1);
        int won = 0;
        while (won < trialLevels(family) && record(won + 1)->Level > 0) ++won;
        while (won > 0 && triesLeft() > 0) fightTrial(player, family, won);
        while (won < trialLevels(family) && fightTrial(player, family, won + 1)) ++won;
    }
}

// ---- Tower

void lineUpFor(Player& player, int64_t army) {
    player.ask(SYS_ARMY, "setArmyData", army, player.records().armies.read(player.army)->CardID);
}

bool fightInTower(Player& player) {
    player.errand = "tower";
    const int64_t floor = player.flags(COOL_ENDLESSTOWER_FLOOR)[0] + 1;
    if (!player.tries(SYS_BASIC, "towerReadyGo", floor)) return false;
    if (!fightAndReport(player, CombatTypeTower, towerCombatData(int(floor)), SYS_BASIC, "towerUpload")) return false;
    player.ask(SYS_BASIC, "towerReward", floor);
    return true;
}

void visitTower(Player& player) {
    if (player.basic().RookieStep <= STEP_CLAIM_TOWER) return;
    lineUpFor(player, ArmyType_Tower);
    while (fightInTower(player)) {
    }
}

// ---- World boss

// Fights the world boss once a day. The fight takes an entry stone. Players without one buy it if they can spare the
// diamonds.
int64_t visitWorldBoss(Player& player) {
    if (!CheckOpenWorldBoss(player.basic())) return 0;
    player.errand = "world boss";
    while (player.tries(SYS_INSTANCE, "worldBossSevenDaySign")) {
    }
    while (player.tries(SYS_PACKAGE, "synthesize", STONE_SHARD)) {
    }
    const bool fought = player.flags(COOL_WORLD_BOSS)[0] > 0;
    if (!fought && player.goods(BOSS_ENTRY_STONE) == 0 && spareDiamonds(player) >= bossStonePrice(0))
        player.ask(SYS_PACKAGE, "buy", BOSS_ENTRY_STONE, 1);

    auto news = [&] { return at(player.ask(SYS_INSTANCE, "getWorldBossInfo"), 2); };
    if (!fought && player.tries(SYS_INSTANCE, "WorldBossReadyGo")) {
        const Value boss = field(news(), "bossData");
        worldBossData->WorldBossHP = integer(field(boss, "WorldBossHP"));
        fightAndReport(player, CombatTypeWorldBoss,
                       worldBossCombatData(worldBossStep(integer(field(boss, "WorldBossLv"))) - 1), SYS_INSTANCE,
                       "WorldBossUpload");
        player.victories[player.errand] += flag(field(player.answer, "finish"));  // any damage counts as a victory
        player.tries(SYS_INSTANCE, "worldBossRewardDir");
        player.tries(SYS_INSTANCE, "worldBossDailySign", 1);
    }
    return integer(field(field(news(), "playerData"), "selfRank"));
}
