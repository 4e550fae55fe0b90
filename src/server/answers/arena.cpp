// The server's side of the arena, in which players win score points against one opponent after the other. A season
// lasts from Monday to Monday.
#include "heroes/card_record.h"
#include "modes/arena/grades.h"
#include "modes/mode_rewards.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/fights.h"
#include "server/fortunes.h"
#include "server/ladder.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/strength.h"
#include "server/timed_events.h"

namespace {

constexpr int64_t RECORDS_KEPT = 20;

// Returns all players who are in the same arena grade (league) as this player, the highest score first.
std::vector<ProfilePtr> arenaRanking(Server& server, const ServerPlayer& player) {
    auto ranking = server.population.ranking(&PlayerProfile::score, player);
    std::erase_if(ranking, [grade = profileOf(player).grade](const ProfilePtr& one) { return one->grade != grade; });
    return ranking;
}

bool hasFoughtInArena(const ServerPlayer& player) {
    return player.basic.read().ArenaWins + player.basic.read().ArenaLoses > 0;
}

// Returns an opponent in the form that the client shows. `ranking` holds the player's own grade. An opponent of another
// grade gets the rank that their score would have there, because the screen shows both players under the same grade.
Value opponentValue(Server& server, const PlayerProfile& one, const std::vector<ProfilePtr>& ranking) {
    const int64_t rank =
        1 + std::ranges::count_if(ranking, [&](const ProfilePtr& other) { return other->score > one.score; });
    Value heroes = Value::array();
    for (const CardRecord& hero : one.heroes) {
        heroes.push_back(storedForm(hero));
        heroes.back()["bonus"] = bonusValue(server, one, hero);
    }
    return {
        {"1", one.id},
        {"2", rank},
        {"3", ranking.size()},
        {"4", heroes},
        {"5", {{"playerName", one.name}, {"faceImage", one.face}}},
        {"6",
         {{"ArenaScore", one.score}, {"TotalCup", one.medals}, {"ArenaWins", one.wins}, {"ArenaLoses", one.losses}}},
        {"7", wornValue(one)},
        {"9", one.strength}};
}

void getSelfArenaRank(Request& request) {
    const auto ranking = arenaRanking(request.server, request.player);
    request.extra = {{"rank", hasFoughtInArena(request.player) ? rankIn(ranking, request.player.id) : 0},
                     {"count", ranking.size()}};
}

// Picks a random opponent who is about as strong as the player and near in score. Real players are picked only if they
// have fought in this arena.
ProfilePtr anyRival(Server& server, const ServerPlayer& player, int64_t butNot, bool simulatedOnly = false) {
    constexpr int64_t AS_STRONG = 40, NEAREST = 20;
    constexpr double NEARLY = .92;
    auto rivals = server.population.ranking(&PlayerProfile::strength, player);
    std::erase_if(rivals, [&](const ProfilePtr& one) {
        return one->id == player.id || one->id == butNot ||
               (!one->simulated() && (simulatedOnly || one->wins + one->losses == 0));
    });
    const double middle = double(profileOf(player).strength) * NEARLY;
    const int64_t stronger = std::ranges::count_if(rivals, [&](auto& one) { return double(one->strength) > middle; });
    const auto first =
        rivals.begin() + std::clamp<int64_t>(stronger - AS_STRONG / 2, 0, std::ssize(rivals) - AS_STRONG);
    std::stable_sort(first, first + AS_STRONG, [score = player.basic.read().ArenaScore](auto& one, auto& other) {
        return std::abs(one->score - score) < std::abs(other->score - score);
    });
    return first[server.roll(0, NEAREST - 1)];
}

struct ArenaNotes {
    int64_t opponent = 0;       // the opponent whom the arena offers to the player; 0 after the fight
    std::vector<Value> fights;  // the player's last arena fights, as the client shows them
    static void registerKeys(Keys<ArenaNotes>& keys) {
        keys.registerKey("arenaOpponent", &ArenaNotes::opponent);
        keys.registerKey("arenaRecords", &ArenaNotes::fights);
    }
};

void getArenaOpponent(Request& request) {
    ServerPlayer& player = request.player;
    int64_t& current = player.notes.of<ArenaNotes>().opponent;
    const bool change = flag(request.argument(1));
    if (change) request.payDiamonds(ArenaRefreshCost[++player.today(COOL_ARENA_REFRESH).value()]);
    ProfilePtr opponent = request.server.population.profile(current);
    if (change || !opponent) opponent = anyRival(request.server, player, current);
    current = opponent->id;
    request.extra = opponentValue(request.server, *opponent, arenaRanking(request.server, player));
}

// Adds an arena fight to the list of a player's last fights. `add` is how much the fight has changed this player's
// score.
void noteArenaFight(ServerPlayer& player, const PlayerProfile& attacker, const PlayerProfile& defender, bool won,
                    int64_t add) {
    auto side = [](const PlayerProfile& one) {
        return Value{
            {"id", one.id}, {"name", one.name}, {"cup", one.medals}, {"score", one.score}, {"avatar", one.face}};
    };
    auto& records = player.notes.of<ArenaNotes>().fights;
    records.push_back({{"challenge", side(attacker)}, {"challenged", side(defender)}, {"finish", won}, {"add", add}});
    if (records.size() > RECORDS_KEPT) records.erase(records.begin());
}

void arenaReadyGo(Request& request) {
    request.need(CheckOpenSLT(request.player.basic.read(), true));
    if (!arenaAdmits(request.player.basic.read(), calendarOf(request.now).hour))
        request.refuse(ERROR_KNOWN, "竞技场每日06:00至21:00开放");
    // The player can only fight the opponent whom the arena has offered. They can pay diamonds for another offer, but
    // can't choose the opponent.
    const int64_t offered = request.player.notes.read<ArenaNotes>().opponent;
    if (offered == 0 || request.integer(1) != offered) request.refuse(ERROR_INDEX, "对手已更换，请重新进入竞技场");
    CooldownRecord* tries = refilledEvent(request.player, COOL_ARENA_COUNT);
    if (!tries || tries->Flag[TRIES_LEFT] <= 0) request.refuse(ERROR_KNOWN, "挑战次数不足");
    --tries->Flag[TRIES_LEFT];
    openFight(request, "arena", 0, offered);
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
        if (const ProfilePtr defender = request.server.population.profile(integer(opponent))) {
            const PlayerProfile attacker = profileOf(request.player);
            noteArenaFight(request.player, attacker, *defender, won, change);
            if (ServerPlayer* other = request.server.player(defender->id))
                noteArenaFight(*other, attacker, *defender, won, 0);
        }
        ++(won ? basic.ArenaWins : basic.ArenaLoses);
        if (won) request.reward({PVP_COIN, COINS});
        request.player.notes.of<ArenaNotes>().opponent = 0;
        request.extra = {{"finish", won},
                         {"rewardTab", rewardTriples(field(request.extra, "rewardTab"))},
                         {"Score", basic.ArenaScore},
                         {"add", change}};
    });
}

void getArenaWorldRank(Request& request) {
    constexpr size_t SHOWN = 50;
    request.extra = Value::array();
    for (const ProfilePtr& one : arenaRanking(request.server, request.player))
        if (request.extra.size() < SHOWN)
            request.extra.push_back({{"2", one->name}, {"6", one->score}, {"7", one->wins}, {"8", one->losses}});
}

void pvpRecord(Request& request) {
    request.extra = request.player.notes.read<ArenaNotes>().fights;
    for (const Value& older : ladderFights(request.player)) request.extra.push_back(older);
}

// Lets simulated players attack a player who has fought in this arena, one to three times a day. These attacks cost the
// player no score, and the stronger side mostly wins.
void sufferArenaAttacks(Server& server, ServerPlayer& player) {
    constexpr int64_t MOST_DAYS = 3;
    if (!hasFoughtInArena(player)) return;
    const PlayerProfile defender = profileOf(player);
    for (int64_t day = daysAway(player, MOST_DAYS); day > 0; --day)
        for (int64_t attacks = server.roll(1, 3); attacks > 0; --attacks) {
            const ProfilePtr attacker = anyRival(server, player, 0, true);
            const double odds =
                std::pow(double(attacker->strength) / double(std::max<int64_t>(defender.strength, 1)), 4);
            noteArenaFight(player, *attacker, defender, server.chance(odds / (1 + odds)), 0);
        }
}

// Ends an arena season on Monday at 05:00. Pays players by grade and rank. The best tenth of a grade rises, the last
// tenth falls, and scores are halved.
void endSeason(Server& server, ServerPlayer& player) {
    const CooldownRecord* season = player.events.read(COOL_ARENA_COUNT);
    BasicRecord& basic = *player.basic;
    if (!season || !season->endedBefore(serverNow())) return;
    // The player's profile is already in the new season, which begins with half of the old score. The player's record
    // takes over this score.
    const ProfilePtr own = server.population.profile(player.id);
    player.notes.of<ArenaSeasonNotes>().seasons = own->seasons;
    const int64_t score = std::exchange(basic.ArenaScore, own->score);
    if (!hasFoughtInArena(player)) return;
    // Other players may already be in the next arena season. So this ranking counts the results that they had at the
    // end of the last one.
    const int64_t grade = std::clamp<int64_t>(basic.ArenaStage, 1, 4);
    int64_t rank = 1, players = 1;
    auto meet = [&](int64_t id, int64_t othersGrade, int64_t othersScore) {
        if (othersGrade == grade) ++players, rank += std::pair(-othersScore, id) < std::pair(-score, player.id);
    };
    for (const ProfilePtr& one : server.population.real())
        if (const auto stood = one->seasons.find(endOfSeason(season->EndTime));
            one->id != player.id && stood != one->seasons.end())
            meet(one->id, stood->second.grade, stood->second.score);
    for (const SeasonStanding& one : arenaSeason(server, season->EndTime))
        meet(FIRST_SIMULATED_ID, one.grade, one.endScore());
    if (rank * 10 <= players) basic.ArenaStage = std::max<int64_t>(grade - 1, 1);
    if (rank * 10 > players * 9) basic.ArenaStage = std::min<int64_t>(grade + 1, 4);
    const char* moves = basic.ArenaStage < grade ? "升入" : basic.ArenaStage > grade ? "降入" : "仍在";
    sendRewards(player, "竞技场赛季奖励",
                dateText(season->EndTime, "%-m月%-d日结束的赛季中，主公名列第") + std::to_string(rank) + "，" + moves +
                    arenaGradeName(basic.ArenaStage) + "，特发奖励，请查收。",
                ArenaReward[size_t(grade - 1)][arenaTier(rank, players)].rewards);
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
    everyDay(sufferArenaAttacks);  // after the season's end, so that the records show the player's present score
}
