// The rules of guard bosses, their cities and sweeps, and of the return to the city, for client and server.
#pragma once

#include "modes/campaign/stage_run.h"
#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"

// ---- Guard boss n has the key 1000 + n. `MaxMap2` is the key of the next boss to beat, `MaxMarch` the furthest one
// ever
constexpr int64_t BOSS_KEY = 1000;

inline Row<DekaronRow> guardBoss(int64_t number) { return Repository.Dekaron[STAGE_KEY + number]; }

inline int64_t GetAllDekaronNum() { return int64_t(Repository.Dekaron.ids().size()); }
inline int64_t GetCurrDekaronID(const BasicRecord& player) {
    return std::clamp<int64_t>(player.MaxMap2 - BOSS_KEY, 1, GetAllDekaronNum());
}
inline int64_t GetMaxDeKaronID(const BasicRecord& player) {
    return std::clamp<int64_t>(player.MaxMarch - BOSS_KEY, 1, GetAllDekaronNum());
}
// The number of bosses whose stage the player has passed.
inline int64_t GetCurrMaxDekaronID(const BasicRecord& player) {
    return std::ranges::count_if(Repository.Dekaron.ids(), [&](int64_t id) {
        return Repository.Dekaron[id]->Mission < player.MaxMap - STAGE_KEY;
    });
}

// ---- Cities 1 to 10, with the number of their last boss. The first city has only one boss, and four villages before
// it
constexpr int CITIES = 10, FIRST_VILLAGES = 4;
constexpr std::array<int, CITIES + 1> LAST_BOSS_OF_CITY{0, 1, 4, 7, 10, 14, 19, 23, 28, 32, 36};
constexpr int64_t LAST_BOSS = LAST_BOSS_OF_CITY.back();

constexpr int cityOfBoss(int64_t number) {
    int city = 1;
    while (city < CITIES && number > LAST_BOSS_OF_CITY[size_t(city)]) ++city;
    return city;
}

// The furthest open city. A city opens when the last boss before it is beaten, or when the player has passed the stage
// of that boss.
inline int furthestOpenCity(const BasicRecord& player) {
    return cityOfBoss(
        std::max({player.MaxMarch - BOSS_KEY, player.MaxMap2 - BOSS_KEY, GetCurrMaxDekaronID(player) + 1}));
}

// ---- The sweep, which beats guard bosses without a fight. Its timed event stores when it ends, and the key that
// `MaxMap2` will then have
enum SweepStep { SWEEP_START = 1, SWEEP_COLLECT, SWEEP_AT_ONCE };
// For each boss that a sweep passes: its price in gold coins, its seconds, and the price in diamonds for ending it at
// once.
constexpr int64_t SWEEP_MONEY = 50, SWEEP_SECONDS = 300, SWEEP_DIAMONDS = 20;

// The stage of a boss. After the last boss, the player can march to the last stage.
inline int64_t stageOfGuard(int64_t number) {
    return number > LAST_BOSS ? LAST_STAGE : guardBoss(std::max<int64_t>(number, 1))->Mission;
}
// The stage of the next guard boss that the player hasn't beaten. `MaxMap2` counts bosses from 2000 for players of the
// match-3 mode, so only the last three digits are compared.
inline int64_t nextGuardStage(const BasicRecord& player) {
    return stageOfGuard(std::max(player.MaxMarch % 1000, player.MaxMap2 % 1000));
}

// The stage of the next guard boss whom the army meets while the player is offline. A finished sweep has already beaten
// the bosses before that, even if its rewards aren't claimed yet.
inline int64_t stageOfGuardAhead(const BasicRecord& player, const CooldownRecord* sweep, int64_t now) {
    int64_t next = player.MaxMarch;
    if (sweep && now >= sweep->Flag[SWEEP_END]) next = std::max(next, sweep->Flag[SWEEP_GOAL]);
    return stageOfGuard(next % 1000);
}

// The number of bosses that a new sweep could beat: the player has passed their stages, but hasn't beaten them. Those
// of the running sweep don't count.
inline int64_t guardsToSweep(const BasicRecord& player, const CooldownRecord* sweep = nullptr) {
    const int64_t next = std::max(player.MaxMap2, sweep ? sweep->Flag[SWEEP_GOAL] : 0) - BOSS_KEY;
    return std::max<int64_t>(GetCurrMaxDekaronID(player) - next + 1, 0);
}

inline int64_t sweepAtOncePrice(const CooldownRecord& sweep, const BasicRecord& player) {
    return SWEEP_DIAMONDS * std::max<int64_t>(sweep.Flag[SWEEP_GOAL] - player.MaxMap2, 0);
}

// ---- The return to the city
enum ReturnKind { RETURN_FOR_DIAMONDS = 1, RETURN_PLAIN };
constexpr int64_t RETURN_PRICE = 500;  // price in diamonds of the return that doubles the medals
// The role level from which the return that doubles the medals is offered. Below it the medals aren't worth the price.
constexpr int64_t RETURN_DOUBLES_FROM = 5;
constexpr int64_t RETURN_AFTER = STAGE_KEY + 50;  // players can return to the city after this stage

constexpr int64_t medalBonusPct(int64_t roleLevel) { return std::min<int64_t>(roleLevel * 10, 100); }

struct ReturnMedals {
    int64_t ofStage = 0, bonus = 0;
};
inline ReturnMedals returnMedals(int64_t maxMap, int64_t roleLevel) {
    if (maxMap < RETURN_AFTER) return {};
    const int64_t medals = Repository.Medal[maxMap / 10 * 10]->Number;
    return {medals, medals * medalBonusPct(roleLevel) / 100};
}
