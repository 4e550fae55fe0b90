// Simulates a month of a sensible player on the main screen, and checks what the month has to bring.
#pragma once

#include "tools/balance/events.h"
#include "tools/balance/habits.h"
#include "tools/balance/news.h"

constexpr int MONTH = 30;

// The player's progress at the end of a day. A rank of 0 means none.
struct Day {
    int number = 0;
    int64_t stage = 0, bestStage = 0, returns = 0, strength = 0, towerFloor = 0;
    // arenaRank counts within the player's arena grade.
    int64_t stageRank = 0, strengthRank = 0, arenaRank = 0, bossRank = 0, warRank = 0;
    int64_t passed = 0;  // players who were ahead in strength, stages or the arena yesterday, and aren't today
    int64_t arenaWins = 0, arenaLosses = 0, warWins = 0, warLosses = 0;  // fights won and lost since the first day
    double played = 0;                                                   // seconds played on this day
    std::vector<std::string> news;                                       // heroes, cities and so on that are new today
    Ledger ledger;
    Ledger town;  // the part of `ledger` that comes from the older town
};

// The moment at which the first simulated day begins, in UTC+8. A world that is kept in a folder ends yesterday, so
// that a real game can go on from there. All others begin on `MONDAY`.
double firstMidnightIn(const std::string& folder, int days);

// How the player uses the older town; a raider only takes there what the main screen can use.
enum class Town { UNKNOWN, RAIDED, LIVED_IN };

// Plays the days of one player, from the guide's first step on: half an hour at noon and another in the evening. A
// player who lives in the town also plays there for an hour a day, and a raider for half an hour after each visit.
class Month {
public:
    // `pays`: whether the player spends pocket money. `folder` keeps the world after `length` days.
    Month(int seed, Town town, bool pays, const std::string& folder = "", int length = 0);
    const Day& playDay();

    const Town town;
    const double firstMidnight;
    std::vector<Day> days;
    Ledger ledger;  // what the player has earned and spent on all days
    Player player;
    Climb climb{player};
    EventGoals events;  // the goals of the town's events

private:
    void visit(Day& day, double begins);
    void runErrands();
    void raid(Day& day, double begins);
    void countArenasLetter(Day& day);
    void compareWithOthers(Day& day);

    const bool pays;
    std::set<std::string> known;
    // The players who ranked above the simulated player yesterday evening, each with the number of the ranking.
    std::set<std::pair<int, int64_t>> ahead;
};

// ---- Functions of goals.cpp, which judge the simulated month
constexpr bool isFelt(int64_t strengthBefore, int64_t strength) {
    return double(strength) >= double(strengthBefore) * 1.005;
}
constexpr size_t WEEK = 7, TOWN_CURRENCIES = 3;  // the town also pays the first three currencies
// The income of a raider in the town in a week (counted from 0), divided by the main screen's weekly average until
// then. It is an average because medals come in bursts, with the returns to the city.
double townsPart(const Month& month, size_t week, size_t currency);
// Returns a sentence for each goal that the game's tables miss. Some goals are checked only after a whole month. After
// more than a month, the only question is whether others are still rivals and money still buys something.
std::vector<std::string> missedGoals(const Month& month);
