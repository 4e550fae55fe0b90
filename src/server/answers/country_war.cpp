// The country war: three camps and 21 cities, from Monday to Sunday. The other players fight on while nobody looks.
#include "guild/war/war_map.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/fights.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

constexpr int64_t MOST_COUNTS = 10, SECONDS_A_ROAD = 60, PROTECTED = 600, LOWEST_OFFICE = 41;
constexpr std::array<int, 4> HOMES{0, 5, 1, 12};
// Who holds which city when a war begins.
constexpr std::array<int, WAR_CITIES> FIRST_HOLDERS{2, 2, 0, 1, 1, 1, 0, 0, 1, 0, 3, 3, 3, 0, 0, 3, 0, 0, 2, 2, 0};
constexpr int64_t GARRISON = 30, HOME_GARRISON = 100;

// ---- The state of the war, one for all

int64_t weekOf(int64_t time) { return (gameDayOf(time) + 3) / 7; }  // Monday 05:00 begins one
// Sunday's last second; then the camps rest until Monday 05:00.
int64_t endOfWar(int64_t time) { return endOfSeason(time) - 5 * 3600; }
bool isOver(int64_t time) { return time > endOfWar(time); }

Value& warState(Server& server) {
    Value& war = server.shared()["war"];
    const int64_t now = serverNow();
    if (integer(field(war, "week"), -1) == weekOf(now)) return war;
    war = {{"week", weekOf(now)},
           {"cities", Value::object()},
           {"records", Value::array()},
           {"markedCity", 0},
           {"next", now}};
    for (int city = 1; city <= WAR_CITIES; ++city) {
        const int holder = FIRST_HOLDERS[size_t(city - 1)];
        const bool home = std::ranges::count(HOMES, city) > 0;
        war["cities"][std::to_string(city)] = {{"country", holder},
                                               {"playerCount", home     ? HOME_GARRISON
                                                               : holder ? GARRISON
                                                                        : 0}};
    }
    return war;
}

Value& cityState(Server& server, int64_t city) { return warState(server)["cities"][std::to_string(city)]; }
int64_t holderOf(Server& server, int64_t city) { return integer(field(cityState(server, city), "country")); }
int64_t garrisonOf(Server& server, int64_t city) { return integer(field(cityState(server, city), "playerCount")); }
bool isProtected(Server& server, int64_t city) {
    return integer(field(cityState(server, city), "protected")) > serverNow();
}

Value cityInfos(Server& server) {
    Value infos = Value::object();
    for (int city = 1; city <= WAR_CITIES; ++city)
        infos[std::to_string(city)] = {{"country", holderOf(server, city)}, {"playerCount", garrisonOf(server, city)}};
    return infos;
}

Value warInfo(Server& server) {
    Value infos = cityInfos(server);
    infos["markedCity"] = warState(server)["markedCity"];
    return {{"infos", infos}, {"records", warState(server)["records"]}};
}

void conquer(Server& server, int64_t city, int64_t camp) {
    constexpr size_t KEPT = 20;
    Value& records = warState(server)["records"];
    records.insert(records.begin(),
                   std::to_string(camp) + std::to_string(holderOf(server, city)) + std::to_string(city));
    if (records.size() > KEPT) records.erase(KEPT);
    cityState(server, city) = {{"country", camp}, {"playerCount", 5}, {"protected", serverNow() + PROTECTED}};
}

int64_t campOf(ServerPlayer& player) {
    const CooldownRecord* joined = player.event(COOL_COUNTRYWAR_COUNTRY);
    return joined ? joined->Flag[0] : 0;
}

// A city under protection is closed for the player, too.
void openCities(Server& server, ServerPlayer& player) {
    if (campOf(player) == 0) return;
    const int64_t left = endOfWar(serverNow()) - serverNow();
    for (int64_t city = 1; city <= WAR_CITIES; ++city) {
        const int64_t id = COOL_COUNTRYWAR_CITYOPEN + city;
        if (isProtected(server, city) && player.event(id)) player.events.remove(id);
        if (!isProtected(server, city)) player.event(id, COOLDOWN_SEC, left);
    }
}

// ---- The others: every few minutes a camp attacks a neighbour

bool fightOfOthers(Server& server) {
    const int64_t camp = server.roll(1, 3);
    std::vector<int> targets;
    for (int city = 1; city <= WAR_CITIES; ++city) {
        if (holderOf(server, city) == camp || std::ranges::count(HOMES, city) || isProtected(server, city)) continue;
        for (int near = 1; near <= WAR_CITIES; ++near)
            if (areNeighbours(city, near) && holderOf(server, near) == camp) {
                targets.push_back(city);
                break;
            }
    }
    if (targets.empty()) return false;
    const int city = targets[size_t(server.roll(0, int64_t(targets.size()) - 1))];
    Value& state = cityState(server, city);
    const int64_t garrison = garrisonOf(server, city);
    if (garrison > 0 && !server.chance(.05)) {
        state["playerCount"] = std::clamp<int64_t>(garrison + server.roll(-8, 6), 0, 100);
        return false;
    }
    conquer(server, city, camp);
    return true;
}

void warGoesOn(Server& server) {
    constexpr int AT_ONCE = 50;  // after a long absence
    const int64_t now = serverNow();
    if (now < integer(field(field(server.shared(), "war"), "next"))) return;
    Value& war = warState(server);
    bool fallen = false;
    for (int n = 0; n < AT_ONCE && integer(war["next"]) <= now && !isOver(now); ++n) {
        fallen |= fightOfOthers(server);
        war["next"] = integer(war["next"]) + server.roll(120, 420);
    }
    war["next"] = std::max(integer(war["next"]), now + 60);
    for (ServerPlayer* player : server.playing()) {
        if (!campOf(*player)) continue;
        openCities(server, *player);
        if (fallen) player->push(SYS_BASIC, "refreshCountryWarInfo", warInfo(server));
    }
    server.keep();
}

// ---- Requests of the player

int64_t cityArgument(const Request& request, int64_t code = ERROR_INDEX) {
    const int64_t city = request.integer(1);
    request.need(city >= 1 && city <= WAR_CITIES, code);
    return city;
}

int64_t cityOfPlayer(Request& request) {
    const CooldownRecord* stands = request.player.event(COOL_COUNTRYWAR_CITY);
    request.need(stands);
    return stands->Flag[0];
}

int64_t merit(const ServerPlayer& player) { return integer(field(player.notes, "warMerit")); }

void joinCountryWar(Request& request) {
    Server& server = request.server;
    ServerPlayer& player = request.player;
    request.need(!isOver(request.now), -2);
    if (campOf(player) == 0) {
        std::array<int64_t, 4> size{INT64_MAX};
        for (int city = 1; city <= WAR_CITIES; ++city)
            size[size_t(holderOf(server, city))] += holderOf(server, city) ? garrisonOf(server, city) : 0;
        const int64_t camp = std::ranges::min_element(size) - size.begin(), left = endOfWar(request.now) - request.now;
        player.event(COOL_COUNTRYWAR_COUNTRY, COOLDOWN_SEC, left).Flag[0] = camp;
        player.event(COOL_COUNTRYWAR_CITY, COOLDOWN_SEC, left).Flag[0] = HOMES[size_t(camp)];
        player.event(COOL_COUNTRYWAR_ATTACK, COOLDOWN_SEC, left).Flag = {MOST_COUNTS, request.now};
        player.event(COOL_COUNTRYWAR_DEFENCE, COOLDOWN_SEC, left).Flag[0] = MOST_COUNTS;
        player.event(COOL_COUNTRYWAR_DIG, COOLDOWN_SEC, left).Flag = {MOST_COUNTS, request.now, 0};
        openCities(server, player);
    }
    request.extra = warInfo(server);
    request.extra["merit"] = merit(player);
}

void getAllCityInfo(Request& request) {
    request.need(campOf(request.player));
    openCities(request.server, request.player);
    request.extra = warInfo(request.server);
    request.extra["merit"] = merit(request.player);
}

// The player passes through the cities of his way, a minute a road.
void countryWarMove(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t city = cityArgument(request, -2), from = cityOfPlayer(request), camp = campOf(player);
    request.need(!player.event(COOL_COUNTRYWAR_MOVE));
    const auto path = getRightPath(int(from), int(city), [&](int on) { return holderOf(request.server, on) == camp; });
    request.need(!path.empty(), -2);
    const int64_t seconds = SECONDS_A_ROAD * (int64_t(path.size()) - 1);
    player.event(COOL_COUNTRYWAR_MOVE, COOLDOWN_SEC, seconds).Flag[0] = city;
    for (size_t step = 1; step < path.size(); ++step)
        request.server.later(player, SECONDS_A_ROAD * int64_t(step), "marchesOn", path[step]);
    request.extra = cityInfos(request.server);
    request.extra["path"] = path;
}

void marchesOn(Server&, ServerPlayer& player, const Value& city) {
    if (CooldownRecord* stands = player.event(COOL_COUNTRYWAR_CITY)) stands->Flag[0] = integer(city);
}

void countryWarDig(Request& request) {
    constexpr int64_t LONGEST_LOCK = 1800, LOCK = 600, MONEY = 1000;
    const int64_t city = cityArgument(request);
    request.need(campOf(request.player) && holderOf(request.server, city) == campOf(request.player));
    CooldownRecord* dig = refilledEvent(request.player, COOL_COUNTRYWAR_DIG);
    request.need(dig && dig->Flag[0] > 0 && dig->Flag[2] - request.now < LONGEST_LOCK);
    --dig->Flag[0];
    dig->Flag[2] = std::max(dig->Flag[2], request.now) + LOCK;
    request.player.basic->Money += MONEY;
}

template <int64_t EVENT>
void buyCount(Request& request) {
    constexpr int64_t PRICE = 100, MORE = 2;
    refilledEvent(request.player, EVENT);
    CooldownRecord* count = request.player.event(EVENT);
    request.need(count && count->Flag[0] < MOST_COUNTS);
    request.payDiamonds(PRICE);
    count->Flag[0] = std::min(count->Flag[0] + MORE, MOST_COUNTS);
}

void getDailySalary(Request& request) {
    constexpr int64_t TAKEN = 2901;
    request.need(campOf(request.player));
    request.need(!request.player.event(COOL_COUNTRYWAR_DAILYSALARY), TAKEN);
    request.player.today(COOL_COUNTRYWAR_DAILYSALARY);
    int64_t office = LOWEST_OFFICE;
    while (office > 1 && Repository.Office[office - 1]->Record <= merit(request.player)) --office;
    request.player.basic->Money += Repository.Office[office]->Money;
    request.player.basic->Gold += Repository.Office[office]->Currency;
}

void markCity(Request& request) {
    constexpr int64_t LEADER = 1;
    const int64_t city = cityArgument(request);
    request.need(request.player.basic.read().unionPost == LEADER);
    warState(request.server)["markedCity"] = city;
    request.player.push(SYS_BASIC, "refreshMarkCity", {{"cityIndex", city}});
}

// ---- Attacks

void needTarget(Request& request, int64_t city) {
    request.need(campOf(request.player) && holderOf(request.server, city) != campOf(request.player), -2);
    request.need(areNeighbours(int(city), int(cityOfPlayer(request))), -2);
}

// Players of a camp in a fixed order for each city.
Value playersOf(int64_t camp, int64_t city, int64_t count) {
    Value players = Value::array();
    for (int place = int(city * 17 % 100); place < SIMULATED_PLAYERS && int64_t(players.size()) < count; ++place)
        if (place % 4 == camp % 4) players.push_back({{"playerId", FIRST_SIMULATED_ID + place}});
    return players;
}

void prepareToAttack(Request& request) {
    constexpr int64_t SHOWN = 30, ALLIES = 6;
    Server& server = request.server;
    const int64_t city = cityArgument(request, -2), camp = campOf(request.player);
    needTarget(request, city);
    request.need(!isProtected(server, city), -1);
    request.need(garrisonOf(server, city) > 0, -2);
    Value attackers = playersOf(camp, city, ALLIES), scores = Value::array();
    for (const Value& ally : attackers) {
        const PlayerProfile& one = *server.population.profile(integer(field(ally, "playerId")));
        scores.push_back({{"country", camp}, {"name", one.name}, {"playerId", one.id}, {"score", one.place / 10}});
    }
    scores.push_back({{"country", camp},
                      {"name", request.player.base.read().playerName},
                      {"playerId", request.player.id},
                      {"score", merit(request.player)}});
    attackers.push_back({{"playerId", request.player.id}});
    request.extra = {
        {"preparedPlayers", attackers},
        {"defendPlayers", playersOf(holderOf(server, city), city, std::min(garrisonOf(server, city), SHOWN))},
        {"matches", Value::object()},
        {"battleLogs", Value::array()},
        {"scoreInfos", scores}};
    request.player.notes["warScene"] = city;
    server.later(request.player, 5, "warScene", city);
}

void leavePrepareScene(Request& request) { request.player.notes.erase("warScene"); }

// What happens around a player who waits before a city: an ally steps forward, fights, and the log tells how it went.
void sceneGoesOn(Server& server, ServerPlayer& player, const Value& about) {
    const int64_t city = integer(about), camp = campOf(player);
    if (field(player.notes, "warScene") != about || camp == 0) return;
    if (holderOf(server, city) == camp || isOver(serverNow())) {
        player.notes.erase("warScene");
        return player.push(SYS_BASIC, "closePrepareLayer");
    }
    const Value allies = playersOf(camp, city, 6), guards = playersOf(holderOf(server, city), city, 30);
    if (!allies.empty() && !guards.empty()) {
        const int64_t ally = integer(field(allies[size_t(server.roll(0, int64_t(allies.size()) - 1))], "playerId"));
        const int64_t guard = integer(field(guards[size_t(server.roll(0, int64_t(guards.size()) - 1))], "playerId"));
        player.push(SYS_BASIC, "addOneMatch", {{"playerId1", ally}, {"playerId2", guard}});
        server.later(player, 8, "warMatch", {{"city", city}, {"ally", ally}, {"guard", guard}});
    }
    server.later(player, server.roll(12, 25), "warScene", city);
}

void matchEnds(Server& server, ServerPlayer& player, const Value& about) {
    if (field(player.notes, "warScene") != field(about, "city")) return;
    const bool won = server.chance(.5);
    const PlayerProfile &ally = *server.population.profile(integer(field(about, "ally"))),
                        &guard = *server.population.profile(integer(field(about, "guard")));
    player.push(SYS_BASIC, "refreshMatchesPlayerStatus", {{"playerId", ally.id}, {"finished", won}});
    player.push(SYS_BASIC, "refreshBattleLog",
                {{"infos", Value::array({{{"status", won ? 1 : 0}, {"name1", ally.name}, {"name2", guard.name}}})}});
}

void countryWarReadyGo(Request& request) {
    const int64_t city = cityArgument(request);
    needTarget(request, city);
    CooldownRecord* attacks = refilledEvent(request.player, COOL_COUNTRYWAR_ATTACK);
    request.need(attacks && attacks->Flag[0] > 0, -1);
    --attacks->Flag[0];
    openFight(request, "countryWar", 0, city);
    const Value guards = playersOf(holderOf(request.server, city), city, 30);
    request.extra["playerId"] =
        guards.empty() || garrisonOf(request.server, city) == 0
            ? 0
            : integer(field(guards[size_t(request.server.roll(0, int64_t(guards.size()) - 1))], "playerId"));
}

void countryWarUpload(Request& request) {
    const Value& result = request.table(1);
    closeFight(request, "countryWar", 0, [&](const Value& about, bool) {
        const int64_t city = integer(about), camp = campOf(request.player);
        const bool won = flag(field(result, "finish")) && integer(field(result, "cityId")) == city;
        request.extra = {{"finish", won}};
        if (!won || camp == 0) return;
        request.player.notes["warMerit"] = merit(request.player) + 1;
        if (holderOf(request.server, city) == camp) return;  // an ally was faster
        const int64_t left = std::max<int64_t>(garrisonOf(request.server, city) - 1, 0);
        if (left > 0) {
            cityState(request.server, city)["playerCount"] = left;
        } else {
            conquer(request.server, city, camp);
            openCities(request.server, request.player);
            request.player.push(SYS_BASIC, "refreshCountryWarInfo", warInfo(request.server));
        }
    });
}

}  // namespace

void loadCountryWarAnswers() {
    answer(SYS_BASIC, "joinCountryWar", joinCountryWar);
    answer(SYS_BASIC, "getAllCityInfo", getAllCityInfo);
    answer(SYS_BASIC, "countryWarMove", countryWarMove);
    answer(SYS_BASIC, "countryWarDig", countryWarDig);
    answer(SYS_BASIC, "buyCountryWarAttackCount", buyCount<COOL_COUNTRYWAR_ATTACK>);
    answer(SYS_BASIC, "buyCountryWarDefenceCount", buyCount<COOL_COUNTRYWAR_DEFENCE>);
    answer(SYS_BASIC, "getCountryWarDailySalary", getDailySalary);
    answer(SYS_BASIC, "markCity", markCity);
    answer(SYS_BASIC, "prepareToAttack", prepareToAttack);
    answer(SYS_BASIC, "leavePrepareScene", leavePrepareScene);
    answer(SYS_BASIC, "countryWarReadyGo", countryWarReadyGo);
    answer(SYS_BASIC, "countryWarUpload", countryWarUpload);
    onTime("marchesOn", marchesOn);
    onTime("warScene", sceneGoesOn);
    onTime("warMatch", matchEnds);
    whilePlayed(warGoesOn);
}
