// The days of a sensible player, and what they must come to.
#pragma once

#include "tools/balance/events.h"
#include "tools/balance/habits.h"
#include "tools/balance/news.h"

constexpr int MONTH = 30;

// How he stands in the evening. Ranks are 0 where he has none.
struct Day {
    int number = 0;
    int64_t stage = 0, bestStage = 0, returns = 0, strength = 0, towerFloor = 0;
    int64_t stageRank = 0, strengthRank = 0, arenaRank = 0, bossRank = 0, warRank = 0;  // in the arena of his grade
    int64_t passed = 0;  // who were ahead in strength, stages or the arena last evening, and aren't now
    int64_t arenaWins = 0, arenaLosses = 0, warWins = 0, warLosses = 0;  // since his first day
    double played = 0;                                                   // seconds of this one
    std::vector<std::string> news;                                       // what he has for the first time
    Ledger ledger;
    Ledger town;  // what of it he has from there
};

// In UTC+8. A folder keeps the world, whose last of so many days was yesterday.
double firstMidnightIn(const std::string& folder, int days);

enum class Town { UNKNOWN, RAIDED, LIVED_IN };  // a raider only takes what it gives most for

// He comes for half an hour at noon and for another in the evening, from the guide's first step on. The town has an
// hour of its own, for whoever lives there; a raider goes there for half an hour after each visit.
class Month {
public:
    // `pays`: whether he spends his pocket money.
    Month(int seed, Town town, bool pays, const std::string& folder = "", int length = 0);
    const Day& playDay();

    const Town town;
    const double firstMidnight;
    std::vector<Day> days;
    Ledger ledger;  // of all days
    Player player;
    Climb climb{player};
    EventGoals events;  // of the town

private:
    void visit(Day& day, double begins);
    void runErrands();
    void raid(Day& day, double begins);
    void countArenasLetter(Day& day);
    void compareWithOthers(Day& day);

    const bool pays;
    std::set<std::string> known;
    std::set<std::pair<int, int64_t>> ahead;  // by board, the players before him last evening
};

// ---- goals.cpp
constexpr bool isFelt(int64_t strengthBefore, int64_t strength) {
    return double(strength) >= double(strengthBefore) * 1.005;
}
constexpr size_t WEEK = 7, TOWN_CURRENCIES = 3;  // the first ones, which the town pays as well
// What it brings in a week, from 0, as a part of what the main screen has brought a week until then: medals come in
// bursts, with the returns.
double townsPart(const Month& month, size_t week, size_t currency);
// A sentence for each goal that is missed. Those that take a whole month count only after one. Of a longer time it only
// counts that others are still his rivals, and that his money still buys something.
std::vector<std::string> missedGoals(const Month& month);
