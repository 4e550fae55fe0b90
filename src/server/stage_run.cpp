// The stage run on the server: each stage that is entered, and what its enemies leave behind.
#include "modes/stage_run.h"

#include "server/answers.h"
#include "server/campaign.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/strength.h"

namespace {

constexpr int64_t MINE_OPENS = STAGE_KEY + 91;

// A stage takes two seconds to change, at one and a half times the speed; the clock counts whole seconds.
constexpr int64_t SHORTEST_STAGE = 1;

// A won stage costs its enemies their health. A line-up does less than its attack in damage a second, with all its skills;
// whoever claims this much has not fought.
constexpr double MOST_ATTACKS_A_SECOND = 20;

bool couldWin(const ServerPlayer& player, int64_t stage, int64_t seconds) {
    double health = 0, attack = 0;
    auto mission = stageMission(stage);
    for (int enemy : mission->Monster)
        if (enemy) health += Repository.Stats[Repository.Card[enemy]->StatsID + mission->StatsLv]->MaxHP;
    for (const CardRecord* hero : heroesOf(player))
        if (hero->isWork == 0) attack += heroAttack(player, *hero);
    return health <= attack * double(seconds + 1) * MOST_ATTACKS_A_SECOND;
}

void openMine(ServerPlayer& player) {
    for (int64_t id : {COOL_MINE_GET, COOL_MINE_WORKER, COOL_MINE_STORAGE})
        if (!player.event(id)) player.event(id, COOLDOWN_INFI).Flag[0] = 1;
}

void upload(Request& request) {
    if (campaignUpload(request)) return;
    ServerPlayer& player = request.player;
    const Value& result = request.table(1);
    const BasicRecord& now = player.basic.read();
    const int64_t stage = integer(field(result, "wayPoint")), step = stage - now.MaxMap;
    const bool won = flag(field(result, "finish"));
    request.need(stage > STAGE_KEY && stage <= STAGE_KEY + LAST_STAGE, ERROR_INDEX);
    if (step == 0 && (won ? stage < STAGE_KEY + LAST_STAGE : stage > STAGE_KEY + 1)) return;  // it came twice
    if (step != (won ? 1 : -1) && step != 0) {
        player.basic.resend();
        request.refuse(ERROR_INDEX);
    }
    Value& run = player.notes["stageRun"];
    const int64_t seconds = request.now - integer(field(run, "since"));
    request.need(!won || (seconds >= SHORTEST_STAGE && couldWin(player, now.MaxMap - STAGE_KEY, seconds)), ERROR_RESULT);
    run = {{"since", request.now}, {"kills", 0}};

    const int64_t reward = stageMission(now.MaxMap - STAGE_KEY)->Money;
    player.basic->MaxMap = stage;
    if (!won) return;
    player.basic->HistoryMaxMap = std::max(now.HistoryMaxMap, stage);
    player.basic->DailyMaxMap = std::max(now.DailyMaxMap, stage);
    player.basic->Money += reward;
    if (now.HistoryMaxMap >= MINE_OPENS) openMine(player);
}

void killBossDrop(Request& request) {
    ServerPlayer& player = request.player;
    request.need(request.integer(1) == player.basic.read().MaxMap, ERROR_INDEX);
    auto mission = stageMission(player.basic.read().MaxMap - STAGE_KEY);
    Value& run = player.notes["stageRun"];
    const int64_t kills = integer(field(run, "kills")) + 1;
    request.need(kills <= std::ranges::count_if(mission->Monster, [](int enemy) { return enemy != 0; }));
    run["kills"] = kills;

    const coin gold = coin::create(mission->KillCoin, 3);
    request.rewardCoin(gold);
    if (request.server.chance(double(mission->KillRate) / 10000)) request.rewardDrop(mission->Reward);
    const Value gained = std::exchange(request.extra, Value::object());
    request.extra["reward"] = gold.getcoinstring2();
    for (auto& [kind, list] : field(gained, "rewardTab").items())
        if (kind == "goods" || kind == "equip")
            for (auto& entry : list) request.extra["itemReward"].push_back({at(entry, 1), at(entry, 2)});
}

}  // namespace

void loadStageRunAnswers() {
    answer(SYS_MAP, "upload", upload);
    answer(SYS_MAP, "KillBossDrop", killBossDrop);
}
