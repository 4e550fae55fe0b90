// Checks the game's balance: simulates a sensible player's first month against the real server, with real fights.
// Usage: balance [days=30 seed=1 worlds=1 pays=1 town|raid|townsman keep=FOLDER]
// With `town` the player also lives in the older town, with `raid` they only take there what the main screen can use,
// and a `townsman` plays only there. With pays=0 they spend no pocket money, and must get everywhere all the same.
// `keep` stores the world in a new folder, and ./play --data FOLDER goes on from there.
// The program prints a line for each day, then the climbs, the march, and the sources and uses of each currency. It
// fails with a sentence for each goal that the tables miss (goals.cpp). After more than 30 days, it only checks that
// other players are still rivals and that money still buys something.
// One world depends on one player's luck, so `worlds` plays several at the same time, on JOBS cores at most, with the
// seeds from `seed` on. Then only the missed goals are printed, and the run fails if too many worlds miss one.
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>
#include <thread>

#include "engine/fault.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "host/log.h"
#include "modes/campaign/campaign_rules.h"
#include "runtime/repository.h"
#include "tools/balance/month.h"
#include "tools/balance/townsman.h"

namespace {

// Numbers from 100000 on are written as the game writes idle gold: 123a is 123000.
std::string amount(double value) {
    if (value < 1e5) return std::to_string(std::llround(value));
    const int thousands = int(std::log10(value)) / 3;
    char digits[16];
    snprintf(digits, sizeof digits, "%.3g", value / std::pow(1000, thousands));
    return digits + std::string(1, char('a' + thousands - 1));
}

void printHead() {
    printf("%39s %-43s %8s %8s gained/spent\n", "", "ranks", "arena", "war");
    printf("day minutes stage  best returns tower strength    rank passed stage arena  boss   war won/lost won/lost");
    for (size_t i = 0; i < MAIN_CURRENCIES; ++i) printf(" %12s", currencies()[i].name);
    printf("\n");
}

void printDay(const Day& day) {
    printf("%3d %7.0f %5ld %5ld %7ld %5ld %8ld %7ld %6ld", day.number, day.played / 60, day.stage, day.bestStage,
           day.returns, day.towerFloor, day.strength, day.strengthRank, day.passed);
    for (int64_t rank : {day.stageRank, day.arenaRank, day.bossRank, day.warRank})
        printf(" %5s", rank ? std::to_string(rank).c_str() : "-");
    printf(" %4ld/%-3ld %4ld/%-3ld", day.arenaWins, day.arenaLosses, day.warWins, day.warLosses);
    for (size_t i = 0; i < MAIN_CURRENCIES; ++i) {
        const auto& [gained, spent] = day.ledger.accounts[i];
        printf(" %12s", (amount(gained.sum()) + "/" + amount(spent.sum())).c_str());
    }
    printf("\n");
    fflush(stdout);
}

void printFlow(const char* title, const Flow& flow) {
    std::vector<std::pair<std::string, double>> parts(flow.begin(), flow.end());
    std::ranges::stable_sort(parts, std::greater(), &std::pair<std::string, double>::second);
    printf("  %-6s %6s", title, amount(flow.sum()).c_str());
    for (const char* mark = ":"; auto& [errand, part] : parts)
        printf("%s %s %s", std::exchange(mark, ","), errand.c_str(), amount(part).c_str());
    printf("\n");
}

void printFlows(const Ledger& ledger, size_t count) {
    for (size_t i = 0; i < count; ++i) {
        printf("%s\n", currencies()[i].name);
        printFlow("gained", ledger.accounts[i].gained);
        printFlow("spent", ledger.accounts[i].spent);
    }
}

void printNews(const Month& month) {
    constexpr size_t SHOWN = 5;
    printf("\nnew on each day:\n");
    for (const Day& day : month.days) {
        printf("%3d ", day.number);
        for (size_t n = 0; n < std::min(day.news.size(), SHOWN); ++n) printf(" %s,", day.news[n].c_str());
        printf(" %zu in all\n", day.news.size());
    }
}

void printEvents(const Month& month) {
    printf(
        "\ngoals of events, with the day on which the player reached each, or \"~\" and the day by saving for it:\n");
    for (const EventGoal& goal : month.events.goals) {
        const auto saved = EventGoals::comesOn(goal, month.ledger, month.days.size());
        const std::string day = goal.reachedOn ? std::to_string(goal.reachedOn)
                                : saved        ? "~" + std::to_string(*saved)
                                               : "-";
        printf("%5s  %s\n", day.c_str(), goal.name.c_str());
    }
}

void printTown(const Month& month) {
    printf("\nearned in the town, and as a part of what the main screen brings, by week:\n");
    Ledger town;
    for (const Day& day : month.days) town.add(day.town);
    for (size_t i = 0; i < TOWN_CURRENCIES; ++i) {
        printFlow(currencies()[i].name, town.accounts[i].gained);
        for (size_t week = 0; week * WEEK < month.days.size(); ++week)
            printf(" %5.0f %%", 100 * townsPart(month, week, i));
        printf("\n");
    }
}

void printSummary(const Month& month) {
    printf("\nclimbs:");
    for (int64_t stage : month.climb.ends) printf(" %ld", stage);
    month.player.renewClient();
    printf("\n\nstar advanced fates medal level skill\n");
    for (const CardRecord* hero : month.player.march()) {
        const auto row = Repository.Card[hero->DataID];
        printf("%4d %8ld %5zu %11ld %5ld  %s\n", row->Star, hero->Advanced,
               GetCardMgr().GetfateSatisfiedCount(hero->UUID).size(), hero->Level, hero->SkillLv[0], row->Name.c_str());
    }
    printf("\n");
    printFlows(month.ledger, LIVE_CURRENCIES);
}

struct Options {
    int days = MONTH, seed = 1, worlds = 1, pays = 1;
    Town town = Town::UNKNOWN;
    bool staysInTown = false;
    std::string folder;
};

// Plays and prints all days of one player. Returns a sentence for each goal that is missed, as `playInTown` does.
std::vector<std::string> playMonth(const Options& options) {
    Month month(options.seed, options.town, options.pays, options.folder, options.days);
    printHead();
    for (int n = 0; n < options.days; ++n) printDay(month.playDay());
    printSummary(month);
    printNews(month);
    if (options.town == Town::LIVED_IN) printEvents(month);
    if (options.town == Town::RAIDED) printTown(month);
    return missedGoals(month);
}

std::vector<std::string> playInTown(const Options& options) {
    Townsman townsman(options.seed, options.pays, options.folder, options.days);
    const Player& player = townsman.player;
    Ledger all;
    printf("day stage elite strength advised level  coins gained/spent diamonds\n");
    for (int n = 0; n < options.days; ++n) {
        const TownDay& day = townsman.playDay();
        const int64_t next = getDataIDWithKey(day.stage), elite = getDataIDWithKey(day.eliteStage);
        printf("%3zu %5s %5s %8ld %7d %5ld", townsman.days.size(), stageNumberText(next).c_str(),
               stageNumberText(elite).c_str(), day.strength, Repository.Mission[next]->Fighting, day.roleLevel);
        for (const char* currency : {"gold coins", "diamonds"}) {
            const auto& [gained, spent] = day.ledger.of(currency);
            printf(" %18s", (amount(gained.sum()) + "/" + amount(spent.sum())).c_str());
        }
        printf("\n");
        fflush(stdout);
        all.add(day.ledger);
    }
    printf("\nstar level quality skill\n");
    for (const CardRecord* hero : player.march())
        printf("%4d %5ld %7ld %5ld  %s\n", getCardStar(hero->DataID), hero->Level, hero->Quality, hero->SkillLv[0],
               Repository.Card[hero->DataID]->Name.c_str());
    printf("\n");
    printFlows(all, currencies().size());
    return townsman.standsStill();
}

enum Result { MEETS_ALL, MISSES_A_GOAL, IS_BROKEN };

int playWorld(const Options& options) {
    const std::string world = options.worlds > 1 ? "seed " + std::to_string(options.seed) + ": " : "";
    try {
        const auto missed = options.staysInTown ? playInTown(options) : playMonth(options);
        fflush(stdout);
        for (const std::string& sentence : missed) std::cerr << world + sentence + "\n";
        if (!options.folder.empty()) letGuestIn(options.folder);
        if (!takeFaults().empty()) return IS_BROKEN;
        return missed.empty() ? MEETS_ALL : MISSES_A_GOAL;
    } catch (const std::exception& error) {
        std::cerr << world + "The simulation can't go on: " + error.what() + "\n";
        return IS_BROKEN;
    }
}

// Plays several worlds, each in a process of its own, since a process holds one clock and one client. By bad luck about
// every sixth world misses a goal, which is allowed. A world that ends in a fault is not.
int playWorlds(const Options& options) {
    constexpr double MOST_MISSING = 1. / 3;
    const char* jobs = std::getenv("JOBS");
    const int atOnce = std::max(jobs ? std::atoi(jobs) : int(std::thread::hardware_concurrency()), 1);
    int started = 0, missing = 0, broken = 0;
    for (int ended = 0; ended < options.worlds; ++ended) {
        for (; started < options.worlds && started - ended < atOnce; ++started)
            if (fork() == 0) {
                if (!freopen("/dev/null", "w", stdout)) return IS_BROKEN;
                Options one = options;
                one.seed += started;
                return playWorld(one);
            }
        int status = 0;
        if (wait(&status) < 0 || !WIFEXITED(status) || WEXITSTATUS(status) > MISSES_A_GOAL) ++broken;
        else missing += WEXITSTATUS(status);
    }
    printf("Of %d worlds %d miss a goal, and %d end in a fault.\n", options.worlds, missing, broken);
    return broken || missing > options.worlds * MOST_MISSING ? 1 : 0;
}

}  // namespace

int main(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i)
        if (words[i] == std::string("town")) options.town = Town::LIVED_IN;
        else if (words[i] == std::string("raid")) options.town = Town::RAIDED;
        else if (words[i] == std::string("townsman")) options.staysInTown = true;
        else if (std::string_view(words[i]).starts_with("keep=")) options.folder = words[i] + 5;
        else if (sscanf(words[i], "days=%d", &options.days) != 1 && sscanf(words[i], "seed=%d", &options.seed) != 1 &&
                 sscanf(words[i], "worlds=%d", &options.worlds) != 1 && sscanf(words[i], "pays=%d", &options.pays) != 1)
            return std::cerr << "balance [days=30 seed=1 worlds=1 pays=1 town|raid|townsman keep=FOLDER]\n", 1;
    logDebug = false;
    if (options.worlds > 1 && !options.folder.empty())
        return std::cerr << "keep=FOLDER works only with one world.\n", 1;
    return options.worlds > 1 ? playWorlds(options) : playWorld(options);
}
