// The arena by score: one opponent after the other, seasons from Monday to Monday.
#include "modes/mode_rewards.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

constexpr int64_t LESSON = 1025, RECORDS_KEPT = 20;

int64_t ownRank(Server& server, const ServerPlayer& player) {
    return server.strangers.above(player.basic.read().ArenaScore) + 1;
}

bool isOpen(const Request& request) {
    const int64_t hour = calendarOf(request.now).hour;
    return (hour >= 6 && hour <= 20) || request.player.basic.read().RookieStep == LESSON;
}

Value opponentValue(const Stranger& one) {
    Value heroes = Value::array();
    for (const CardRecord& hero : one.heroes) heroes.push_back(storedForm(hero));
    return {{"1", one.id},
            {"2", Strangers::COUNT - one.place},
            {"3", Strangers::COUNT + 1},
            {"4", heroes},
            {"5", {{"playerName", one.name}, {"faceImage", one.face}}},
            {"6",
             {{"ArenaScore", one.score},
              {"TotalCup", one.medals},
              {"ArenaWins", one.score / 12},
              {"ArenaLoses", one.score / 25}}},
            {"7", Value::object()},
            {"9", one.strength}};
}

void getSelfArenaRank(Request& request) {
    const BasicRecord& basic = request.player.basic.read();
    const bool ranked = basic.ArenaWins + basic.ArenaLoses > 0;
    request.extra = {{"rank", ranked ? ownRank(request.server, request.player) : 0}, {"count", Strangers::COUNT + 1}};
}

// The opponent stays until he was fought or changed.
void getArenaOpponent(Request& request) {
    constexpr int AROUND = 4;
    ServerPlayer& player = request.player;
    Value& current = player.notes["arenaOpponent"];
    const bool change = flag(request.argument(1));
    if (change) request.payDiamonds(ArenaRefreshCost[++player.today(COOL_ARENA_REFRESH).Flag[0]]);
    const Stranger* opponent = request.server.strangers.withId(integer(current));
    if (change || !opponent) {
        const int near = request.server.strangers.nearest(player.basic.read().ArenaScore);
        int place = near;
        do place = std::clamp(near + int(request.server.roll(-AROUND, AROUND)), 0, Strangers::COUNT - 1);
        while (opponent && place == opponent->place);
        opponent = &request.server.strangers[place];
        current = opponent->id;
    }
    request.extra = opponentValue(*opponent);
}

void arenaReadyGo(Request& request) {
    if (!isOpen(request)) request.refuse(ERROR_KNOWN, "竞技场每日06:00至21:00开放");
    request.need(request.server.strangers.withId(request.integer(1)), ERROR_INDEX);
    CooldownRecord* tries = refilledEvent(request.player, COOL_ARENA_COUNT);
    if (!tries || tries->Flag[0] <= 0) request.refuse(ERROR_KNOWN, "挑战次数不足");
    --tries->Flag[0];
    openFight(request, "arena", 0, request.integer(1));
    request.extra["currTime"] = request.now;
}

void arenaUpload(Request& request) {
    constexpr int64_t WON = 20, LOST = -10, COINS = 10;
    const Value& result = request.table(1);
    closeFight(request, "arena", 0, [&](const Value& opponent, bool) {
        BasicRecord& basic = *request.player.basic;
        const bool won = flag(field(result, "finish")) && at(field(result, "rankInfo"), 1) == opponent;
        const int64_t change = won ? WON : std::max(LOST, -basic.ArenaScore);
        basic.ArenaScore += change;
        basic.HistoryRankScore = std::max(basic.HistoryRankScore, basic.ArenaScore);
        ++(won ? basic.ArenaWins : basic.ArenaLoses);
        if (won) request.reward("pvpCoin", 0, COINS);
        request.player.notes["arenaOpponent"] = 0;

        Value& records = request.player.notes["arenaRecords"];
        const Value& people = field(result, "recordInfo");
        records.push_back({{"challenge", field(people, "challenge")},
                           {"challenged", field(people, "challenged")},
                           {"finish", won},
                           {"add", change}});
        if (records.size() > RECORDS_KEPT) records.erase(0);
        request.extra = {{"finish", won},
                         {"rewardTab", rewardTriples(field(request.extra, "rewardTab"))},
                         {"Score", basic.ArenaScore},
                         {"add", change}};
    });
}

void getArenaWorldRank(Request& request) {
    constexpr int64_t SHOWN = 50;
    request.extra = Value::array();
    auto row = [&](const std::string& name, int64_t score, int64_t wins, int64_t loses) {
        request.extra.push_back({{"2", name}, {"6", score}, {"7", wins}, {"8", loses}});
    };
    const BasicRecord& own = request.player.basic.read();
    const int64_t rank = ownRank(request.server, request.player);
    for (int place = Strangers::COUNT - 1; int64_t(request.extra.size()) < SHOWN && place >= 0; --place) {
        if (int64_t(request.extra.size()) + 1 == rank)
            row(request.player.base.read().playerName, own.ArenaScore, own.ArenaWins, own.ArenaLoses);
        const Stranger& one = request.server.strangers[place];
        if (int64_t(request.extra.size()) < SHOWN) row(one.name, one.score, one.score / 12, one.score / 25);
    }
}

void pvpRecord(Request& request) {
    const Value& records = field(request.player.notes, "arenaRecords");
    request.extra = records.is_null() ? Value::array() : records;
}

// Monday at 05:00: rewards by grade and rank, the best tenth of a grade rises, the last one falls, scores go back to
// half.
void endSeason(Server& server, ServerPlayer& player) {
    const CooldownRecord* season = player.events.read(COOL_ARENA_COUNT);
    BasicRecord& basic = *player.basic;
    if (!season || !season->endedBefore(serverNow()) || basic.ArenaWins + basic.ArenaLoses == 0) return;
    const int64_t rank = ownRank(server, player), players = Strangers::COUNT + 1;
    const int64_t grade = std::clamp<int64_t>(basic.ArenaStage, 1, 4);
    sendRewards(player, "竞技场赛季奖励", "本赛季已结束，主公名列第" + std::to_string(rank) + "，特发奖励，请查收。",
                ArenaReward[size_t(grade - 1)][arenaTier(rank, players)].rewards);
    if (rank * 10 <= players) basic.ArenaStage = std::max<int64_t>(grade - 1, 1);
    if (rank * 10 > players * 9) basic.ArenaStage = std::min<int64_t>(grade + 1, 4);
    basic.ArenaScore /= 2;
}

}  // namespace

void loadArenaAnswers() {
    answer(SYS_BASIC, "getSelfArenaRank", getSelfArenaRank);
    answer(SYS_BASIC, "getArenaOpponent", getArenaOpponent);
    answer(SYS_BASIC, "arenaReadyGo", arenaReadyGo);
    answer(SYS_BASIC, "arenaUpload", arenaUpload);
    answer(SYS_BASIC, "getArenaWorldRank", getArenaWorldRank);
    answer(SYS_BASIC, "pvpRecord", pvpRecord);
    everyDay(endSeason);
}
