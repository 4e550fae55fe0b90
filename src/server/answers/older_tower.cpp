#include "server/answers/older_tower.h"

#include "modes/challenges/attempts.h"
#include "modes/challenges/older/climb_rules.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/vip_privileges.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/answers/welfare.h"
#include "server/fights.h"

namespace {

auto& climbOf(ServerPlayer& player) {
    auto& climb = player.event(COOL_ENDLESSTOWER_CLIMB, COOLDOWN_INFI).Flag;
    climb[CLIMB_FLOOR] = std::max<int64_t>(climb[CLIMB_FLOOR], 1);
    return climb;
}

// Returns the state of the player's climb in the endless tower. Refuses the request while a reward waits to be claimed
// or a sweep runs.
auto& restingClimb(Request& request) {
    needBuilding(request, Building_WJZT);
    auto& climb = climbOf(request.player);
    request.need(!climb[CLIMB_REWARD_WAITS] && request.player.basic.read().TowerCleanTime == 0);
    return climb;
}

void moveToFloor(ServerPlayer& player, int64_t floor) {
    climbOf(player) = {floor};
    player.today(COOL_ENDLESSTOWER_COUNT).value() = 0;
}

void payFloor(Request& request, int64_t floor) {
    for (int times = GetTowerOpenDouble(request.player.basic.read()) ? 2 : 1; times > 0; --times)
        for (int drop : climbFloor(floor).Drop) request.rewardDrop(drop);
    request.sumUpRewards();
}

void inspireClimb(Request& request) {
    auto& climb = restingClimb(request);
    const TowerRow& floor = climbFloor(climb[CLIMB_FLOOR]);
    const int64_t payment = request.integer(1);
    request.need(payment == INSPIRE_WITH_MONEY || payment == INSPIRE_WITH_GOLD, ERROR_INDEX);
    request.need(climb[CLIMB_FLOOR] <= TOWER_TOP_FLOOR && climb[CLIMB_INSPIRATIONS]++ < floor.Inspire);
    payment == INSPIRE_WITH_MONEY ? request.payMoney(floor.GoldConsume) : request.payDiamonds(floor.DiamondConsume);
    request.extra["success"] = true;
}

void resetClimb(Request& request) {
    restingClimb(request);
    request.need(!request.player.event(COOL_ENDLESSTOWER_RESET));
    request.player.today(COOL_ENDLESSTOWER_RESET);  // marks today's reset of the tower as used
    moveToFloor(request.player, 1);
}

void startClimbSweep(Request& request) {
    auto& climb = restingClimb(request);
    BasicRecord& basic = *request.player.basic;
    const SweepReach reach = sweepReach(climb[CLIMB_FLOOR], basic.TowerHistory, basic.Money);
    request.need(reach.lastFloor >= climb[CLIMB_FLOOR]);
    request.payMoney(reach.price);
    climb[CLIMB_SWEEP_TARGET] = reach.lastFloor;
    basic.TowerCleanTime = request.now + CLIMB_SWEEP_SECONDS * (reach.lastFloor - climb[CLIMB_FLOOR] + 1);
}

// Ends a sweep of the endless tower and pays the rewards of its floors. Ending the sweep early costs diamonds; the
// request must then name the right price.
void endClimbSweep(Request& request) {
    BasicRecord& basic = *request.player.basic;
    const int64_t first = climbOf(request.player)[CLIMB_FLOOR], last = climbOf(request.player)[CLIMB_SWEEP_TARGET];
    request.need(basic.TowerCleanTime != 0);
    if (request.now < basic.TowerCleanTime) {
        request.need(request.integer(2, 0) == sweepFinishPrice(first, last));
        request.payDiamonds(sweepFinishPrice(first, last));
    }
    basic.TowerCleanTime = 0;
    for (int64_t floor = first; floor <= last; ++floor) payFloor(request, floor);
    countWelfare(request.player, WELFARE_TOWER, std::max<int64_t>(last - first + 1, 0));
    moveToFloor(request.player, std::max(first, last + 1));
}

void sweepClimb(Request& request) { request.integer(1) == 1 ? startClimbSweep(request) : endClimbSweep(request); }

}  // namespace

void climbReadyGo(Request& request) {
    ServerPlayer& player = request.player;
    const auto climb = restingClimb(request);
    const int64_t floor = request.integer(1);
    request.need(floor == climb[CLIMB_FLOOR] && floor <= TOWER_TOP_FLOOR, ERROR_INDEX);
    request.need(player.today(COOL_ENDLESSTOWER_COUNT).value()++ < CLIMB_FIGHTS_A_DAY, NO_TOWER_FIGHTS);
    request.payMoney(climbFloor(floor).Consume);
    player.event(COOL_ENDLESSTOWER_FOR_ROOKIE, COOLDOWN_INFI).Flag[MODE_FOUGHT] = 1;
    openFight(request, "tower", ArmyType_Tower, {{"climb", floor}});
    const auto [health, attack] = inspiredStats(floor, climb[CLIMB_INSPIRATIONS]);
    request.extra.update({{"floor", floor}, {"extStatsID1", health}, {"extStatsID2", attack}});
}

void climbWon(Request& request, int64_t floor) {
    ServerPlayer& player = request.player;
    auto& climb = climbOf(player);
    if (floor != climb[CLIMB_FLOOR] || player.basic.read().TowerCleanTime != 0)
        return;  // since this fight began, the player has restarted the climb or begun a sweep
    climb[CLIMB_REWARD_WAITS] = 1;
    if (floor <= player.basic.read().TowerHistory) return;
    player.basic->TowerHistory = floor;
    player.basic->HistoryTime = request.now;
    request.rewardDrop(climbFloor(floor).FirstDrop);
    request.extra["rewardsTab"] = rewardTriples(field(request.extra, "rewardTab"));
}

void climbReward(Request& request) {
    const auto climb = climbOf(request.player);
    request.need(climb[CLIMB_REWARD_WAITS] == 1, NO_TOWER_REWARD);
    payFloor(request, climb[CLIMB_FLOOR]);
    moveToFloor(request.player, climb[CLIMB_FLOOR] + 1);
    request.player.event(COOL_ENDLESSTOWER_FOR_ROOKIE, COOLDOWN_INFI).Flag[MODE_REWARDED] = 1;
}

void loadOlderTowerAnswers() {
    answer(SYS_BASIC, "inspire", inspireClimb);
    answer(SYS_BASIC, "resetTower", resetClimb);
    answer(SYS_BASIC, "towerClean", sweepClimb);
}
