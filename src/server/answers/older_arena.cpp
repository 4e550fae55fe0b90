// The town's arena. Whoever beats a player with a better rank takes that rank.
#include "battle/sides.h"
#include "heroes/card_record.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/older/ladder_rules.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/answers/mails.h"
#include "server/fights.h"
#include "server/ladder.h"
#include "server/player_profile.h"
#include "server/strength.h"
#include "server/timed_events.h"

namespace {

// ---- The arena's lists of players and opponents

Value ladderEntry(Server& server, int64_t rank) {
    const ProfilePtr one = ladderHolder(server, rank);
    if (!one) return Value::object();
    Value army = armyValue(*one), heroes = Value::object();
    auto tell = [&](const CardRecord& card) {
        heroes[std::to_string(card.UUID)] = {{"DataID", card.DataID}, {"Level", card.Level}, {"Quality", card.Quality}};
    };
    for (const CardRecord& hero : one->heroes) tell(hero);
    if (one->ensign.DataID) tell(one->ensign), army["ensign"] = one->ensign.UUID;
    return {{"1", ladderSummary(server, *one)},
            {"2", army},
            {"3", heroes},
            {"5", {{"faceImage", one->face}, {"playerId", one->id}}}};
}

ArenaRanks ranksIn(const Value& four) {
    return {integer(at(four, 1)), integer(at(four, 2)), integer(at(four, 3)), integer(at(four, 4))};
}

Value ladderTop(Server& server, int64_t count) {
    Value list = Value::array();
    for (int64_t rank = 1; rank <= count; ++rank) list.push_back(ladderEntry(server, rank));
    return list;
}

Value arenaList(Server& server, const ArenaRanks& opponents) {
    Value list = ladderTop(server, TOP_TEN);
    for (int64_t rank : opponents) list.push_back(ladderEntry(server, rank));
    return list;
}

void pvpInfo(Request& request) {
    request.extra =
        arenaList(request.server, {request.integer(1), request.integer(2), request.integer(3), request.integer(4)});
}

void pvpRank(Request& request) { request.extra = ladderTop(request.server, 50); }

void pvpRecommend(Request& request) {
    if (!flag(request.argument(1)))
        request.payDiamonds(rivalsChangePrice(request.player.today(COOL_PVP_RESET).value()++));
    request.extra["RankCount"] = ladderLength(request.server);
}

// ---- Fights for ranks

// Returns a player's heroes with their equipment, in the form that a fight between players expects.
Value fightersOf(Server& server, const PlayerProfile& profile) {
    const Value worn = wornValue(profile);
    Value heroes = Value::array();
    for (const CardRecord& record : profile.heroes) {
        Value hero = storedForm(record);
        hero["isWork"] = 0;
        hero["bonus"] = bonusValue(server, profile, record);
        hero["items"] = Value::array();
        for (const Value& piece : field(worn, std::to_string(record.UUID))) hero["items"].push_back(piece);
        heroes.push_back(hero);
    }
    return heroes;
}

// Returns the record of a fight that begins, without its result.
Value recordOf(Server& server, const PlayerProfile& attacker, const PlayerProfile& defender) {
    return {{"rankInfo", ladderSummary(server, defender)},
            {"selfInfo", ladderSummary(server, attacker)},
            {"groupEnemy", fightersOf(server, defender)},
            {"groupFriend", fightersOf(server, attacker)},
            {"data", serverNow()},
            {"isInCombatBuff", false}};
}

// Adds the result to a fight's record. `own` and `rank` are the ranks that the attacker and the defender had before;
// `change` is how many places the attacker has gained.
Value recordWithEnd(Value record, bool won, int64_t own, int64_t rank, int64_t change) {
    record.update({{"finish", won}, {"rankChange", change}, {"selfRank", own - change}, {"enemyRank", rank + change}});
    return record;
}

void challengeRank(Request& request) {
    Server& server = request.server;
    ServerPlayer& player = request.player;
    const int64_t rank = request.integer(1);
    const ProfilePtr defender = ladderHolder(server, rank);
    request.need(defender != nullptr, ERROR_INDEX);
    request.need(request.integer(3, defender->id) == defender->id, RIVAL_CHANGED);
    request.needName();
    enterLadder(server, player);
    BasicRecord& basic = *player.basic;
    request.need(canChallenge(basic.rank, rank), RIVAL_CHANGED);
    request.need(request.now >= basic.pvpNextTime &&
                 player.today(COOL_PVP_COUNT).Flag[RANK_TRIES_USED]++ < basic.pvpDayCount);
    basic.pvpNextTime = request.now + GetPVPCooldown(basic);

    const Value record = recordOf(server, profileOf(player, ArmyType_PVP), *defender);
    openFight(request, "ladder", ArmyType_PVP, {{"seat", ladderSeat(server, rank)}, {"record", record.dump()}});
    request.extra["rankInfo"] = {{"1", record["rankInfo"]}, {"2", armyValue(*defender)}, {"4", record["groupEnemy"]}};
    request.extra["currTime"] = request.now;
}

void worshipBest(Request& request, int64_t first, int64_t last) {
    ServerPlayer& player = request.player;
    request.need(first >= 1 && last <= TOP_TEN, ERROR_INDEX);
    int64_t money = 0;
    for (int64_t rank = first; rank <= last; ++rank) {
        const int64_t idol = ladderHolder(request.server, rank)->id;
        if (idol == player.id || player.event(joinedId(COOL_PVP_WORSHIP, rank))) continue;
        player.today(joinedId(COOL_PVP_WORSHIP, rank));
        player.today(joinedId(COOL_PVP_WORSHIP, idol));
        countWorship(request.server, idol);
        money += WORSHIP_MONEY;
    }
    request.need(money > 0);
    request.reward({MONEY, money});
    request.extra = {{"addMoney", money}, {"rankInfo", arenaList(request.server, ranksIn(request.argument(3)))}};
}

void ladderReadyGo(Request& request) {
    const int64_t mode = request.integer(2);
    needBuilding(request, Building_JJC);
    if (mode == ARENA_CHALLENGE) challengeRank(request);
    else if (mode == ARENA_WORSHIP) worshipBest(request, request.integer(1), request.integer(1));
    else if (mode == ARENA_WORSHIP_ALL) worshipBest(request, 1, TOP_TEN);
    else request.refuse(ERROR_INDEX);
    request.extra["mode"] = mode;
}

void ladderUpload(Request& request) {
    constexpr int64_t SCORE_OF_A_WIN = 2;
    const Value& result = request.table(1);
    closeFight(request, "ladder", 2, [&](const Value& about, bool honest) {
        Server& server = request.server;
        ServerPlayer& player = request.player;
        const Value begun = Value::parse(text(field(about, "record")));
        const int64_t defender = integer(at(field(begun, "rankInfo"), SUMMARY_ID));
        ServerPlayer* real = server.player(defender);
        // The defender may have another rank by now, which the winner takes if it is better than their own. Fights that
        // began in an older build only noted the defender's rank, which another player may hold by now.
        const int64_t seat = integer(field(about, "seat"), ladderSeat(server, integer(field(about, "rank"))));
        const int64_t own = player.basic.read().rank, rank = ladderRankOf(server, seat);
        const bool won = honest && flag(field(result, "finish"));
        const int64_t change = won && rank < own && ladderHolder(server, rank)->id == defender ? own - rank : 0;
        if (change) swapLadderRanks(server, own, rank);
        const int64_t score = won ? SCORE_OF_A_WIN : GetPVPFaildAddScore(player.basic.read());
        player.today(COOL_PVP_SCORE).value() += score;
        player.basic->HistoryRankScore += score;

        const Value record = recordWithEnd(begun, won, own, rank, change);
        noteLadderFight(player, record);
        if (real) noteLadderFight(*real, record);

        ArenaRanks next = ranksIn(field(result, "origRecommend"));
        if (change)
            next = chooseOpponents(rank, ladderLength(server),
                                   [&](int64_t from, int64_t to) { return server.roll(from, to); });
        request.extra = {{"finish", won},
                         {"missionType", 1},
                         {"rankChange", change},
                         {"newRankArr", next},
                         {"nextRankInfo", arenaList(server, next)}};
    });
}

// ---- Purchases and rewards in the arena

void resetPVPTime(Request& request) {
    request.need(request.player.basic.read().pvpNextTime > request.now);
    request.payDiamonds(cooldownClearPrice(request.player.today(COOL_PVP_TIME_RESET).value()++));
    request.player.basic->pvpNextTime = 0;  // the present time would still lie ahead of a client whose clock is behind
}

void buyPVP(Request& request) {
    auto& tries = request.player.today(COOL_PVP_COUNT).Flag;
    request.need(tries[RANK_TRIES_USED] > 0 && tries[RANK_TRIES_BOUGHT] < MOST_TRY_PURCHASES);
    request.payDiamonds(newTriesPrice(tries[RANK_TRIES_BOUGHT]++));
    tries[RANK_TRIES_USED] = 0;
}

void pvpReward(Request& request) {
    int64_t& claimed = request.player.event(COOL_PVP_REWAORD, COOLDOWN_INFI).value();
    request.need(request.integer(1) == claimed + 1 &&
                 claimed < segmentsReached(request.player.basic.read().historyRank));
    request.reward(PVPTable_Reward[++claimed].rewards);
}

void pvpScore(Request& request) {
    constexpr int64_t ALL = -1;
    ServerPlayer& player = request.player;
    const int64_t wanted = request.integer(1), score = player.today(COOL_PVP_SCORE).value();
    for (int64_t row = 1; row <= PVPTable_Score_Reward.size(); ++row) {
        const int64_t claim = joinedId(COOL_PVP_SCORE_REWARD, row);
        if ((wanted != ALL && wanted != row) || score < PVPTable_Score_Reward[row].needs() || player.event(claim))
            continue;
        player.today(claim);
        request.reward(PVPTable_Score_Reward[row].rewards);
    }
    request.need(request.extra.contains("rewardTab"));
    request.extra["id"] = wanted;
}

// Pays the arena's daily reward for each day since the player was last here, by the rank that they held on that day.
// Each mail is dated at 05:00 of its day.
void payLadderRank(Server&, ServerPlayer& player) {
    constexpr int64_t MOST_DAYS = 7;
    for (int64_t ago = daysAway(player, MOST_DAYS) - 1; ago >= 0; --ago) {
        const int64_t rank = ladderRankOn(player, gameDayOf(serverNow()) - ago);
        const auto& rewards = PVPTable_Day_Reward.forRank(rank).rewards;
        if (rank <= 0 || rewards.empty()) continue;
        sendRewards(player, "竞技场每日排名奖励", "主公在竞技场名列第" + std::to_string(rank) + "，特发奖励，请查收。",
                    rewards)
            .send_time = GetTimeTran(1 - ago, serverNow());
    }
}

// Lets simulated players with worse ranks attack the player, one to three times a day. A winner takes the better rank.
// Each attack is really fought, because not all strength counts in the arena, and a replay must end like its report.
void sufferLadderAttacks(Server& server, ServerPlayer& player) {
    constexpr int64_t MOST_DAYS = 3, NEAREST = 5, FIFTIETH = 50;
    for (int64_t day = daysAway(player, MOST_DAYS); day > 0; --day)
        for (int64_t attacks = server.roll(1, 3); attacks > 0; --attacks) {
            const int64_t rank = player.basic.read().rank;
            if (rank <= 0) return;
            const int64_t own = rank + server.roll(1, std::max(NEAREST, rank / FIFTIETH));
            const ProfilePtr attacker = ladderHolder(server, own), defender = ladderHolder(server, rank);
            if (!attacker || !attacker->simulated()) continue;
            const Value fight = recordOf(server, *attacker, *defender);
            const bool won = challengerWins(fight);
            if (won) swapLadderRanks(server, own, rank);
            noteLadderFight(player, recordWithEnd(fight, won, own, rank, won ? own - rank : 0));
        }
}

}  // namespace

void loadOlderArenaAnswers() {
    answer(SYS_BASIC, "pvpRecommend", pvpRecommend);
    answer(SYS_BASIC, "pvpInfo", pvpInfo);
    answer(SYS_BASIC, "pvpRank", pvpRank);
    answer(SYS_BASIC, "PVPReadyGo", ladderReadyGo);
    answer(SYS_BASIC, "PVPUpload", ladderUpload);
    answer(SYS_BASIC, "resetPVPTime", resetPVPTime);
    answer(SYS_BASIC, "buyPVP", buyPVP);
    answer(SYS_BASIC, "pvpReward", pvpReward);
    answer(SYS_BASIC, "pvpScore", pvpScore);
    everyDay(payLadderRank);
    everyDay(sufferLadderAttacks);
}
