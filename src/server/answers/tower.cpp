// The server's side of the challenge tower, which is climbed floor by floor with a line-up of its own.
#include "items/drops.h"
#include "modes/challenges/attempts.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "profile/vip_privileges.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/answers/older_tower.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

constexpr int64_t FLOORS = 100000;

CooldownRecord& tower(Request& request) {
    CooldownRecord* event = refilledEvent(request.player, COOL_ENDLESSTOWER_FLOOR);
    request.need(event && CheckOpenTower(request.player.basic.read(), true));
    return *event;
}

int64_t& bestFloor(ServerPlayer& player) { return player.event(COOL_TOWER_BEST, COOLDOWN_INFI).value(); }

void towerData(Request& request) {
    const int64_t floor = request.integer(1);
    request.need(floor == tower(request).Flag[TOWER_CLEARED] + 1 && floor <= TOWER_TOP_FLOOR, ERROR_INDEX);
    Value enemies = Value::array();
    for (int id : Repository.Tower[FLOORS + floor]->CardID)
        if (id) enemies.push_back(id);
    request.extra["data"] = {{"selfCardNum", 6}, {"selfCountry", 0}, {"selfStar", 1}, {"enemyCard", enemies}};
}

void towerReadyGo(Request& request) {
    if (!request.argument(2).is_null()) return climbReadyGo(request);
    const int64_t floor = request.integer(1);
    auto& flag = tower(request).Flag;
    request.need(floor == flag[TOWER_CLEARED] + 1 && floor <= TOWER_TOP_FLOOR, ERROR_INDEX);
    request.need(flag[TOWER_TRIES] > 0, NO_TOWER_FIGHTS);
    --flag[TOWER_TRIES];
    openFight(request, "tower", ArmyType_Tower, floor);
    request.extra["floor"] = floor;
}

void towerUpload(Request& request) {
    closeFight(request, "tower", 4, [&](const Value& about, bool honest) {
        const int64_t floor = integer(about.is_object() ? field(about, "climb") : about);
        const bool won = honest && flag(request.argument(2)) && request.integer(1) == floor;
        request.extra = {{"finished", won}, {"floor", floor}};
        if (!won) return;
        if (about.is_object()) return climbWon(request, floor);
        // If the player entered this tower floor in the last season, the victory doesn't count in the new one.
        if (int64_t& cleared = tower(request).Flag[TOWER_CLEARED]; floor == cleared + 1) cleared = floor;
        int64_t& best = bestFloor(request.player);
        best = std::max(best, floor);
    });
}

void towerReward(Request& request) {
    if (request.argument(1).is_null()) return climbReward(request);
    auto& flag = tower(request).Flag;
    const int64_t floor = request.integer(1);
    request.need(floor == flag[TOWER_CLAIMED] + 1 && floor <= flag[TOWER_CLEARED], NO_TOWER_REWARD);
    ++flag[TOWER_CLAIMED];
    for (int times = GetTowerOpenDouble(request.player.basic.read()) ? 2 : 1; times > 0; --times)
        request.rewardDrop(Repository.Tower[FLOORS + floor]->Display);
    request.sumUpRewards();
}

// Sends a mail with the rewards of the floors that the player may skip in the new season.
void payPassedFloors(Server& server, ServerPlayer& player) {
    const CooldownRecord* last = player.events.read(COOL_ENDLESSTOWER_FLOOR);
    const int64_t passed = towerSeasonStart(bestFloor(player));
    if (!last || !last->endedBefore(serverNow()) || passed == 0) return;
    std::map<std::pair<RewardKind, int64_t>, int64_t> sums;
    for (int64_t floor = 1; floor <= passed; ++floor)
        for (const Reward& reward : rollDrop(Repository.Tower[FLOORS + floor]->Display, server.random))
            sums[{reward.kind, reward.id}] += reward.count;
    std::vector<Reward> rewards;
    const int64_t times = GetTowerOpenDouble(player.basic.read()) ? 2 : 1;
    for (auto& [what, count] : sums) rewards.push_back({what.first, what.second, count * times});
    sendRewards(player, "挑战塔新赛季",
                "主公威名远播，前" + std::to_string(passed) + "层不战而降，奖励在此，请从第" +
                    std::to_string(passed + 1) + "层继续挑战。",
                rewards);
}

// Separates the two towers' records, which older builds kept together in `TowerHistory`. If the player never won in the
// town's tower, the value belongs to the challenge tower alone.
void partTowers(ServerPlayer& player) {
    const BasicRecord& basic = player.basic.read();
    if (basic.TowerHistory == 0 || player.event(COOL_TOWER_BEST)) return;
    bestFloor(player) = basic.TowerHistory;
    if (basic.HistoryTime == 0) player.basic->TowerHistory = 0;
}

}  // namespace

void loadTowerAnswers() {
    answer(SYS_BASIC, "towerData", towerData);
    answer(SYS_BASIC, "towerReadyGo", towerReadyGo);
    answer(SYS_BASIC, "towerUpload", towerUpload);
    answer(SYS_BASIC, "towerReward", towerReward);
    everyDay(payPassedFloors);
    everyLoad(partTowers);
}
