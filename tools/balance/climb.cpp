// Plays the stage run for the simulated player: their heroes fight stage after stage, and return to the city for a new
// start once they lose too often.
#include "battle/result_upload.h"
#include "modes/campaign/conquest_rules.h"
#include "quests/guide/guide_steps.h"
#include "tools/balance/habits.h"

namespace {

// The stage run has come to a halt after this many defeats within this many stages.
constexpr int64_t HALT_DEFEATS = 4, HALT_STAGES = 5;
constexpr double SPEED_UP = 1.5;

}  // namespace

void Climb::resume() {
    if (player.flags(COOL_DEKARON_CLEAN)[0]) {
        tendEquipment(player);  // makes room in the bag for the sweep's pieces
        player.errand = "guard bosses";
        player.ask(SYS_CITYMAP, "clean", SWEEP_COLLECT);
    }
    reached = std::max(reached, player.stage());
    defeats.clear();  // earlier defeats no longer count, because the player may have grown stronger
    spendIdleGold(player);
}

void Climb::playStage() {
    player.errand = "stages";
    world.rate = player.tries(SYS_BASIC, "setSpeedUp") ? SPEED_UP : 1;
    const int64_t stage = player.stage();
    int kills = 0;
    world.currRound = int(stage);
    world.mapPushKillBossDrop = [&](Card&) { ++kills; };
    const bool won = player.fight(world);
    world.mapPushKillBossDrop = nullptr;
    while (kills-- > 0) player.ask(SYS_MAP, "KillBossDrop", STAGE_KEY + stage);
    const int64_t next = std::clamp<int64_t>(stage + (won ? 1 : -1), 1, LAST_STAGE);
    player.askWith(SYS_MAP, "upload", reportOf(world, STAGE_KEY + next, won, 0));

    reached = std::max(reached, next);
    if (!won) defeats.push_back(reached);
    std::erase_if(defeats, [&](int64_t then) { return then + HALT_STAGES <= reached; });
    followGuide(player);
    if (!won || stage % 5 == 0) spendIdleGold(player);
    fightGuardBosses();
    if (std::ssize(defeats) >= HALT_DEFEATS && player.basic().RookieStep >= STEP_CITY_RETURN) returnToCity();
}

void Climb::fightGuardBosses() {
    constexpr int64_t AGAIN_AFTER = 20;  // after a defeat by a guard boss, the stages to climb before the next try
    player.errand = "guard bosses";
    while (player.basic().RookieStep >= STEP_GUARD_BOSS && player.stage() >= bossFrom) {
        const int64_t key = player.basic().MaxMap2;
        if (key - BOSS_KEY > GetCurrMaxDekaronID(player.basic())) return;
        player.ask(SYS_CITYMAP, "readyGo", key);
        GameScene lair(CombatTypeDekaron);
        lair.MissionID = STAGE_KEY + key - BOSS_KEY;
        lair.rate = world.rate;
        const bool won = player.fight(lair);
        player.askWith(SYS_CITYMAP, "upload", reportOf(lair, key, won, 0));
        if (player.basic().MaxMap2 == key) bossFrom = player.stage() + AGAIN_AFTER;
    }
}

void Climb::returnToCity() {
    ends.push_back(reached);
    reached = 1, bossFrom = 0;
    defeats.clear();
    player.errand = "returns";
    player.ask(SYS_BASIC, "revive", RETURN_PLAIN);
    followGuide(player);
    collectRewards(player);
    goShopping(player);
    regroup(player);
    raiseHeroes(player);
}

void Climb::returnForLevel() {
    if (player.stage() / 100 > player.basic().RoleLV) returnToCity();
}

// Prepares the time until the player's next visit: spends idle gold on the idle tasks, and starts a sweep. In a sweep
// the heroes beat the open guard bosses by themselves.
void Climb::leave() {
    investIdleGold(player);
    player.errand = "guard bosses";
    const int64_t passed = GetCurrMaxDekaronID(player.basic()) - (player.basic().MaxMap2 - BOSS_KEY - 1);
    if (passed > 0 && player.basic().RookieStep > STEP_GUARD_BOSS)
        player.tries(SYS_CITYMAP, "clean", SWEEP_START, passed);
}
