// The server's answers to a player's actions on the map of the country war: joining a camp, marching from city to city,
// developing cities for gold coins, marking a city for the camp, and buying more attacks and defences.
#include "modes/challenges/march_record.h"
#include "profile/event_flags.h"
#include "server/answers.h"
#include "server/answers/war_world.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace country_war {
namespace {

void showWar(Request& request, War& war) {
    leaveSiege(request.server, request.player);
    war.members[request.player.id].camp = campOf(request.player);
    war.follow(request.player);
    war.keep();
    request.extra = war.info(campOf(request.player));
    addStanding(request, war);
}

void joinCountryWar(Request& request) {
    ServerPlayer& player = request.player;
    request.needName();
    War war(request.server);
    request.need(!war.isOver(), WAR_IS_OVER);
    if (campOf(player) == 0) {
        auto forThisWar = [&](int64_t id) -> auto& { return player.event(id, COOLDOWN_SEC, war.ends - war.now).Flag; };
        const int camp = war.smallestCamp();
        stopMarch(player);
        forThisWar(COOL_COUNTRYWAR_COUNTRY) = {camp};
        forThisWar(COOL_COUNTRYWAR_CITY) = {warCamp(camp).home};
        forThisWar(COOL_COUNTRYWAR_ATTACK) = {WAR_MOST_COUNTS, war.now};
        forThisWar(COOL_COUNTRYWAR_DEFENCE) = {WAR_MOST_COUNTS};
        forThisWar(COOL_COUNTRYWAR_DIG) = {WAR_MOST_COUNTS, war.now};
    }
    showWar(request, war);
}

void getAllCityInfo(Request& request) {
    request.need(campOf(request.player));
    War war(request.server);
    showWar(request, war);
}

// Sends the state of the war again, because the client may have missed what `War::keepAndTell` has sent.
void tellWarAgain(Server& server, ServerPlayer& player) {
    if (const int camp = campOf(player)) player.push(SYS_BASIC, "refreshCountryWarInfo", War(server).info(camp));
}

// Starts a march to a city of the player's own camp. It leads through the cities on the way and takes a minute for each
// road.
void countryWarMove(Request& request) {
    constexpr int64_t SECONDS_A_ROAD = 60;
    ServerPlayer& player = request.player;
    const int goal = cityArgument(request, WAR_WRONG_CITY), camp = campOf(player);
    War war(request.server);
    request.need(camp && cityOf(player) && !player.event(COOL_COUNTRYWAR_MOVE));
    const auto path = getRightPath(cityOf(player), goal, [&](int on) { return war.city(on).country == camp; });
    request.need(!path.empty(), WAR_WRONG_CITY);
    player.event(COOL_COUNTRYWAR_MOVE, COOLDOWN_SEC, SECONDS_A_ROAD * (int64_t(path.size()) - 1)).value() = goal;
    for (size_t step = 1; step < path.size(); ++step)
        request.server.later(player, SECONDS_A_ROAD * int64_t(step), "marchesOn",
                             {{"march", player.notes.read<WarNotes>().march}, {"city", path[step]}});
    request.extra = war.cityTable();
    request.extra["path"] = path;
}

// Moves a marching player into the next city. The march ends at its goal, or before a city that another camp has taken
// meanwhile.
void marchesOn(Server& server, ServerPlayer& player, const Value& step) {
    War war(server);
    if (cityOf(player) == 0 || integer(field(step, "march"), -1) != player.notes.read<WarNotes>().march) return;
    const int city = int(integer(field(step, "city")));
    if (war.city(city).country != campOf(player)) return stopMarch(player);
    player.event(COOL_COUNTRYWAR_CITY)->value() = city;
    if (const CooldownRecord* march = player.event(COOL_COUNTRYWAR_MOVE); march && march->value() == city)
        stopMarch(player);
}

void countryWarDig(Request& request) {
    constexpr int64_t LOCK = 600;
    ServerPlayer& player = request.player;
    const int city = cityArgument(request);
    War war(request.server);
    request.need(campOf(player) && war.city(city).country == campOf(player));
    CooldownRecord* dig = refilledEvent(player, COOL_COUNTRYWAR_DIG);
    request.need(dig && dig->Flag[TRIES_LEFT] > 0 && dig->Flag[DIG_LOCKED_UNTIL] - request.now < WAR_LONGEST_LOCK);
    --dig->Flag[TRIES_LEFT];
    dig->Flag[DIG_LOCKED_UNTIL] = std::max(dig->Flag[DIG_LOCKED_UNTIL], request.now) + LOCK;
    ++player.notes.of<WarNotes>().digs;
    request.reward({MONEY, WAR_DIG_MONEY});
    addStanding(request, war);
}

template <int64_t EVENT>
void buyCount(Request& request) {
    constexpr int64_t MORE = 2;
    CooldownRecord* count = refilledEvent(request.player, EVENT);
    request.need(count && count->Flag[TRIES_LEFT] < WAR_MOST_COUNTS);
    request.payDiamonds(WAR_COUNTS_PRICE);
    count->Flag[TRIES_LEFT] = count->Flag[TRIES_LEFT] + MORE;
}

void markCity(Request& request) {
    constexpr int64_t LEADER = 1;
    const int city = cityArgument(request), camp = campOf(request.player);
    request.need(camp && request.player.basic.read().unionPost == LEADER);
    War war(request.server);
    war.marks[size_t(camp)] = city;
    war.keep();
    for (ServerPlayer* player : request.server.playing())
        if (campOf(*player) == camp) player->push(SYS_BASIC, "refreshMarkCity", {{"cityIndex", city}});
}

void load() {
    answer(SYS_BASIC, "joinCountryWar", joinCountryWar);
    answer(SYS_BASIC, "getAllCityInfo", getAllCityInfo);
    answer(SYS_BASIC, "countryWarMove", countryWarMove);
    answer(SYS_BASIC, "countryWarDig", countryWarDig);
    answer(SYS_BASIC, "buyCountryWarAttackCount", buyCount<COOL_COUNTRYWAR_ATTACK>);
    answer(SYS_BASIC, "buyCountryWarDefenceCount", buyCount<COOL_COUNTRYWAR_DEFENCE>);
    answer(SYS_BASIC, "markCity", markCity);
    onTime("marchesOn", marchesOn);
    whilePlayed(warGoesOn);
    everyReconnection(tellWarAgain);
}

}  // namespace
}  // namespace country_war

void loadCountryWarAnswers() {
    country_war::load();
    country_war::loadRewards();
    country_war::loadSieges();
}
