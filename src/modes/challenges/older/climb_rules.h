// Rules of the older, endless tower, for screen and server.
#pragma once

#include "heroes/hero_constants.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown_record.h"
#include "runtime/repository.h"

// The challenge tower's event counts otherwise, so this tower has its own.
constexpr int64_t COOL_ENDLESSTOWER_CLIMB = 10206;
enum { CLIMB_FLOOR, CLIMB_REWARD_WAITS, CLIMB_INSPIRATIONS, CLIMB_SWEEP_TARGET };  // its flags

constexpr int64_t CLIMB_FIGHTS_A_DAY = 2, CLIMB_SWEEP_SECONDS = 30;  // both for each floor
enum InspirePayment { INSPIRE_WITH_MONEY = 1, INSPIRE_WITH_GOLD };

// Above the top that one stands in.
inline const TowerRow& climbFloor(int64_t floor) {
    return *Repository.Tower[100000 + std::clamp<int64_t>(floor, 1, TOWER_TOP_FLOOR)];
}

// The rows of stats that so many inspirations add to health and attack.
inline std::array<int, 2> inspiredStats(int64_t floor, int64_t inspirations) {
    if (inspirations < 1) return {InvalidStatsID, InvalidStatsID};
    return {climbFloor(floor).StatsID1 + int(inspirations) - 1, climbFloor(floor).StatsID2 + int(inspirations) - 1};
}

struct SweepReach {
    int64_t lastFloor, price;  // below the first floor where not even that can be paid
};
inline SweepReach sweepReach(int64_t floor, int64_t best, int64_t money) {
    SweepReach reach{floor - 1, 0};
    while (reach.lastFloor < best && reach.price + climbFloor(reach.lastFloor + 1).Consume <= money)
        reach.price += climbFloor(++reach.lastFloor).Consume;
    return reach;
}

// Diamonds that end a sweep at once.
inline int64_t sweepFinishPrice(int64_t floor, int64_t target) {
    int64_t price = 0;
    for (; floor <= target; ++floor) price += climbFloor(floor).SweepDiamond;
    return price;
}
