// What the client knows of the country war: the server's last word on the cities and on the player's standing, and what
// follows from his timed events.
#pragma once

#include "guild/war/war_map.h"
#include "guild/war/war_rules.h"
#include "host/value.h"
#include "profile/cooldown_record.h"
#include "runtime/declared.h"

struct WarCity {
    int country = 0;
    int64_t playerCount = 0;  // its garrison
};

struct WarNews {
    // Takes over whatever an answer or a push brings, and keeps the rest.
    void take(const Value& extra);
    void takeCities(const Value& infos);

    const WarCity& city(int index) const { return cities.at(size_t(index)); }
    std::array<WarCity, WAR_CITIES + 1> cities;
    int markedCity = 0;
    std::vector<std::string> records;  // the war's log, the latest first

    int64_t merit = 0, weekMerit = 0, selfRank = 0;
    Value ranks;  // by camp: a list of {name, rank}, where `rank` is the week's merit
    struct Task {
        int64_t reached = 0, claimed = 0;
    };
    std::array<Task, WAR_TASKS.size()> tasks;
};
inline Declared<WarNews> warNews;

int myWarCamp();  // 0 outside the war
int myWarCity();
bool warSalaryIsDue();             // today's, in the war
const CooldownRecord* warMarch();  // none once he has arrived
bool isWarCityOpen(int city);

// Attacks, defences or develops as they are now; none outside the war.
struct WarCount {
    int64_t count, nextIn;  // seconds until one comes back
    int64_t lock;           // seconds that the lock on developing still lasts
};
std::optional<WarCount> warCount(CooldownId id);

// ---- Words
std::string inCampColour(int camp, const std::string& words);  // as rich text for dark ground
std::string warLogLine(const std::string& record);             // the same
std::string warTimeLeft(int64_t now);                          // until Monday 00:00
