// The client's data about the country war: the cities, and the player's own standing.
#pragma once

#include "guild/war/war_map.h"
#include "guild/war/war_rules.h"
#include "host/value.h"
#include "profile/cooldown_record.h"
#include "runtime/declared.h"

struct WarCity {
    int country = 0;
    int64_t playerCount = 0;  // number of players who defend the city
};

struct WarNews {
    // Takes over all news of the war that a message from the server contains, and keeps the rest as it was.
    void take(const Value& extra);
    void takeCities(const Value& infos);

    const WarCity& city(int index) const { return cities.at(size_t(index)); }
    std::array<WarCity, WAR_CITIES + 1> cities;
    int markedCity = 0;
    std::vector<std::string> records;  // the war's log, the latest record first

    int64_t merit = 0, weekMerit = 0, selfRank = 0;
    Value ranks;  // the ranking of each camp: a list of {name, rank}, where `rank` is the merit of the week
    struct Task {
        int64_t reached = 0, claimed = 0;
    };
    std::array<Task, WAR_TASKS.size()> tasks;
};
inline Declared<WarNews> warNews;

int myWarCamp();  // the player's camp; 0 if the player hasn't joined the war
int myWarCity();
bool warRests();  // true between the end of a war, on Sunday, and the next one. The war's map can't be opened then
// True if today's salary can be claimed. Players without a camp get one when they open the war's map.
bool warSalaryIsDue();
const CooldownRecord* warMarch();  // the player's march to a city; null once they have arrived
bool isWarCityOpen(int city);

// How many attacks, defences or developments of cities the player can still make; nothing if the player hasn't joined
// the war.
struct WarCount {
    int64_t count, nextIn;  // `nextIn`: the seconds until `count` rises by one
    int64_t lock;           // remaining seconds in which developing is locked
};
std::optional<WarCount> warCount(CooldownId id);

// ---- Texts about the war
std::string inCampColour(int camp, const std::string& words);  // rich text in a camp's colour, for dark ground
std::string warLogLine(const std::string& record);  // an entry of the war's log as rich text, for dark ground
std::string warTimeLeft(int64_t now);               // time until the war ends on Monday at 00:00
