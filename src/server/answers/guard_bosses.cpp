// The guard bosses of the conquest map: the fights against them, the sweep that beats them without a fight if the
// player has already passed their stages, and the list of players who have beaten them.
#include "server/answers/guard_bosses.h"

#include "items/code_words.h"
#include "items/drops.h"
#include "modes/campaign/city_map_record.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/army_record.h"
#include "profile/feature_gates.h"
#include "server/answers.h"
#include "server/fights.h"
#include "server/player_profile.h"
#include "server/server.h"

void KeptKill::registerKeys(Keys<KeptKill>& keys) {
    keys.registerKey("time", &KeptKill::time);
    keys.registerKey("fight", &KeptKill::strength);
}
void BossNotes::registerKeys(Keys<BossNotes>& keys) { keys.registerKey("bossKills", &BossNotes::kills); }

namespace {

int64_t bossStage(int64_t key) { return Repository.Dekaron[STAGE_KEY + key - BOSS_KEY]->Mission; }

// Returns the ways to grow stronger that the screen suggests after a defeat. Equipment isn't among them, because it
// doesn't count against guard bosses.
Value waysToGrow(const ServerPlayer& player) {
    enum { DRAGON_SOUL = 1, HEROES };
    Value ways = Value::array({HEROES});
    if (CheckOpenEnsign(player.basic.read())) ways.push_back(DRAGON_SOUL);
    return ways;
}

// Moves the player on to the boss at `key`, which is one past the last if all are beaten. Each of the first twenty
// bosses gives a gift code once.
void advanceTo(Request& request, int64_t key) {
    ServerPlayer& player = request.player;
    for (int64_t boss = player.basic.read().MaxMarch; boss < key; ++boss)
        if (boss - BOSS_KEY <= int64_t(CODE_WORDS.size())) request.reward({FIRST_CODE_GOODS + boss - BOSS_KEY - 1, 1});
    player.basic->MaxMap2 = key;
    player.basic->MaxMarch = std::max(player.basic.read().MaxMarch, key);
    for (int64_t boss = BOSS_KEY + 1; boss <= std::min(key, BOSS_KEY + LAST_BOSS); ++boss)
        if (!player.cityMaps.has(boss)) player.cityMaps.add({boss});
}

// Removes old victories over guard bosses. The first victory over each boss and the latest two are kept.
void forgetOldKills(ServerPlayer& player) {
    constexpr int KEPT = 3;
    for (auto& [boss, kills] : player.notes.of<BossNotes>().kills)
        if (kills.size() > KEPT) kills.erase(kills.begin() + 1, kills.end() - (KEPT - 1));
}

void guardBossReadyGo(Request& request) {
    const BasicRecord& basic = request.player.basic.read();
    const int64_t key = request.integer(1);
    request.need(key == basic.MaxMap2 && key <= BOSS_KEY + LAST_BOSS, ERROR_INDEX);
    request.need(basic.MaxMap >= STAGE_KEY + bossStage(key));
    openFight(request, "guardBoss", 0, {{"key", key}, {"since", request.now}});
    request.extra["mapId"] = key;
}

void guardBossUpload(Request& request) {
    const Value& result = request.table(1);
    closeFight(request, "guardBoss", 0, [&](const Value& about, bool) {
        ServerPlayer& player = request.player;
        const int64_t key = integer(field(about, "key")), seconds = request.now - integer(field(about, "since"));
        const auto boss = Repository.Dekaron[STAGE_KEY + key - BOSS_KEY];
        const auto least = shortestVictory(player, boss->MonsterID, boss->StatsLv);
        // A victory counts as lost if the heroes can't have won so fast, even with the speed-up. It also counts as lost
        // if a sweep or a return to the city has moved the player on since the fight began.
        const bool possible = key == player.basic.read().MaxMap2 && least && *least <= double(seconds + 1) * 1.5;
        const bool won = flag(field(result, "finish")) && integer(field(result, "wayPoint")) == key && possible;
        request.own = key;
        request.extra = {
            {"wayPoint", key}, {"finished", won}, {"rewardTab", won ? Value::object() : waysToGrow(player)}};
        if (!won) return;
        request.rewardDrop(boss->DisplayID);
        player.notes.of<BossNotes>().kills[key - BOSS_KEY].push_back(
            {request.now, player.armies.read(ArmyType_Normal)->fightStrenth});
        forgetOldKills(player);
        advanceTo(request, key + 1);
    });
}

// ---- The sweep, which beats guard bosses without a fight if the stage run has already passed them

// Gives the player the rewards of all guard bosses up to the sweep's goal, and moves the player past them. Refuses the
// request while the bag has no room for the equipment among the rewards. There are never more pieces than the smallest
// bag has places.
void paySweep(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t next = player.basic.read().MaxMap2, end = player.event(COOL_DEKARON_CLEAN)->Flag[SWEEP_GOAL];
    std::vector<Reward> rewards;
    for (int64_t key = next; key < end; ++key)
        std::ranges::copy(rollDrop(Repository.Dekaron[STAGE_KEY + key - BOSS_KEY]->DisplayID, request.server.random),
                          std::back_inserter(rewards));
    request.needPlaces(rewards);
    request.reward(rewards);
    player.events.remove(COOL_DEKARON_CLEAN);
    advanceTo(request, std::max(end, next));
    request.sumUpRewards();
}

void guardBossClean(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t step = request.integer(1), next = player.basic.read().MaxMap2;
    CooldownRecord* sweep = player.event(COOL_DEKARON_CLEAN);
    if (step == SWEEP_START) {
        const int64_t count = request.integer(2), end = next + count;
        if (sweep) request.refuse(ERROR_KNOWN, "正在扫荡中");
        request.need(count >= 1 && end <= BOSS_KEY + LAST_BOSS + 1 &&
                         player.basic.read().MaxMap > STAGE_KEY + bossStage(end - 1),
                     ERROR_INDEX);
        if (player.basic.read().Money < SWEEP_MONEY * count) request.refuse(ERROR_NOTENOUGH_MONEY, "金币不足");
        request.payMoney(SWEEP_MONEY * count);
        player.event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {end, request.now + SWEEP_SECONDS * count};
    } else {
        request.need((step == SWEEP_COLLECT || step == SWEEP_AT_ONCE) && sweep, ERROR_INDEX);
        if (step == SWEEP_COLLECT && request.now < sweep->Flag[SWEEP_END]) request.refuse(ERROR_KNOWN, "扫荡尚未结束");
        // The sweep may have ended although a client whose clock is behind still offers its end for diamonds.
        if (step == SWEEP_AT_ONCE && request.now < sweep->Flag[SWEEP_END]) {
            const int64_t price = sweepAtOncePrice(*sweep, player.basic.read());
            if (player.basic.read().Gold < price) request.refuse(ERROR_NOTENOUGH_GOLD, "钻石不足");
            request.payDiamonds(price);
        }
        paySweep(request);
    }
    request.extra["Flag"] = step;
}

// Lists victories over a boss, the earliest first: those of some simulated players who have passed the boss's stage,
// the first victories of other real players, and the player's own.
void record(Request& request) {
    constexpr size_t SIMULATED = 3, OTHERS = 20;
    constexpr int64_t SECONDS_A_STAGE = 61;  // seconds that a simulated player needs for a stage
    const int64_t boss = request.integer(1);
    request.need(boss >= 1 && boss <= LAST_BOSS, ERROR_INDEX);
    Population& population = request.server.population;
    std::vector<Value> kills;
    auto add = [&](const std::string& name, int64_t time, int64_t strength) {
        kills.push_back({{"playerName", name}, {"time", time}, {"fight", strength}});
    };
    auto sort = [&] {
        std::ranges::stable_sort(kills, {}, [](const Value& one) { return integer(field(one, "time")); });
    };
    for (int place = SIMULATED_PLAYERS - 1; place >= 0 && kills.size() < SIMULATED; place -= 37) {
        const ProfilePtr one = population.simulated(place);
        if (one->stage < bossStage(BOSS_KEY + boss)) break;
        // Simulated players start shortly after the world began, the strongest first.
        const int64_t setOut = population.began() + (SIMULATED_PLAYERS - place) * 59;
        const int64_t time = setOut + bossStage(BOSS_KEY + boss) * SECONDS_A_STAGE;
        if (time > request.now) break;
        add(one->name, time, one->strength);
    }
    for (const ProfilePtr& one : population.real())
        if (auto first = one->firstKills.find(boss); first != one->firstKills.end() && one->id != request.player.id)
            add(one->name, first->second.time, first->second.strength);
    sort();
    kills.resize(std::min(kills.size(), OTHERS));
    for (const KeptKill& own : request.player.notes.read<BossNotes>().kills.get(boss))
        add(request.player.base.read().playerName, own.time, own.strength);
    sort();
    request.extra["result"] = kills;
}

}  // namespace

void endSweepBeforeReturn(Request& request) {
    const CooldownRecord* sweep = request.player.event(COOL_DEKARON_CLEAN);
    if (!sweep) return;
    if (request.now >= sweep->Flag[SWEEP_END]) paySweep(request);
    else request.player.events.remove(COOL_DEKARON_CLEAN);
}

void loadGuardBossAnswers() {
    answer(SYS_CITYMAP, "readyGo", guardBossReadyGo);
    answer(SYS_CITYMAP, "upload", guardBossUpload);
    answer(SYS_CITYMAP, "clean", guardBossClean);
    answer(SYS_CITYMAP, "record", record);
    everyLoad(forgetOldKills);
}
