// The rules of the town's endless tower, for client and server.
#pragma once

#include "heroes/hero_constants.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown_record.h"
#include "runtime/repository.h"

// The timed event that stores a player's progress in the endless tower. The challenge tower has an event of its own,
// because its flags have another meaning.
constexpr int64_t COOL_ENDLESSTOWER_CLIMB = 10206;
// The values that the flags of the event COOL_ENDLESSTOWER_CLIMB store.
enum { CLIMB_FLOOR, CLIMB_REWARD_WAITS, CLIMB_INSPIRATIONS, CLIMB_SWEEP_TARGET };

// The number of fights that a player has on each floor per day, and the seconds that a sweep takes for each floor.
constexpr int64_t CLIMB_FIGHTS_A_DAY = 2, CLIMB_SWEEP_SECONDS = 30;
enum InspirePayment { INSPIRE_WITH_MONEY = 1, INSPIRE_WITH_GOLD };

// Returns the row of a floor; the top floor for higher numbers.
inline const TowerRow& climbFloor(int64_t floor) {
    return *Repository.Tower[100000 + std::clamp<int64_t>(floor, 1, TOWER_TOP_FLOOR)];
}

// Returns the rows of the Stats table with the bonuses to hit points and attack that the player has bought as
// inspirations.
inline std::array<int, 2> inspiredStats(int64_t floor, int64_t inspirations) {
    if (inspirations < 1) return {InvalidStatsID, InvalidStatsID};
    return {climbFloor(floor).StatsID1 + int(inspirations) - 1, climbFloor(floor).StatsID2 + int(inspirations) - 1};
}

struct SweepReach {
    // The last floor that a sweep reaches, and its price. `lastFloor` is below the first floor if the player can't pay
    // for any.
    int64_t lastFloor, price;
};
inline SweepReach sweepReach(int64_t floor, int64_t best, int64_t money) {
    SweepReach reach{floor - 1, 0};
    while (reach.lastFloor < best && reach.price + climbFloor(reach.lastFloor + 1).Consume <= money)
        reach.price += climbFloor(++reach.lastFloor).Consume;
    return reach;
}

// The price in diamonds for ending a sweep at once.
inline int64_t sweepFinishPrice(int64_t floor, int64_t target) {
    int64_t price = 0;
    for (; floor <= target; ++floor) price += climbFloor(floor).SweepDiamond;
    return price;
}
