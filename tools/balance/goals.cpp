// What the tables must make of a month.
#include "quests/guide/guide_steps.h"
#include "tools/balance/month.h"

namespace {

using Miss = std::optional<std::string>;

// The first climb halts near stage 90, and each return carries him about a third further.
Miss curveHolds(const Month& month) {
    constexpr std::array<int64_t, 6> FIRST_CLIMBS{90, 120, 160, 210, 280, 380};
    constexpr double NEAR = .15, LEAST_GAIN = 1.15, MOST_GAIN = 1.55;
    const auto& ends = month.climb.ends;
    if (ends.size() < std::min(month.days.size(), FIRST_CLIMBS.size()))
        return "He returns to the city only " + std::to_string(ends.size()) + " times.";
    for (size_t n = 0; n < ends.size(); ++n) {
        const bool early = n < FIRST_CLIMBS.size();
        const double from = double(early ? FIRST_CLIMBS[n] : ends[n - 1]);
        const auto least = std::lround(from * (early ? 1 - NEAR : LEAST_GAIN));
        const auto most = std::lround(from * (early ? 1 + NEAR : MOST_GAIN));
        if (ends[n] < least || ends[n] > most)
            return "Climb " + std::to_string(n + 1) + " ends at stage " + std::to_string(ends[n]) + ", not between " +
                   std::to_string(least) + " and " + std::to_string(most) + ".";
    }
    return {};
}

// A long climb takes days, on which he comes to no new stage: then he must at least be stronger than ever.
Miss everyDayBringsProgress(const Month& month) {
    constexpr double FELT = 1.005;
    for (size_t n = 1; n < month.days.size(); ++n) {
        const Day &before = month.days[n - 1], &day = month.days[n];
        if (day.bestStage == before.bestStage && double(day.strength) < double(before.strength) * FELT)
            return "Day " + std::to_string(day.number) + " brings neither a new stage nor strength to speak of.";
    }
    return {};
}

// What only piles up has no use either.
Miss currenciesFlow(const Month& month) {
    constexpr double LEAST_SPENT = 1. / 3;
    for (size_t i = 0; i < currencies().size(); ++i) {
        const auto& [gained, spent] = month.ledger.accounts[i];
        const std::string name = currencies()[i].name;
        if (gained.empty()) return "Nothing gives him " + name + ".";
        if (spent.sum() < gained.sum() * LEAST_SPENT) return "He has no use for most of his " + name + ".";
    }
    return {};
}

// He pays nothing, so whatever stays shut to him would need a purchase.
Miss nothingNeedsAPurchase(const Month& month) {
    const Player& player = month.player;
    if (player.basic().RookieStep < STEP_GUIDE_OVER) return "Without a purchase he doesn't finish the guide.";
    if (player.march().size() < ArmyCardMaxNum) return "Without a purchase he doesn't fill the march.";
    for (const std::string mode : {"guard bosses", "arena", "trials", "tower", "world boss", "country war"})
        if (!player.victories.contains(mode) || player.victories.at(mode) == 0)
            return "Without a purchase he wins nothing here: " + mode + ".";
    return {};
}

}  // namespace

std::vector<std::string> missedGoals(const Month& month) {
    std::vector goals{curveHolds, everyDayBringsProgress};
    if (month.days.size() >= MONTH) goals.insert(goals.end(), {currenciesFlow, nothingNeedsAPurchase});
    std::vector<std::string> missed;
    for (auto* goal : goals)
        if (const Miss miss = goal(month)) missed.push_back(*miss);
    return missed;
}
