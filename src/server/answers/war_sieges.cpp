// Attacks in the country war. Before a fight, the player waits in front of the city and watches others fight for it.
// Most of these are simulated players. `Siege::allies` is how many simulated players wait on the player's side.
// `soldierAt` returns them by number, from 0. The one with the highest number is always the next to leave or to fight.
#include "profile/event_flags.h"
#include "server/answers.h"
#include "server/answers/war_world.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace country_war {
namespace {

enum LogStatus { LOG_FAILED, LOG_WON, LOG_MOVED_IN };
constexpr int64_t FEWEST_ALLIES = 4, MOST_ALLIES = 9;

// Returns the city before which the player waits; 0 if there is none. The player stops waiting when they log in again.
int besieged(const ServerPlayer& player) {
    const Siege& siege = player.notes.read<WarNotes>().siege;
    return siege.login == player.base.read().loginTime ? int(siege.city) : 0;
}

// Returns the real players who wait before a city.
std::vector<ServerPlayer*> watchers(Server& server, int city) {
    auto all = server.playing();
    std::erase_if(all, [&](ServerPlayer* one) { return besieged(*one) != city; });
    return all;
}

// Returns the other players of the same camp who wait before a city.
std::vector<ServerPlayer*> comrades(Server& server, const ServerPlayer& player, int city) {
    auto all = watchers(server, city);
    std::erase_if(all, [&](ServerPlayer* other) { return other == &player || campOf(*other) != campOf(player); });
    return all;
}

// ---- Messages to the players who watch a siege

void showArrival(ServerPlayer& watcher, int64_t who, bool isFriend, bool isJoin) {
    watcher.push(SYS_BASIC, "refreshPreparedPlayers", {{"isJoin", isJoin}, {"isFriend", isFriend}, {"playerId", who}});
}

void showMatch(ServerPlayer& watcher, int64_t attacker, int64_t defender) {
    watcher.push(SYS_BASIC, "addOneMatch", {{"playerId1", attacker}, {"playerId2", defender}});
}

// Adds a line to the city's battle log. If `second` is 0, the line names the city instead of a player.
void enterInLog(War& war, int city, LogStatus status, int64_t first, int64_t second) {
    constexpr size_t LINES = 5;
    Value& log = war.city(city).log;
    const Value line{{"status", int(status)},
                     {"name1", nameOf(war.server, first)},
                     {"name2", second ? nameOf(war.server, second) : warCityName(city)}};
    log.insert(log.begin(), line);
    if (log.size() > LINES) log.erase(LINES);
    war.keep();
    for (ServerPlayer* watcher : watchers(war.server, city))
        watcher->push(SYS_BASIC, "refreshBattleLog", {{"infos", log}});
}

void showOutcome(ServerPlayer& watcher, int64_t attacker, bool won) {
    watcher.push(SYS_BASIC, "refreshMatchesPlayerStatus", {{"playerId", attacker}, {"finished", won}});
}

// ---- Events of a siege, which happen without the player

bool endsSiege(War& war, ServerPlayer& player) {
    const int holder = war.city(besieged(player)).country;
    const Siege& siege = player.notes.read<WarNotes>().siege;
    if (campOf(player) != 0 && siege.city != 0 && siege.holder == holder) return false;
    player.notes.of<WarNotes>().siege = {};
    player.push(SYS_BASIC, "closePrepareLayer");
    return true;
}

// Plays the next event of a siege: a simulated ally fights, a defender moves into the city, or an ally arrives or
// leaves. Without real players a siege hardly makes progress.
void siegeGoesOn(Server& server, ServerPlayer& player, const Value& about) {
    constexpr double FIGHTS = .5, ALLY_WINS = .45, MOVES_IN = .4;
    constexpr int64_t FIGHT_SECONDS = 7;
    const int city = besieged(player), camp = campOf(player);
    if (city == 0) return;
    War war(server);
    if (endsSiege(war, player)) return;
    City& target = war.city(city);
    int64_t allies = player.notes.read<WarNotes>().siege.allies;
    const int64_t ally = soldierAt(camp, city, allies - 1);

    if (const int64_t defender = integer(field(about, "defender"))) {
        const bool won = server.chance(ALLY_WINS);
        enterInLog(war, city, won ? LOG_WON : LOG_FAILED, ally, defender);
        showOutcome(player, ally, won);
        if (won) war.beatDefender(city, camp), war.keepAndTell();
        else --allies;
    } else if (allies >= FEWEST_ALLIES && server.chance(FIGHTS)) {
        const int64_t first = war.defenderOf(city);
        showMatch(player, ally, first);
        return server.later(player, FIGHT_SECONDS, "warSiege", {{"defender", first}});
    } else if (target.playerCount < MOST_GARRISON && server.chance(MOVES_IN)) {
        const int64_t newcomer = war.defenderOf(city, target.playerCount++);
        showArrival(player, newcomer, false, true);
        enterInLog(war, city, LOG_MOVED_IN, newcomer, 0);
        war.keepAndTell();
    } else if (allies < MOST_ALLIES) {
        showArrival(player, soldierAt(camp, city, allies++), true, true);
    } else {
        showArrival(player, soldierAt(camp, city, --allies), true, false);
    }
    player.notes.of<WarNotes>().siege.allies = allies;
    if (!endsSiege(war, player)) server.later(player, server.roll(5, 12), "warSiege");
}

// ---- Requests of players at a siege

void needTarget(Request& request, War& war, int city, int64_t ifProtected) {
    const int camp = campOf(request.player);
    request.need(camp && war.city(city).country != camp && areNeighbours(city, cityOf(request.player)), WAR_WRONG_CITY);
    request.need(!isCampHome(city), WAR_CITY_IS_HOME);
    request.need(!war.isProtected(city), ifProtected);
}

// Returns a list of `count` players for the client. `who` returns the nth player's id.
Value partyOf(int64_t count, const std::function<int64_t(int64_t n)>& who) {
    Value players = Value::array();
    for (int64_t n = 0; n < count; ++n) players.push_back({{"playerId", who(n)}});
    return players;
}

// Returns the best players of the two camps that can attack the city, and the player who asks.
Value scoresAgainst(const War& war, int holder, int64_t asker) {
    constexpr size_t LISTED = 10;
    Value scores = Value::array();
    for (int camp = 1; camp <= 3; ++camp)
        for (size_t place = 0; const Ranked& one : camp == holder ? std::vector<Ranked>() : war.ranking(camp))
            if (place++ < LISTED || one.id == asker)
                scores.push_back({{"country", camp},
                                  {"name", nameOf(war.server, one.id)},
                                  {"playerId", one.id},
                                  {"score", one.merit}});
    return scores;
}

void prepareToAttack(Request& request) {
    Server& server = request.server;
    ServerPlayer& player = request.player;
    const int city = cityArgument(request, WAR_WRONG_CITY);
    War war(server);
    needTarget(request, war, city, WAR_SIEGE_PROTECTED);
    const City& target = war.city(city);
    request.need(target.playerCount > 0, WAR_WRONG_CITY);
    leaveSiege(server, player);

    const int64_t allies = server.roll(FEWEST_ALLIES + 1, MOST_ALLIES - 1);
    Value party = partyOf(allies, [&](int64_t n) { return soldierAt(campOf(player), city, n); });
    for (ServerPlayer* comrade : comrades(server, player, city)) {
        party.push_back({{"playerId", comrade->id}});
        showArrival(*comrade, player.id, true, true);
    }
    party.push_back({{"playerId", player.id}});
    player.notes.of<WarNotes>().siege = {city, target.country, player.base.read().loginTime, allies};
    // Shows the player one simulated fight for the city that is already under way, and the fights of real players of
    // the same camp.
    const int64_t defender = war.defenderOf(city);
    Value matches{{std::to_string(soldierAt(campOf(player), city, allies - 1)), defender}};
    for (ServerPlayer* other : server.playing()) {
        const KeptFight fight = lastFight(*other, "countryWar");
        if (other != &player && campOf(*other) == campOf(player) && fight.open &&
            integer(field(fight.about, "city")) == city)
            matches[std::to_string(other->id)] = field(fight.about, "defender");
    }
    request.extra = {{"preparedPlayers", party},
                     {"defendPlayers", partyOf(target.playerCount, [&](int64_t n) { return war.defenderOf(city, n); })},
                     {"matches", matches},
                     {"battleLogs", target.log},
                     {"scoreInfos", scoresAgainst(war, target.country, player.id)}};
    server.later(player, 3, "warSiege", {{"defender", defender}});
}

void leavePrepareScene(Request& request) { leaveSiege(request.server, request.player); }

void countryWarReadyGo(Request& request) {
    ServerPlayer& player = request.player;
    const int city = cityArgument(request);
    War war(request.server);
    needTarget(request, war, city, WAR_CITY_PROTECTED);
    CooldownRecord* attacks = refilledEvent(player, COOL_COUNTRYWAR_ATTACK);
    request.need(attacks && attacks->Flag[TRIES_LEFT] > 0, WAR_NO_ATTACKS);
    --attacks->Flag[TRIES_LEFT];
    const City& target = war.city(city);
    const int64_t defender = target.playerCount > 0 ? war.defenderOf(city) : 0;
    openFight(request, "countryWar", 0, {{"city", city}, {"defender", defender}, {"ends", war.ends}});
    request.extra["playerId"] = defender;
    player.notes.of<WarNotes>().siege = {};
    for (ServerPlayer* comrade : comrades(request.server, player, city)) showMatch(*comrade, player.id, defender);
}

void countryWarUpload(Request& request) {
    const Value& result = request.table(1);
    closeFight(request, "countryWar", 0, [&](const Value& about, bool) {
        ServerPlayer& player = request.player;
        const int city = int(integer(field(about, "city"))), camp = campOf(player);
        const int64_t defender = integer(field(about, "defender"));
        const bool won = flag(field(result, "finish")) && integer(field(result, "cityId")) == city;
        request.extra = {{"finish", won}};
        War war(request.server);
        if (camp == 0 || field(about, "ends") != war.ends) return;  // the war to which this fight belongs is over
        enterInLog(war, city, won ? LOG_WON : LOG_FAILED, player.id, defender);
        for (ServerPlayer* comrade : comrades(request.server, player, city)) {
            showOutcome(*comrade, player.id, won);
            if (won) showArrival(*comrade, player.id, true, false);
        }
        if (!won) return;
        auto& notes = player.notes.of<WarNotes>();
        ++notes.merit;
        notes.kills += defender != 0;
        war.members[player.id] = {camp, war.members[player.id].merit + 1};
        // Another player may have taken the city since this fight began.
        if (war.city(city).country != camp && !war.isProtected(city)) war.beatDefender(city, camp);
        war.follow(player);
        war.keepAndTell();
    });
}

}  // namespace

void leaveSiege(Server& server, ServerPlayer& player) {
    if (const int city = besieged(player))
        for (ServerPlayer* comrade : comrades(server, player, city)) showArrival(*comrade, player.id, true, false);
    player.notes.of<WarNotes>().siege = {};
    server.notLater(player, "warSiege");
}

void loadSieges() {
    answer(SYS_BASIC, "prepareToAttack", prepareToAttack);
    answer(SYS_BASIC, "leavePrepareScene", leavePrepareScene);
    answer(SYS_BASIC, "countryWarReadyGo", countryWarReadyGo);
    answer(SYS_BASIC, "countryWarUpload", countryWarUpload);
    onTime("warSiege", siegeGoesOn);
}

}  // namespace country_war
