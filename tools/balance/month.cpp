#include "tools/balance/month.h"

#include "host/clock.h"
#include "modes/mode_rewards.h"
#include "profile/feature_gates.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/player_profile.h"
#include "shop/activities/activity_rewards.h"

namespace {

constexpr double TOWN_VISIT = 21 * HOUR, NOON_RAID = 13.5 * HOUR, BETWEEN_ERRANDS = 600;

}  // namespace

double firstMidnightIn(const std::string& folder, int days) {
    if (folder.empty()) return MONDAY;
    const double today = MONDAY + std::floor((hostClock.now() - MONDAY) / ONE_DAY_SEC) * ONE_DAY_SEC;
    return today - days * ONE_DAY_SEC;
}

Month::Month(int seed, Town town, bool pays, const std::string& folder, int length)
    : town(town),
      firstMidnight(firstMidnightIn(folder, length)),
      player(seed, firstMidnight + NOON_VISIT, town == Town::LIVED_IN, folder),
      pays(pays) {
    player.ask(SYS_PLAYER, "SetPlayerName", "无名小卒");
}

void Month::runErrands() {
    collectRewards(player);
    if (pays) spendPocketMoney(player);
    tendMine(player);
    greetFriends(player);
    tendEquipment(player);
    goShopping(player);
    raiseHeroes(player);
}

// Enters what the player's rank in the town's arena pays into the town's ledger. It comes by mail, which the player
// opens on the main screen the next morning.
void Month::countArenasLetter(Day& day) {
    for (const Reward& reward : PVPTable_Day_Reward.forRank(player.basic().rank).rewards)
        for (auto [kind, currency] : {std::pair(MONEY, "gold coins"), {GOLD, "diamonds"}})
            if (reward.kind == kind) day.town.of(currency).gained["arena's letters"] += double(reward.count);
}

// Plays the visit to the town of a raider, a player who only takes there what the main screen can use. The bag is
// emptied there, so that medals made of the town's pills count as the town's.
void Month::raid(Day& day, double begins) {
    hostClock.set(begins);
    const Ledger before = std::exchange(player.ledger, {});
    visitTown(player, begins + VISIT);
    events.claim(player, day.number);
    emptyBag(player);
    day.town.add(player.ledger);
    player.ledger.add(before);
}

const Day& Month::playDay() {
    const double midnight = firstMidnight + double(days.size()) * ONE_DAY_SEC;
    Day day{.number = int(days.size()) + 1};
    visit(day, midnight + NOON_VISIT);
    if (town == Town::RAIDED) raid(day, midnight + NOON_RAID);
    visit(day, midnight + EVENING_VISIT);
    if (player.inTown) {
        // The strength race ends tonight, and the first days' goals end tomorrow. Both count role levels. Later a role
        // level opens the welfare event.
        const int64_t level = player.basic().RoleLV;
        const bool opensWelfare = level < OpenLv_Welfare && player.stage() / 100 >= OpenLv_Welfare;
        if (day.number == FIRST_WEEK_OVER - 1 || opensWelfare) climb.returnForLevel();
        hostClock.set(midnight + TOWN_VISIT);
        raiseQualities(player);
        visitTown(player, midnight + TOWN_VISIT + HOUR);
        raiseQualities(player);
        events.claim(player, day.number);
    }
    if (town == Town::RAIDED) raid(day, midnight + TOWN_VISIT), countArenasLetter(day);
    for (const std::string& one : possessions(player))
        if (known.insert(one).second) day.news.push_back(one);

    const BasicRecord& basic = player.basic();
    day.stage = player.stage();
    day.bestStage = player.bestStage();
    day.returns = basic.ReviveCount;
    day.strength = player.strength();
    day.towerFloor = player.flags(COOL_TOWER_BEST)[0];
    compareWithOthers(day);
    player.errand = "arena";
    day.arenaRank = integer(field(player.ask(SYS_BASIC, "getSelfArenaRank"), "rank"));
    day.arenaWins = basic.ArenaWins;
    day.arenaLosses = basic.ArenaLoses;
    day.warWins = player.victories["country war"];
    day.warLosses = player.fights["country war"] - day.warWins;
    day.ledger = std::exchange(player.ledger, {});
    ledger.add(day.ledger);
    return days.emplace_back(std::move(day));
}

void Month::compareWithOthers(Day& day) {
    const auto before = std::exchange(ahead, {});
    auto rankBy = [&](int64_t PlayerProfile::*value, int board) {
        int64_t rank = 1;
        for (const ProfilePtr& one : player.ranking(value)) {
            if (one->id == player.records().id) break;
            ahead.emplace(board, one->id);
            ++rank;
        }
        return rank;
    };
    day.strengthRank = rankBy(&PlayerProfile::strength, 1);
    day.stageRank = rankBy(&PlayerProfile::stage, 2);
    rankBy(&PlayerProfile::score, 3);
    day.passed = std::ranges::count_if(before, [&](auto& one) { return !ahead.contains(one); });
}

// Plays one visit to the main screen. The heroes' fights from stage to stage stand still during other fights, so they
// get the time that is left.
void Month::visit(Day& day, double begins) {
    hostClock.set(begins);
    player.logIn();
    followGuide(player);
    climb.resume();
    runErrands();
    marchToTheFront(player);
    visitArena(player);
    visitTrials(player);
    visitTower(player);
    day.bossRank = visitWorldBoss(player);
    day.warRank = attackInWar(player);
    while (hostClock.now() < begins + VISIT) {
        const double until = std::min(hostClock.now() + BETWEEN_ERRANDS, begins + VISIT);
        while (hostClock.now() < until) climb.playStage();
        runErrands();
    }
    climb.leave();
    day.played += hostClock.now() - begins;
}
