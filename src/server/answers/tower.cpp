// The challenge tower, floor by floor with a line-up of its own.
#include "modes/mode_rewards.h"
#include "profile/feature_gates.h"
#include "server/answers.h"
#include "server/answers/older_tower.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

constexpr int64_t FLOORS = 100000, NO_TRIES = -2;

enum { CLEARED, CLAIMED, TRIES };  // flags of the tower's event

CooldownRecord& tower(Request& request) {
    CooldownRecord* event = refilledEvent(request.player, COOL_ENDLESSTOWER_FLOOR);
    request.need(event && CheckOpenTower(request.player.basic.read(), true));
    return *event;
}

void towerData(Request& request) {
    const int64_t floor = request.integer(1);
    request.need(floor == tower(request).Flag[CLEARED] + 1 && floor <= TOWER_TOP_FLOOR, ERROR_INDEX);
    Value enemies = Value::array();
    for (int id : Repository.Tower[FLOORS + floor]->CardID)
        if (id) enemies.push_back(id);
    request.extra["data"] = {{"selfCardNum", 6}, {"selfCountry", 0}, {"selfStar", 1}, {"enemyCard", enemies}};
}

void towerReadyGo(Request& request) {
    if (!request.argument(2).is_null()) return climbReadyGo(request);
    const int64_t floor = request.integer(1);
    auto& flag = tower(request).Flag;
    request.need(floor == flag[CLEARED] + 1 && floor <= TOWER_TOP_FLOOR, ERROR_INDEX);
    request.need(flag[TRIES] > 0, NO_TRIES);
    --flag[TRIES];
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
        // A floor that was begun in the last season opens none in this one.
        if (int64_t& cleared = tower(request).Flag[CLEARED]; floor == cleared + 1) cleared = floor;
        request.player.basic->TowerHistory = std::max(request.player.basic.read().TowerHistory, floor);
    });
}

void towerReward(Request& request) {
    if (request.argument(1).is_null()) return climbReward(request);
    auto& flag = tower(request).Flag;
    const int64_t floor = request.integer(1);
    request.need(floor == flag[CLAIMED] + 1 && floor <= flag[CLEARED], -2);
    ++flag[CLAIMED];
    request.rewardDrop(Repository.Tower[FLOORS + floor]->Display);
}

}  // namespace

void loadTowerAnswers() {
    answer(SYS_BASIC, "towerData", towerData);
    answer(SYS_BASIC, "towerReadyGo", towerReadyGo);
    answer(SYS_BASIC, "towerUpload", towerUpload);
    answer(SYS_BASIC, "towerReward", towerReward);
}
