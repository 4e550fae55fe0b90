// Rewards of the country war: the ranking, the tasks and the office's daily salary.
#include "guild/war/offices.h"
#include "server/answers.h"
#include "server/answers/war_world.h"
#include "server/server.h"

namespace country_war {
namespace {

// Two of the tasks count what the player's camp has achieved. A player who comes into another camp keeps the count of
// the former one until the new one has achieved more.
int64_t taskReached(ServerPlayer& player, const War& war, size_t task) {
    const size_t camp = size_t(campOf(player));
    const WarNotes& notes = player.notes.read<WarNotes>();
    const int64_t number = int64_t(task) + 1, before = notes.reached.get(number),
                  now = std::array{war.mostCities[camp], notes.kills, notes.digs, war.conquests[camp]}[task];
    if (now > before) player.notes.of<WarNotes>().reached[number] = now;
    return std::max(now, before);
}

int64_t stagesClaimed(const ServerPlayer& player, size_t task) {
    return player.notes.read<WarNotes>().stagesClaimed.get(int64_t(task) + 1);
}

void claimTaskStage(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t number = request.integer(1);
    request.need(number >= 1 && number <= int64_t(WAR_TASKS.size()), ERROR_INDEX);
    request.need(campOf(player));
    const size_t task = size_t(number - 1);
    const War war(request.server);
    const int64_t claimed = stagesClaimed(player, task);
    request.need(claimed < WAR_TASK_STAGES &&
                 taskReached(player, war, task) >= WAR_TASKS[task].targets[size_t(claimed)]);
    player.notes.of<WarNotes>().stagesClaimed[number] = claimed + 1;
    request.reward({MONEY, warTaskMoney(claimed + 1)});
    addStanding(request, war);
}

void getDailySalary(Request& request) {
    ServerPlayer& player = request.player;
    request.need(campOf(player));
    request.need(!player.event(COOL_COUNTRYWAR_DAILYSALARY), COUNTRYWAR_DAILYSALARY_RECEIVE);
    player.today(COOL_COUNTRYWAR_DAILYSALARY);
    const auto office = Repository.Office[CountryWarOfficeList(officeOfMerit(player.notes.read<WarNotes>().merit)).num];
    request.reward({MONEY, office->Money});
    request.reward({GOLD, office->Currency});
}

}  // namespace

void addStanding(Request& request, const War& war) {
    constexpr size_t LISTED = 10;
    ServerPlayer& player = request.player;
    Value& extra = request.extra;
    extra["merit"] = player.notes.read<WarNotes>().merit;
    extra["weekMerit"] = extra["selfRank"] = 0;
    for (int camp = 1; camp <= 3; ++camp) {
        Value best = Value::array();
        for (int64_t rank = 0; const Ranked& one : war.ranking(camp)) {
            ++rank;
            if (one.id == player.id) extra["selfRank"] = rank, extra["weekMerit"] = one.merit;
            if (best.size() < LISTED) best.push_back({{"name", nameOf(request.server, one.id)}, {"rank", one.merit}});
        }
        extra["ranks"].push_back(best);
    }
    for (size_t task = 0; task < WAR_TASKS.size(); ++task)
        extra["tasks"].push_back(
            {{"reached", taskReached(player, war, task)}, {"claimed", stagesClaimed(player, task)}});
}

void loadRewards() {
    answer(SYS_BASIC, "getCountryWarTaskReward", claimTaskStage);
    answer(SYS_BASIC, "getCountryWarDailySalary", getDailySalary);
}

}  // namespace country_war
