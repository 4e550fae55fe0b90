#include "server/answers/idle_growth.h"

#include "home/hangup_record.h"
#include "home/hangup_rules.h"
#include "items/drops.h"
#include "modes/campaign/conquest_rules.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "server/answers/stage_run.h"
#include "server/server.h"
#include "shop/recharge_table.h"

namespace {

// ---- Cycles of idle tasks, each of which earns idle gold

// Ends the cycles that automatic tasks have completed by `now`, and returns what they have earned.
coin takeCycles(ServerPlayer& player, int64_t now) {
    coin earned;
    for (auto& [id, task] : player.hangups.all()) {
        if (task.level == 0 || !task.autoHangup) continue;
        auto row = Repository.HangUp[id];
        const int64_t counted = std::max<int64_t>(now - task.worktime, 0), cycles = counted / row->Time;
        if (cycles == 0) continue;
        coin pay = hangupPay(*row, task.level, player.basic.read().ReviveCount);
        pay.multiplyValue(double(cycles));
        earned.addCoin(pay);
        player.hangups[id].worktime = now - counted % row->Time;
    }
    return earned;
}

void give(ServerPlayer& player, const coin& amount) {
    coin balance = coin::create(player.coin.read().coin);
    balance.addCoin(amount);
    player.coin->coin = balance.getcoinstring2();
}

// ---- Opening, upgrading and automating idle tasks

HangupRecord& namedTask(Request& request) { return request.player.hangups[request.integer(1)]; }

void levelUp(Request& request) {
    HangupRecord& task = namedTask(request);
    const int64_t levels = request.integer(2);
    auto row = Repository.HangUp[task.hangupID];
    request.need(levels >= 1 && levels <= HangupMaxLevel - task.level, ERROR_INDEX);
    countIdleGold(request.player, request.now);
    if (task.level == 0) {
        // Opening an idle task costs only the task's own price. But the player must have enough idle gold to open all
        // closed tasks before it, too.
        request.need(levels == 1, ERROR_INDEX);
        coin all;
        for (auto& [id, before] : request.player.hangups.all())
            if (id <= task.hangupID && before.level == 0) all.addCoin(hangupPrice(*Repository.HangUp[id], 0));
        request.need(coin::create(request.player.coin.read().coin).compareCoin(all) >= 0, TOO_LITTLE);
        task.worktime = request.now;
    }
    request.payCoin(hangupPrice(*row, task.level, levels));
    task.level += levels;
}

void harvest(Request& request) {
    HangupRecord& task = namedTask(request);
    auto row = Repository.HangUp[task.hangupID];
    request.need(task.level > 0 && !task.autoHangup && request.now - task.worktime >= row->Time);
    countIdleGold(request.player, request.now);
    give(request.player, hangupPay(*row, task.level, request.player.basic.read().ReviveCount));
    task.worktime = request.now;
    task.finish = 0;
    request.player.hangups.resend(task.hangupID);
}

// Makes an idle task automatic. If a completed cycle waits for its harvest, it is paid now.
void automate(Request& request, HangupRecord& task) {
    request.need(task.level > 0 && !task.autoHangup);
    countIdleGold(request.player, request.now);
    auto row = Repository.HangUp[task.hangupID];
    if (request.now - task.worktime >= row->Time) {
        give(request.player, hangupPay(*row, task.level, request.player.basic.read().ReviveCount));
        task.worktime = request.now;
    }
    task.autoHangup = 1;
    task.finish = 0;
    request.player.hangups.resend(task.hangupID);
}

void automateForGold(Request& request) {
    HangupRecord& task = namedTask(request);
    automate(request, task);
    request.payCoin(tableCoin(Repository.HangUp[task.hangupID]->AutomaticConsume));
}

void automateForDiamonds(Request& request) {
    HangupRecord& task = namedTask(request);
    automate(request, task);
    request.payDiamonds(Repository.HangUp[task.hangupID]->DiamondsConsume);
}

// ---- Rewards for the time that the player was away

constexpr int64_t MARCH_SECONDS = 6 * HOUR, SHORTEST_ABSENCE = 60;
constexpr double STAGES_A_SECOND = 1.05 / 60;

// Continues the stage run for the time that the player was away, with one fight a minute. If a guard boss blocks the
// way or the next stage is too hard, the heroes repeat the last stage that they can win. Repeated stages rarely drop
// equipment, or the bag would be full after each night.
void march(Request& request, int64_t away) {
    constexpr int64_t FIGHTS_A_DROP = 10;
    ServerPlayer& player = request.player;
    const int64_t stage = player.basic.read().MaxMap - STAGE_KEY;
    const int64_t fights = int64_t(double(std::min(away, MARCH_SECONDS)) * STAGES_A_SECOND);
    const int64_t guard = stageOfGuardAhead(player.basic.read(), player.events.read(COOL_DEKARON_CLEAN), request.now);
    const int64_t barrier = std::min<int64_t>(std::max<int64_t>(guard, 100), LAST_STAGE);
    const int64_t limit = std::max(stage, std::min(stage + fights, barrier));
    const int64_t end = marchesTo(player, stage, limit), again = fights - (end - stage);
    const int64_t strongest = end > stage || again == 0 ? end : marchesTo(player, 0, stage);
    int64_t money = 0;
    auto win = [&](int64_t won, int64_t times, int64_t drops) {
        auto mission = stageMission(won);
        money += mission->Money * times;
        for (; drops > 0; --drops)
            for (int enemy : mission->Monster)
                if (enemy && request.server.chance(double(mission->KillRate) / 10000)) {
                    player.knowsOfFullBag = true;  // the answer about the absence already reports a full bag
                    request.rewardLoot(rollDrop(mission->Reward, request.server.random));
                }
    };
    for (int64_t won = stage; won < end; ++won) win(won, 1, 1);
    if (strongest > 0) win(strongest, again, again / FIGHTS_A_DROP);
    player.basic->Money += money;
    if (end > stage) reachStage(player, STAGE_KEY + end);
    request.extra["addedMap"] = end - stage;
    request.extra["addedMoney"] = money;
    request.extra["tooHard"] = strongest < limit ? std::max(strongest + 1, stage) : 0;
    request.extra["outOfTime"] = away > MARCH_SECONDS && end == limit && end < barrier;
}

// Pays for the player's absence. The server runs this operation after each login.
void offlineReward(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t left = player.notes.read<VisitNotes>().lastSeen, away = left ? request.now - left : 0;
    const coin earned = takeCycles(player, request.now);
    give(player, earned);
    request.silent = away < SHORTEST_ABSENCE || player.basic.read().RookieStep <= STEP_FIRST_TASK;
    if (request.silent) return;
    march(request, away);
    request.extra["lastLogoutTime"] = left;
    request.extra["returnTime"] = request.now;
    request.extra["rewardCoin"] = earned.getcoinstring2();
    const bool marched = integer(request.extra["addedMap"]) > 0;
    request.silent = earned == coin() && integer(request.extra["addedMoney"]) == 0;
    if (marched) request.code = SHOW_AND_RESTART;
}

}  // namespace

bool passUnpaidTime(ServerPlayer& player, int64_t now) {
    const int64_t left = player.notes.read<VisitNotes>().lastSeen;
    const BasicRecord& basic = player.basic.read();
    const int64_t most = (monthCardIsValid(basic.Card2Count, basic.Card2Time, left) ? 12 : 6) * HOUR;
    const int64_t unpaid = now - left - most;
    if (left == 0 || unpaid <= 0) return false;
    for (auto& [id, task] : player.hangups.all())
        if (task.level > 0 && task.autoHangup) player.hangups[id].worktime = std::min(now, task.worktime + unpaid);
    return true;
}

void countIdleGold(ServerPlayer& player, int64_t now) {
    if (const coin earned = takeCycles(player, now); !(earned == coin())) give(player, earned);
}

void loadIdleGrowthAnswers() {
    answer(SYS_HANGUP, "hangupLevelup", levelUp);
    answer(SYS_HANGUP, "manualHangup", harvest);
    answer(SYS_HANGUP, "setAutoHangup", automateForGold);
    answer(SYS_HANGUP, "setAutoHangupByGold", automateForDiamonds);
    everyLogin(SYS_HANGUP, "getOfflineReward", offlineReward);
    everyLoad([](ServerPlayer& player) {
        player.hangups.passOver([](const HangupRecord& task) { return Repository.HangUp[task.hangupID]->Time <= 0; });
    });
}
