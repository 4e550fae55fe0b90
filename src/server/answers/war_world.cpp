#include "server/answers/war_world.h"

#include "modes/challenges/march_record.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace country_war {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(City, country, playerCount, protectedUntil, log, fallen)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Member, camp, merit)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(WarState, began, ends, next, settled, cities, records, members, marks,
                                                conquests, mostCities)

void Siege::registerKeys(Keys<Siege>& keys) {
    keys.registerKey("city", &Siege::city);
    keys.registerKey("holder", &Siege::holder);
    keys.registerKey("login", &Siege::login);
    keys.registerKey("allies", &Siege::allies);
}
void WarNotes::registerKeys(Keys<WarNotes>& keys) {
    keys.registerKey("warMerit", &WarNotes::merit);
    keys.registerKey("warKills", &WarNotes::kills);
    keys.registerKey("warDigs", &WarNotes::digs);
    keys.registerKey("warTasks", &WarNotes::stagesClaimed);
    keys.registerKey("warMarch", &WarNotes::march);
    keys.registerKey("warSiege", &WarNotes::siege);
    keys.registerKey("warTasksReached", &WarNotes::reached);
}

namespace {

struct SharedWar {
    WarState state;
    static void registerKeys(Keys<SharedWar>& keys) { keys.registerKey("countryWar", &SharedWar::state); }
};

// The latest wars before the present one, the oldest first, as they were when the server last looked at them. If the
// present war began under a wrong date, the one of the right week goes on. `ClockSetBack` doesn't move their times,
// because they stand in a list.
struct FormerWars {
    std::vector<WarState> wars;
    static void registerKeys(Keys<FormerWars>& keys) { keys.registerKey("lastCountryWar", &FormerWars::wars); }
};
constexpr size_t FORMER_WARS = 5;

struct Prize {
    int64_t player = 0, ended = 0;
    int camp = 0;
    int64_t rank = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Prize, player, ended, camp, rank)
struct WarPrizes {
    std::vector<Prize> owed;
    static void registerKeys(Keys<WarPrizes>& keys) { keys.registerKey("warPrizes", &WarPrizes::owed); }
};

constexpr std::array<int, WAR_CITIES + 1> FIRST_HOLDERS{0, 2, 2, 0, 1, 1, 1, 0, 0, 1, 0,
                                                        3, 3, 3, 0, 0, 3, 0, 0, 2, 2, 0};
constexpr int64_t LEAST_GARRISON = 3, HOME_GARRISON = 100;
constexpr int64_t PROTECTION = 600;  // seconds for which a city that has fallen can't be attacked
constexpr int64_t REST = 5 * HOUR;   // the pause between the end of a war, on Sunday, and the next war
constexpr int64_t WEEK = 7 * ONE_DAY_SEC;

int campOfPlace(int place) { return (place + 1) % 3 + 1; }
int64_t cast(std::mt19937& dice, int64_t from, int64_t to) { return from + int64_t(dice() % uint64_t(to - from + 1)); }

}  // namespace

// ---- The weekly war: its beginning, its end and its prizes

War::War(Server& server) : WarState(server.shared().read<SharedWar>().state), server(server) {
    resumeAfterWrongDate();
    // The clock may have been set back, which also moves the war's stored times. The war must still end on Sunday, and
    // no city may stay protected for longer than usual.
    for (City& one : cities) one.protectedUntil = std::min(one.protectedUntil, now + PROTECTION);
    if (ends) ends = endOfSeason(std::min(ends, now)) - REST;
    settled = settled && isOver();
    if (ends == 0) {
        begin(now);  // a new world's first war begins when its first player comes
    } else if (now > ends + REST) {
        auto& former = server.shared().of<FormerWars>().wars;
        if (former.size() >= FORMER_WARS) former.erase(former.begin());
        former.push_back(*this);
        catchUp();
        begin(std::max(ends + REST, endOfSeason(now) - WEEK) + 1);
    } else if (!isDue(now)) {
        return;
    }
    catchUp();
    keepAndTell();
}

// Forgets former wars of later weeks, because they took place under a wrong date. If this week's war was interrupted by
// them, it goes on. Merit that players have earned in the war that replaced it counts, too.
void War::resumeAfterWrongDate() {
    const int64_t sunday = endOfSeason(now) - REST;
    const std::vector<WarState>& stored = server.shared().read<FormerWars>().wars;
    if (stored.empty() || stored.back().ends < sunday) return;
    auto& former = server.shared().of<FormerWars>().wars;
    std::erase_if(former, [&](const WarState& one) { return one.ends > sunday; });
    if (former.empty() || former.back().ends < sunday) return;
    const auto later = std::exchange(static_cast<WarState&>(*this), former.back()).members;
    former.pop_back();
    for (auto& [id, member] : later) members[id] = {member.camp, members[id].merit + member.merit};
    keep();
}

void War::begin(int64_t time) {
    WarState fresh;
    fresh.began = time;
    fresh.ends = endOfSeason(time) - REST;
    fresh.next = time + PROTECTION;
    fresh.conquests = conquests;
    fresh.mostCities = mostCities;
    static_cast<WarState&>(*this) = fresh;
    std::mt19937 dice{uint32_t(ends)};
    for (int index = 1; index <= WAR_CITIES; ++index) {
        const int holder = city(index).country = FIRST_HOLDERS[size_t(index)];
        if (holder == 0) continue;
        city(index).playerCount = isCampHome(index) ? HOME_GARRISON : cast(dice, LEAST_GARRISON, MOST_GARRISON);
        countCities(holder);
    }
}

void War::catchUp() {
    std::mt19937 dice{uint32_t(next)};
    while (next <= std::min(now, ends)) {
        attackOfOthers(dice);
        const int64_t hour = next / HOUR;
        next += cast(dice, 120, 420);
        if (next / HOUR == hour) continue;
        for (const City& one : cities) conquests[size_t(one.country)] += one.country != 0;
    }
    if (isOver() && !std::exchange(settled, true)) settle();
}

void War::settle() {
    std::vector<Prize>& owed = server.shared().of<WarPrizes>().owed;
    for (int camp = 1; camp <= 3; ++camp)
        for (int64_t rank = 0; const Ranked& one : ranking(camp))
            if (++rank; members.contains(one.id)) owed.push_back({one.id, ends, camp, rank});
}

// Sends the prizes of the last war, to ten players a second. Most of them are offline, and loading their records takes
// time.
static void handPrizes(Server& server) {
    constexpr size_t A_SECOND = 10;
    if (server.shared().read<WarPrizes>().owed.empty()) return;
    std::vector<Prize>& owed = server.shared().of<WarPrizes>().owed;
    const std::vector<Prize> next(owed.begin(), owed.begin() + std::min(owed.size(), A_SECOND));
    owed.erase(owed.begin(), owed.begin() + next.size());
    for (const Prize& one : next)
        if (ServerPlayer* player = server.player(one.player))
            sendRewards(*player, "国战排名奖励",
                        dateText(one.ended, "%-m月%-d日结束的国战中，") + "主公的战功在" + warCamp(one.camp).name +
                            "名列第" + std::to_string(one.rank) + "，特发奖励，请查收。",
                        CountryWarRankReward.forRank(one.rank).rewards);
}

void War::keep() { server.shared().of<SharedWar>().state = *this; }

void War::keepAndTell() {
    keep();
    for (ServerPlayer* player : server.playing()) {
        if (campOf(*player) == 0) continue;
        follow(*player);
        player->push(SYS_BASIC, "refreshCountryWarInfo", info(campOf(*player)));
    }
}

void warGoesOn(Server& server) {
    // A new world's first war begins when its first player comes.
    if (server.shared().read<SharedWar>().state.ends == 0) return;
    War war(server);
    // Cities whose protection has ended can be attacked again.
    for (ServerPlayer* player : server.playing()) war.follow(*player);
    handPrizes(server);
}

// ---- Attacks on cities

// Plays an attack of simulated players: a random camp adds a defender to one of its cities and attacks a neighbouring
// city.
void War::attackOfOthers(std::mt19937& dice) {
    const int camp = int(cast(dice, 1, 3));
    std::vector<int> held, targets;
    for (int index = 1; index <= WAR_CITIES; ++index)
        if (city(index).country == camp) held.push_back(index);
    for (int index = 1; index <= WAR_CITIES; ++index)
        if (city(index).country != camp && !isCampHome(index) && city(index).protectedUntil <= next &&
            std::ranges::any_of(held, [&](int own) { return areNeighbours(own, index); }))
            targets.push_back(index);
    auto anyOf = [&](const std::vector<int>& some) { return some[dice() % some.size()]; };
    if (City& helped = city(anyOf(held)); helped.playerCount < MOST_GARRISON) ++helped.playerCount;
    if (targets.empty()) return;
    const int target = anyOf(targets);
    if (const int64_t wins = cast(dice, 0, 2); !isRepelled(target) && wins > 0) beatDefenders(target, camp, wins, next);
}

// Returns the real players in a city. Their profiles tell where they are, so that no other records have to be loaded.
std::vector<ServerPlayer*> War::playersIn(int index) {
    std::vector<ServerPlayer*> all;
    for (const ProfilePtr& one : server.population.real())
        if (one->warCity == index && members.contains(one->id))
            if (ServerPlayer* player = server.player(one->id); cityOf(*player) == index) all.push_back(player);
    return all;
}

// True if real players in the city repel an attack. Players can only do this a few times, so each of them then has one
// defence less.
bool War::isRepelled(int index) {
    bool repelled = false;
    for (ServerPlayer* player : playersIn(index))
        if (CooldownRecord* defences = player->event(COOL_COUNTRYWAR_DEFENCE);
            campOf(*player) == city(index).country && defences && defences->Flag[TRIES_LEFT] > 0) {
            --defences->Flag[TRIES_LEFT];
            repelled = true;
        }
    return repelled;
}

void War::beatDefenders(int index, int camp, int64_t count, int64_t time) {
    constexpr size_t LOGGED = 20;
    City& target = city(index);
    target.fallen += count;
    if ((target.playerCount -= count) > 0) return;
    records.insert(records.begin(), std::to_string(camp) + std::to_string(target.country) + std::to_string(index));
    if (records.size() > LOGGED) records.pop_back();
    target = {camp, LEAST_GARRISON, time + PROTECTION, Value::array(), target.fallen};
    countCities(camp);
    for (ServerPlayer* player : playersIn(index)) sendHomeIfFallen(*player);
}

int64_t War::defenderOf(int index, int64_t n) const {
    const City& target = cities[size_t(index)];
    return soldierAt(target.country, index, target.fallen + n);
}

void War::countCities(int camp) {
    int64_t& most = mostCities[size_t(camp)];
    most = std::max<int64_t>(most, std::ranges::count(cities, camp, &City::country));
}

void War::sendHomeIfFallen(ServerPlayer& player) {
    const int camp = campOf(player), stands = cityOf(player);
    if (camp == 0 || stands == 0 || city(stands).country == camp) return;
    stopMarch(player);
    player.event(COOL_COUNTRYWAR_CITY)->value() = warCamp(camp).home;
}

void War::follow(ServerPlayer& player) {
    if (campOf(player) == 0 || isOver()) return;
    for (int64_t id : {COOL_COUNTRYWAR_COUNTRY, COOL_COUNTRYWAR_CITY, COOL_COUNTRYWAR_ATTACK, COOL_COUNTRYWAR_DEFENCE,
                       COOL_COUNTRYWAR_DIG})
        if (const CooldownRecord* event = player.events.read(id); event && event->EndTime != ends)
            player.events[id].EndTime = ends;
    sendHomeIfFallen(player);
    for (int index = 1; index <= WAR_CITIES; ++index) {
        const int64_t open = COOL_COUNTRYWAR_CITYOPEN + index;
        const CooldownRecord* record = player.events.read(open);
        if (isProtected(index) && record) player.events.remove(open);
        if (!isProtected(index) && (!record || record->endedBefore(now))) player.event(open, COOLDOWN_SEC, ends - now);
    }
}

// ---- The country war in the form that the client gets

Value War::cityTable() const {
    Value table = Value::object();
    for (size_t index = 1; index <= WAR_CITIES; ++index)
        table[std::to_string(index)] = {{"country", cities[index].country}, {"playerCount", cities[index].playerCount}};
    return table;
}

Value War::info(int camp) const {
    Value infos = cityTable();
    infos["markedCity"] = marks[size_t(camp)];
    return {{"infos", infos}, {"records", records}};
}

int War::smallestCamp() const {
    std::array<int, 4> size{INT_MAX};
    for (int place = 0; place < SIMULATED_PLAYERS; ++place) ++size[size_t(campOfPlace(place))];
    for (auto& [id, member] : members) ++size[size_t(member.camp)];
    return int(std::ranges::min_element(size) - size.begin());
}

// Returns the players of a camp by their merit in the war. Most simulated players hardly fight. The keenest few earn as
// much merit as a real player who plays several times a day.
std::vector<Ranked> War::ranking(int camp) const {
    // `HEAD_START` makes sure that the ranking of a new war isn't empty.
    constexpr double MOST_A_DAY = 22, HEAD_START = 2.5 * HOUR;
    const double days = (double(std::min(now, ends) - began) + HEAD_START) / ONE_DAY_SEC;
    std::vector<Ranked> all;
    for (auto& [id, member] : members)
        if (member.camp == camp) all.push_back({id, member.merit});
    std::mt19937 dice{uint32_t(ends)};
    for (int place = 0; place < SIMULATED_PLAYERS; ++place) {
        const double zeal = double(cast(dice, 0, 1000)) / 1000;
        if (campOfPlace(place) == camp)
            all.push_back({FIRST_SIMULATED_ID + place, int64_t(MOST_A_DAY * std::pow(zeal, 4) * days)});
    }
    std::erase_if(all, [](const Ranked& one) { return one.merit <= 0; });
    std::ranges::stable_sort(all, std::greater{}, &Ranked::merit);
    return all;
}

// ---- A player's camp, city and march in the country war

static int firstFlag(const ServerPlayer& player, int64_t id, int64_t most) {
    const CooldownRecord* record = player.events.read(id);
    return record && !record->endedBefore(serverNow()) ? int(std::clamp<int64_t>(record->value(), 0, most)) : 0;
}

int campOf(const ServerPlayer& player) { return firstFlag(player, COOL_COUNTRYWAR_COUNTRY, 3); }
int cityOf(const ServerPlayer& player) { return firstFlag(player, COOL_COUNTRYWAR_CITY, WAR_CITIES); }

// Ends the player's march in the country war. The march's remaining timed steps name its old number, so they do
// nothing.
void stopMarch(ServerPlayer& player) {
    ++player.notes.of<WarNotes>().march;
    if (player.event(COOL_COUNTRYWAR_MOVE)) player.events.remove(COOL_COUNTRYWAR_MOVE);
}

int64_t soldierAt(int camp, int city, int64_t n) {
    constexpr int64_t STORMED = WAR_CITIES - 3, A_CITY = SIMULATED_PLAYERS / 3 / STORMED;
    static_assert(A_CITY > MOST_GARRISON, "a full garrison has somebody to follow whoever falls");
    int64_t number = 0;  // the city's number among the cities that can be attacked
    for (int before = 1; before < city; ++before) number += !isCampHome(before);
    return FIRST_SIMULATED_ID + (number + n % A_CITY * STORMED) * 3 + (camp + 1) % 3;
}

std::string nameOf(Server& server, int64_t playerId) {
    const ProfilePtr profile = server.population.profile(playerId);
    return profile ? profile->name : "";
}

int cityArgument(const Request& request, int64_t code) {
    const int64_t city = request.integer(1);
    request.need(city >= 1 && city <= WAR_CITIES, code);
    return int(city);
}

}  // namespace country_war
