#include "server/answers/stage_run.h"

#include "battle/sides.h"
#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "items/drops.h"
#include "modes/campaign/stage_run.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/answers/puzzle.h"
#include "server/answers/tasks.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/strength.h"

namespace {

// `FASTEST` is how much faster the stage run gets with the speed-up. `STAGE_CHANGE` is how many seconds pass between
// two stages.
constexpr double FASTEST = 1.5, STAGE_CHANGE = 2;
// The server counts each fight as at least `SHORT_FIGHT` seconds long. Single fights can be shorter, but not many in a
// row. So a fight's result may come up to `IN_ADVANCE` seconds too early.
constexpr double SHORT_FIGHT = 4, IN_ADVANCE = 10;
// After a lost connection, results of fights may arrive together. They can make up for this many seconds at most.
constexpr int64_t MOST_HELD_BACK = 3600;

struct StageRun {
    int64_t reported = 0;  // when the client last reported a fight's result
    double since = 0;      // the time until this moment was already counted for earlier fights
    int64_t kills = 0;     // enemies of the current stage whose kill was paid
    int64_t reach = 0;     // the furthest stage at which the player's victories are believed
    static void registerKeys(Keys<StageRun>& keys) {
        keys.registerKey("reported", &StageRun::reported);
        keys.registerKey("since", &StageRun::since);
        keys.registerKey("kills", &StageRun::kills);
        keys.registerKey("reach", &StageRun::reach);
    }
};
struct StageRunNotes {
    StageRun run;
    static void registerKeys(Keys<StageRunNotes>& keys) { keys.registerKey("stageRun", &StageRunNotes::run); }
};

// Checks that the client doesn't report fights faster than they can be fought. `least` is how many seconds this fight
// must have taken. Returns false if too little time has passed since the last results, and otherwise counts these
// seconds as used.
bool tookItsTime(StageRun& run, int64_t now, double least) {
    const double since = std::max(run.since, double(now - MOST_HELD_BACK));
    if (since + least > double(now) + IN_ADVANCE) return false;
    run = {.reported = now, .since = since + least, .reach = run.reach};
    return true;
}

// Notes a lost fight of the stage run. The server always believes a defeat, after which the heroes go back one stage.
// But the player gets gold for that stage's enemies again only if enough time has passed since the last result.
void noteDefeat(StageRun& run, int64_t now) {
    constexpr double LEAST = STAGE_CHANGE / FASTEST;
    const bool atOnce = double(now - run.reported) < LEAST;
    const int64_t kills = run.kills;
    if (tookItsTime(run, now, LEAST) && atOnce) run.kills = kills;
}

// True if the player can have won this stage. Players win their hardest stages by luck and by releasing heroes' skills
// at the right moment, which the server can't check. So it only computes whether the heroes can win one of a few easier
// stages without help, or one of the last stages before this one. The result is kept for some stages ahead, because the
// player may be changing heroes at this moment.
bool isWithinReach(const ServerPlayer& player, StageRun& run, int64_t stage) {
    constexpr int64_t AHEAD = 10, FEW = 4, LAST = 8;
    const int64_t easier = stage * 4 / 5 - 20;
    auto passesOneOf = [&](int64_t count, int64_t last) {
        const int64_t before = std::max<int64_t>(last - count, 0);
        return marchesTo(player, before, last) > before;
    };
    if (run.reach < stage + AHEAD && (easier <= 0 || passesOneOf(FEW, easier) || passesOneOf(LAST, stage)))
        run.reach = stage + 2 * AHEAD;
    return run.reach >= stage;
}

void openMine(ServerPlayer& player) {
    for (int64_t id : {COOL_MINE_GET, COOL_MINE_WORKER, COOL_MINE_STORAGE})
        if (!player.event(id)) player.event(id, COOLDOWN_INFI).Flag[MINE_LEVEL] = 1;
}

void stageUpload(Request& request) {
    if (puzzle::levelUpload(request) || campaignUpload(request)) return;
    ServerPlayer& player = request.player;
    const Value& result = request.table(1);
    const BasicRecord& now = player.basic.read();
    const int64_t stage = integer(field(result, "wayPoint")), step = stage - now.MaxMap;
    const bool won = flag(field(result, "finish"));
    request.need(stage > STAGE_KEY && stage <= STAGE_KEY + LAST_STAGE, ERROR_INDEX);
    // The client has sent this fight's result twice.
    if (step == 0 && (won ? stage < STAGE_KEY + LAST_STAGE : stage > STAGE_KEY + 1)) return;
    if (step != (won ? 1 : -1) && step != 0) {
        player.basic.resend();
        request.refuse(ERROR_INDEX);
    }
    const auto mission = stageMission(now.MaxMap - STAGE_KEY);
    if (!won) {
        noteDefeat(player.notes.of<StageRunNotes>().run, request.now);
        player.basic->MaxMap = stage;
        return;
    }
    const auto fight = shortestVictory(player, mission->Monster, mission->StatsLv);
    StageRun& run = player.notes.of<StageRunNotes>().run;
    request.need(fight && tookItsTime(run, request.now, (std::max(*fight, SHORT_FIGHT) + STAGE_CHANGE) / FASTEST) &&
                     isWithinReach(player, run, now.MaxMap - STAGE_KEY),
                 ERROR_RESULT);

    reachStage(player, stage);
    player.basic->Money += mission->Money;
    countTask(player, TaskID(20));
}

void killBossDrop(Request& request) {
    ServerPlayer& player = request.player;
    request.need(request.integer(1) == player.basic.read().MaxMap, ERROR_INDEX);
    auto mission = stageMission(player.basic.read().MaxMap - STAGE_KEY);
    int64_t& kills = player.notes.of<StageRunNotes>().run.kills;
    request.need(++kills <= std::ranges::count_if(mission->Monster, [](int enemy) { return enemy != 0; }));

    const coin gold = coin::create(mission->KillCoin, 3);
    request.rewardCoin(gold);
    if (request.server.chance(double(mission->KillRate) / 10000))
        request.rewardLoot(rollDrop(mission->Reward, request.server.random));
    const Value gained = std::exchange(request.extra, Value::object());
    request.extra["reward"] = gold.getcoinstring2();
    for (const RewardKind kind : {EQUIP, GOODS})
        for (auto& entry : given(gained, kind)) request.extra["itemReward"].push_back({at(entry, 1), at(entry, 2)});
}

}  // namespace

void reachStage(ServerPlayer& player, int64_t key) {
    BasicRecord& basic = *player.basic;
    basic.MaxMap = key;
    basic.HistoryMaxMap = std::max(basic.HistoryMaxMap, key);
    basic.DailyMaxMap = std::max(basic.DailyMaxMap, key);
    // The kills are counted anew, because the new stage has other enemies.
    player.notes.of<StageRunNotes>().run.kills = 0;
    if (hasCleared(basic, MINE_STAGE)) openMine(player);
}

void restartStageRun(ServerPlayer& player, int64_t now) {
    player.notes.of<StageRunNotes>().run = {.reported = now, .since = double(now)};
}

int64_t marchesTo(const ServerPlayer& player, int64_t stage, int64_t limit) {
    std::vector<CardEntry> heroes;
    for (auto& [uuid, card] : player.cards.all())
        if (!isEnsign(card.DataID) && card.marches()) heroes.push_back(entryOf(card));
    return marchesTo(int(stage), int(limit), heroes, ensignOf(player));
}

void loadStageRunAnswers() {
    answer(SYS_MAP, "upload", stageUpload, BOTH_GAMES);
    answer(SYS_MAP, "KillBossDrop", killBossDrop);
}
