// The country war as all players share it: three camps and 21 cities, from Monday to Sunday. The simulated players
// fight on while nobody looks.
#pragma once

#include <random>

#include "guild/war/war_map.h"
#include "guild/war/war_rules.h"
#include "server/request.h"

namespace country_war {

constexpr int64_t MOST_GARRISON = 8;  // outside the homes

struct City {
    int country = 0;
    int64_t playerCount = 0, protectedUntil = 0;
    Value log = Value::array();  // its last fights, the latest first
    int64_t fallen = 0;          // defenders so far: whoever moves in is another
};

struct Member {
    int camp = 0;
    int64_t merit = 0;  // of this week
};

struct Ranked {
    int64_t id, merit;
};

// As the world keeps it. Lists by camp begin with nobody's.
struct WarState {
    int64_t began = 0, ends = 0;
    int64_t next = 0;      // attack of the simulated players
    bool settled = false;  // the ranks have their prizes
    std::array<City, WAR_CITIES + 1> cities;
    std::vector<std::string> records;
    std::map<int64_t, Member> members;  // the real players
    std::array<int, 4> marks{};
    // Over all wars. A city counts as a conquest each hour that it is held: too few fall for the task's targets.
    std::array<int64_t, 4> conquests{}, mostCities{};
};

struct Siege {
    int64_t city = 0, holder = 0;  // the country that held it
    int64_t login = 0;             // it ends with the login in which it began
    int64_t allies = 0;            // simulated ones who wait before the city
    static void registerKeys(Keys<Siege>& keys);
};
struct WarNotes {
    int64_t merit = 0;  // over all wars, as what follows
    int64_t kills = 0;
    int64_t digs = 0;
    ById<int64_t> stagesClaimed;  // by task, from 1
    int64_t march = 0;            // the number of the last one: earlier ones take no more steps
    Siege siege;
    static void registerKeys(Keys<WarNotes>& keys);
};

// The war at this moment. Whoever changes it calls `keep`.
class War : public WarState {
public:
    explicit War(Server& server);
    void keep();                        // stores it
    void keepAndTell();                 // and shows it to those who take part
    void follow(ServerPlayer& player);  // opens and closes his cities, and sends him home from a fallen one

    City& city(int index) { return cities[size_t(index)]; }
    bool isOver() const { return now > ends; }
    bool isProtected(int index) const { return cities[size_t(index)].protectedUntil > now; }
    int smallestCamp() const;
    // The nth of its simulated defenders, from 0. The first is the next to fight.
    int64_t defenderOf(int index, int64_t n = 0) const;
    // The first one falls. With the last one, or without any, the city does.
    void beatDefender(int index, int camp) { beatDefenders(index, camp, 1, now); }

    Value cityTable() const;
    Value info(int camp) const;  // `infos` and `records`
    // Those of a camp who have earned merit this week, the best first. Real players stand before their equals.
    std::vector<Ranked> ranking(int camp) const;

    Server& server;
    const int64_t now = serverNow();

private:
    bool isDue(int64_t time) const { return !settled && time >= std::min(next, ends + 1); }
    void begin(int64_t time);
    void catchUp();
    void attackOfOthers(std::mt19937& dice);
    bool isRepelled(int index);
    void beatDefenders(int index, int camp, int64_t count, int64_t time);
    void countCities(int camp);
    void sendHomeIfFallen(ServerPlayer& player);
    std::vector<ServerPlayer*> playersIn(int index);  // real ones
    void settle();
};

int campOf(const ServerPlayer& player);  // 0 outside the war
int cityOf(const ServerPlayer& player);
void stopMarch(ServerPlayer& player);
// The nth, from 0, of the simulated players of a camp who stand in or before a city. Each of them has his own city, so
// nobody is in two places.
int64_t soldierAt(int camp, int city, int64_t n);
std::string nameOf(Server& server, int64_t playerId);
// The city that the first argument names.
int cityArgument(const Request& request, int64_t code = ERROR_INDEX);

void warGoesOn(Server& server);

// ---- Of the war's other files
// The player's merit, the rankings and his tasks, added to the answer.
void addStanding(Request& request, const War& war);
void leaveSiege(Server& server, ServerPlayer& player);
void loadRewards();
void loadSieges();

}  // namespace country_war
