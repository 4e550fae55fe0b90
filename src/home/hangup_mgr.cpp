#include "home/hangup_mgr.h"

#include "battle/stage_run.h"
#include "home/coin_info.h"
#include "home/hangup_rules.h"
#include "modes/campaign/map_mgr.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "runtime/reward_table.h"

static Slot<Value> hangupLevelupCallback, manualHangupCallback, setAutoHangupCallback, setAutoHangupByGoldCallback;

static void request(Slot<Value>& slot, Answered done) {
    slot.fillOnce([done](const Value& extra) {
        if (done) done(extra);
    });
    ShowNetWorking();
}

void hangupMgr::hangupLevelup(int64_t task, int64_t levels, Answered done) const {
    request(hangupLevelupCallback, std::move(done));
    sendServer("hangupLevelup", task, levels);
}
void hangupMgr::manualHangup(int64_t task, Answered done) const {
    request(manualHangupCallback, std::move(done));
    sendServer("manualHangup", task);
}
void hangupMgr::setAutoHangup(int64_t task, Answered done) const {
    request(setAutoHangupCallback, std::move(done));
    sendServer("setAutoHangup", task);
}
void hangupMgr::setAutoHangupByGold(int64_t task, Answered done) const {
    request(setAutoHangupByGoldCallback, std::move(done));
    sendServer("setAutoHangupByGold", task);
}

int64_t hangupMgr::level(int64_t task) const {
    auto found = units.find(task);
    return found == units.end() ? 0 : found->second.level;
}

coin hangupMgr::hangupRewardByLevel(const HangUpRow& task) const {
    return hangupPay(task, level(task.ID), GetBasicInfo().unit.ReviveCount);
}

coin hangupMgr::openingPrice(int64_t task) const {
    coin sum;
    for (auto& [id, before] : units)
        if (id <= task && before.level == 0) sum.addCoin(hangupPrice(*Repository.HangUp[id], 0));
    return sum;
}

coin hangupMgr::hangupReward(const HangUpRow& task, int64_t cycles) const {
    coin earned = hangupRewardByLevel(task);
    earned.multiplyValue(double(cycles));
    GetCoinInfo().addcoin(earned);
    return earned;
}

void hangupMgr::countCycles() {
    const int64_t now = gameTime();
    coin all;
    for (auto& [id, task] : units) {
        if (task.level == 0 || (task.finish && !task.autoHangup)) continue;
        auto row = Repository.HangUp[id];
        const int64_t cycles = row ? (now - task.worktime) / row->Time : 0;
        if (cycles <= 0) continue;
        if (!task.autoHangup) {
            task.finish = 1;
            continue;
        }
        task.worktime += cycles * row->Time;
        all.addCoin(hangupReward(*row, cycles));
    }
    if (all != coin() && onEarned) onEarned(all);
}

// Adds the rewards for an earlier absence to those for the latest one. A player who stays in the town can have several
// absences before the main screen shows their rewards all at once.
static Value withEarlier(Value latest, const Value& earlier) {
    auto sum = [&](const char* key, int64_t more) { latest[key] = integer(field(latest, key)) + more; };
    sum("addedMap", integer(field(earlier, "addedMap")));
    sum("addedMoney", integer(field(earlier, "addedMoney")));
    sum("lastLogoutTime", integer(field(earlier, "lastLogoutTime")) - integer(field(earlier, "returnTime")));
    if (flag(field(earlier, "outOfTime"))) latest["outOfTime"] = true;
    coin gold = coin::create(text(field(latest, "rewardCoin")));
    gold.addCoin(coin::create(text(field(earlier, "rewardCoin"))));
    latest["rewardCoin"] = gold.getcoinstring2();
    for (RewardKind kind : {EQUIP, GOODS})
        for (const Value& found : given(earlier, kind)) latest["rewardTab"][wordOf(kind)].push_back(found);
    return latest;
}

void hangupMgr::onOfflineReward(int64_t error, const Value& extra) {
    if (error == 0 || error == SHOW_AND_RESTART)
        *getOfflineRewardCallback = withEarlier(extra, *getOfflineRewardCallback);
    // Restarts the main screen's fight at its current stage, unless results of fights are still waiting for the
    // server's answer. In that case the client has fought offline and is ahead of the server.
    if (auto run = gStageRun.lock(); error != 0 && run && !GetMapMgr().awaitsAnswers())
        run->reStartMapCombatForground();
}

void hangupMgr::onRevive(int64_t error) { refused(error, {}, "错误代码："); }

void loadHangupMgr() {
    hangupMgr::construct();
    for (const char* records : {"init", "update"}) hangupMgr::registerNotify(records);
    hangupMgr::registerNotify("revive", &hangupMgr::onRevive);
    hangupMgr::registerNotify("getOfflineReward", &hangupMgr::onOfflineReward);
    const char* const OTHER = "错误代码：";
    registerReplies<hangupMgr>({
        {"hangupLevelup", &hangupLevelupCallback, {{TOO_LITTLE, "铜钱不足"}}, OTHER},
        {"manualHangup", &manualHangupCallback, {}, OTHER},
        {"setAutoHangup", &setAutoHangupCallback, {}, OTHER},
        {"setAutoHangupByGold", &setAutoHangupByGoldCallback, {{ERROR_NOTENOUGH_GOLD, "钻石不足"}}, OTHER},
    });
}
