// The country war, which all players share: three camps fight for 21 cities from Monday to Sunday. What simulated
// players do there is computed when the war is next looked at.
#pragma once

#include <random>

#include "guild/war/war_map.h"
#include "guild/war/war_rules.h"
#include "server/request.h"

namespace country_war {

constexpr int64_t MOST_GARRISON = 8;  // the most defenders in a city that isn't a camp's home

struct City {
    int country = 0;
    int64_t playerCount = 0, protectedUntil = 0;
    Value log = Value::array();  // the last fights for the city, the latest first
    int64_t fallen = 0;          // defenders beaten so far; it decides which simulated players defend next
};

struct Member {
    int camp = 0;
    int64_t merit = 0;  // the merit that the player has earned this week
};

struct Ranked {
    int64_t id, merit;
};

// The war as it is stored with the world. In arrays by camp, entry 0 stands for no camp.
struct WarState {
    int64_t began = 0, ends = 0;
    int64_t next = 0;      // when the simulated players next attack a city
    bool settled = false;  // it is settled who gets this war's prizes
    std::array<City, WAR_CITIES + 1> cities;
    std::vector<std::string> records;
    std::map<int64_t, Member> members;  // the real players who take part, by id
    std::array<int, 4> marks{};
    // Totals over all wars, for the tasks. Each hour that a camp holds a city counts as a conquest, because too few
    // cities fall to reach the tasks' targets.
    std::array<int64_t, 4> conquests{}, mostCities{};
};

struct Siege {
    int64_t city = 0, holder = 0;  // `holder` is the camp that held the city when the siege began
    int64_t login = 0;             // when the player had logged in; the siege ends when they log in again
    int64_t allies = 0;            // simulated players who wait before the city with the player
    static void registerKeys(Keys<Siege>& keys);
};
struct WarNotes {
    // Totals over all country wars: the player's merit, the defenders that they have beaten, and how often they have
    // developed a city for gold coins.
    int64_t merit = 0;
    int64_t kills = 0;
    int64_t digs = 0;
    // By the task's number from 1: the highest count that the player has seen, and how many stages were claimed.
    ById<int64_t> reached, stagesClaimed;
    int64_t march = 0;  // the last march's number; timed steps of earlier marches are ignored
    Siege siege;
    static void registerKeys(Keys<WarNotes>& keys);
};

// The country war in its present state. Call `keep` after changing it.
class War : public WarState {
public:
    explicit War(Server& server);
    void keep();         // stores the war
    void keepAndTell();  // stores the war and sends it to the players who take part
    // Updates which cities the player can attack; sends them home from a city that has fallen.
    void follow(ServerPlayer& player);

    City& city(int index) { return cities[size_t(index)]; }
    bool isOver() const { return now > ends; }
    bool isProtected(int index) const { return cities[size_t(index)].protectedUntil > now; }
    int smallestCamp() const;
    // Returns the nth simulated defender of a city, from 0. Defender 0 is the next one to fight.
    int64_t defenderOf(int index, int64_t n = 0) const;
    // Beats a city's first defender. The city falls when no defender is left.
    void beatDefender(int index, int camp) { beatDefenders(index, camp, 1, now); }

    Value cityTable() const;
    Value info(int camp) const;  // returns the war's `infos` and `records` for the client
    // Returns the players of a camp who have earned merit this week, the best first. With equal merit, real players
    // come before simulated ones.
    std::vector<Ranked> ranking(int camp) const;

    Server& server;
    const int64_t now = serverNow();

private:
    bool isDue(int64_t time) const { return !settled && time >= std::min(next, ends + 1); }
    void resumeAfterWrongDate();
    void begin(int64_t time);
    void catchUp();
    void attackOfOthers(std::mt19937& dice);
    bool isRepelled(int index);
    void beatDefenders(int index, int camp, int64_t count, int64_t time);
    void countCities(int camp);
    void sendHomeIfFallen(ServerPlayer& player);
    std::vector<ServerPlayer*> playersIn(int index);  // the real players in a city
    void settle();
};

int campOf(const ServerPlayer& player);  // returns the player's camp; 0 outside the war
int cityOf(const ServerPlayer& player);
void stopMarch(ServerPlayer& player);
// Returns the nth simulated player, from 0, whom a camp has in or before a city. Each simulated player belongs to one
// city, so that none appears in two places.
int64_t soldierAt(int camp, int city, int64_t n);
std::string nameOf(Server& server, int64_t playerId);
// Returns the city that the request's first argument names. Refuses the request with `code` if there is no such city.
int cityArgument(const Request& request, int64_t code = ERROR_INDEX);

void warGoesOn(Server& server);

// ---- Functions from the country war's other files
// Adds the player's merit, the rankings and the player's tasks to the answer.
void addStanding(Request& request, const War& war);
void leaveSiege(Server& server, ServerPlayer& player);
void loadRewards();
void loadSieges();

}  // namespace country_war
