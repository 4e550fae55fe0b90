// The goals that the game's tables have to meet: what a month must bring a simulated player.
#include <span>

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "tools/balance/month.h"

namespace {

using Miss = std::optional<std::string>;

std::string percent(double part) { return std::to_string(std::lround(part * 100)) + " %"; }

// Checks how far the heroes climb from stage to stage until they return to the city for a new start. The first climb
// ends near stage 90, and each later one about a third further. Luck with heroes, or a night's idle gold, moves a
// single climb by a quarter. So the later climbs are judged by their mean, and a climb may end a little before the one
// that a night has helped.
Miss curveHolds(const Month& month) {
    constexpr std::array<double, 6> WANTED{90, 120, 160, 210, 280, 380};
    constexpr double NEAR = .17, LEAST_GAIN = .25, MOST_GAIN = .42, BEFORE_A_NIGHT = .85;
    const auto& ends = month.climb.ends;
    if (ends.size() < std::min((month.days.size() + 1) / 2, WANTED.size()))
        return "The player returns to the city only " + std::to_string(ends.size()) + " times.";
    if (ends.empty()) return {};
    auto off = [&](size_t n) { return std::abs(std::log(double(ends[n]) / WANTED[n])); };
    if (off(0) > NEAR) return "The first climb ends at stage " + std::to_string(ends[0]) + ", not near 90.";
    auto fallsShort = [](int64_t end, int64_t next) { return double(next) <= double(end) * BEFORE_A_NIGHT; };
    if (auto same = std::ranges::adjacent_find(ends, fallsShort); same != ends.end())
        return "The return from stage " + std::to_string(*same) + " carries the player no further.";

    const size_t early = std::min(ends.size(), WANTED.size());
    double mean = 0;
    for (size_t n = 0; n < early; ++n) mean += off(n) / double(early);
    if (mean > NEAR) return "The first climbs miss 90, 120, 160, 210, 280 and 380 by " + percent(mean) + ".";
    if (ends.size() == early) return {};
    const double gain = std::pow(double(ends.back()) / double(ends.front()), 1 / double(ends.size() - 1)) - 1;
    if (gain < LEAST_GAIN || gain > MOST_GAIN)
        return "A return carries the player " + percent(gain) + " further, not a third.";
    return {};
}

// Checks that each day brings a new stage or clearly more strength. A long climb takes days to reach a new stage.
Miss everyDayBringsProgress(const Month& month) {
    for (size_t n = 1; n < month.days.size(); ++n) {
        const Day &before = month.days[n - 1], &day = month.days[n];
        if (day.bestStage == before.bestStage && !isFelt(before.strength, day.strength))
            return "Day " + std::to_string(day.number) + " brings neither a new stage nor strength to speak of.";
    }
    return {};
}

// Checks that a day takes no more than an hour. The last fight may take some minutes longer.
Miss anHourIsEnough(const Month& month) {
    constexpr double MOST = HOUR + 300;
    for (const Day& day : month.days)
        if (day.played > MOST) return "Day " + std::to_string(day.number) + " takes more than an hour.";
    return {};
}

Miss fightsAreContests(const Month& month) {
    constexpr double LEAST_LOST = .15, MOST_LOST = .45;
    const Day& last = month.days.back();
    for (auto [mode, won, lost] :
         {std::tuple("arena", last.arenaWins, last.arenaLosses), {"country war", last.warWins, last.warLosses}})
        if (const double part = double(lost) / double(won + lost); !(part >= LEAST_LOST && part <= MOST_LOST))
            return "The player loses " + percent(part) + " of the fights here: " + mode + ".";
    return {};
}

// Checks that the player gets past others from week to week, but not to the top within a month.
Miss othersAreRivals(const Month& month) {
    constexpr int64_t TOP = 10;
    const Day &early = month.days[6], &late = month.days[27];  // the first and the fourth Sunday of the simulated month
    for (auto [list, rank] :
         {std::pair("stages", &Day::stageRank), {"strength", &Day::strengthRank}, {"world boss", &Day::bossRank}})
        if (late.*rank <= TOP || late.*rank >= early.*rank)
            return "Three weeks take the player from rank " + std::to_string(early.*rank) + " to " +
                   std::to_string(late.*rank) + " here: " + list + ".";
    return {};
}

// Checks that rivals remain after the first season: somebody is always stronger, somebody is ahead in the arena on most
// evenings, and the player gets past somebody on most days.
Miss rivalsLast(const Month& month) {
    constexpr size_t SEASON = 7;
    const std::span days = std::span(month.days).subspan(SEASON);
    if (auto alone = std::ranges::find(days, 1, &Day::strengthRank); alone != days.end())
        return "Nobody is stronger than the player on day " + std::to_string(alone->number) + ".";
    const double first = double(std::ranges::count(days, 1, &Day::arenaRank)) / double(days.size());
    if (first > .25)
        return "The player is the first of their grade in the arena on " + percent(first) + " of the days.";
    const double idle = double(std::ranges::count(days, 0, &Day::passed)) / double(days.size());
    if (idle > .25) return "The player gets past nobody on " + percent(idle) + " of the days.";
    return {};
}

Miss currenciesFlow(const Month& month) {
    constexpr double LEAST_SPENT = 1. / 3;
    for (size_t i = 0; i < LIVE_CURRENCIES; ++i) {
        const auto& [gained, spent] = month.ledger.accounts[i];
        const std::string name = currencies()[i].name;
        if (gained.empty()) return "Nothing gives the player " + name + ".";
        if (spent.sum() < gained.sum() * LEAST_SPENT) return "The player has no use for most of their " + name + ".";
    }
    return {};
}

// Checks that the player keeps no more of any money than a few days bring. What only piles up has no use.
Miss moneyIsSpent(const Month& month) {
    constexpr double MOST_DAYS_KEPT = 4;
    std::string missed;
    for (size_t i = 0; i < MAIN_CURRENCIES; ++i) {
        const auto& [gained, spent] = month.ledger.accounts[i];
        if (gained.sum() - spent.sum() > gained.sum() / double(month.days.size()) * MOST_DAYS_KEPT)
            missed += (missed.empty() ? "" : ", ") + std::string(currencies()[i].name);
    }
    if (missed.empty()) return {};
    return "These pile up: " + missed + ".";
}

// Checks that something is left to raise for two months. Afterwards books, fragments and most coins have no use.
Miss raisingLastsTwoMonths(const Month& month) {
    constexpr size_t TWO_MONTHS = 60;
    if (month.days.size() > TWO_MONTHS) return {};
    const int64_t soul = month.player.records().cards.read(DRAGON_SOUL)->Level;
    const auto march = month.player.march();
    const bool skilled = std::ranges::all_of(march, [](auto* hero) { return hero->SkillLv[0] >= CardMaxSkillLevel; });
    if (soul < EnsignMaxLevel && !skilled) return {};
    return "By day " + std::to_string(month.days.size()) + " nothing is left to raise: dragon soul " +
           std::to_string(soul) + (skilled ? ", all skills at the top." : ".");
}

// Checks that a player who pays nothing can finish the guide, fill all places of the main line-up and win in every
// mode.
Miss nothingNeedsAPurchase(const Month& month) {
    const Player& player = month.player;
    if (player.basic().RookieStep < STEP_GUIDE_OVER) return "Without a purchase the player doesn't finish the guide.";
    if (player.march().size() < ArmyCardMaxNum) return "Without a purchase the player doesn't fill the march.";
    for (const std::string mode : {"guard bosses", "arena", "trials", "tower", "world boss", "country war"})
        if (!player.victories.contains(mode) || player.victories.at(mode) == 0)
            return "Without a purchase the player wins nothing here: " + mode + ".";
    return {};
}

Miss everyDayBringsSomethingNew(const Month& month) {
    for (const Day& day : month.days)
        if (day.news.empty()) return "Day " + std::to_string(day.number) + " brings nothing new to buy, open or claim.";
    return {};
}

// Checks that the player can reach each event's goals in time. Events that come again get a whole month, or a year if
// the player has to save for the goal.
Miss eventsAreWithinReach(const Month& month) {
    constexpr int YEAR = 365;
    const int played = int(month.days.size());
    std::string missed;
    for (const EventGoal& goal : month.events.goals)
        if (goal.reachedOn == 0 && played >= std::min(goal.lastDay, MONTH) &&
            EventGoals::comesOn(goal, month.ledger, month.days.size()).value_or(YEAR + 1) > YEAR)
            missed += (missed.empty() ? "" : ", ") + goal.name;
    if (missed.empty()) return {};
    return "The player doesn't reach these goals in time: " + missed + ".";
}

// Checks that a raider, who visits the town only for what the main screen can use, earns at most half as much there as
// on the main screen.
Miss townBringsLittle(const Month& month) {
    constexpr double MOST = .5;
    std::string missed;
    for (size_t week = 0; (week + 1) * WEEK <= month.days.size(); ++week)
        for (size_t i = 0; i < TOWN_CURRENCIES; ++i)
            if (const double part = townsPart(month, week, i); part > MOST)
                missed += (missed.empty() ? "" : ", ") + percent(part) + " of the " + currencies()[i].name +
                          " in week " + std::to_string(week + 1);
    if (missed.empty()) return {};
    return "Compared with the main screen, the town brings too much: " + missed + ".";
}

}  // namespace

double townsPart(const Month& month, size_t week, size_t currency) {
    const size_t end = std::min((week + 1) * WEEK, month.days.size());
    double mainScreen = 0, town = 0;
    for (size_t n = 0; n < end; ++n) {
        const double fromTown = month.days[n].town.accounts[currency].gained.sum();
        mainScreen += month.days[n].ledger.accounts[currency].gained.sum() - fromTown;
        if (n >= week * WEEK) town += fromTown;
    }
    return town / (mainScreen / double(end) * double(end - week * WEEK));
}

std::vector<std::string> missedGoals(const Month& month) {
    std::vector goals{anHourIsEnough, curveHolds, everyDayBringsProgress, everyDayBringsSomethingNew};
    if (month.days.size() >= MONTH)
        goals.insert(goals.end(), {fightsAreContests, rivalsLast, othersAreRivals, currenciesFlow, moneyIsSpent,
                                   nothingNeedsAPurchase});
    if (month.days.size() > MONTH) goals = {fightsAreContests, rivalsLast, raisingLastsTwoMonths, moneyIsSpent};
    // The town's rewards change how far players climb on the main screen, so players who go there have goals of their
    // own.
    if (month.town == Town::LIVED_IN) goals = {eventsAreWithinReach};
    if (month.town == Town::RAIDED) goals = {townBringsLittle};
    std::vector<std::string> missed;
    for (auto* goal : goals)
        if (const Miss miss = goal(month)) missed.push_back(*miss);
    return missed;
}
