// Lists the goals of all events that end, and notes the day on which the simulated player reaches each.
#include "tools/balance/events.h"

#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "server/answers.h"
#include "server/answers/welfare.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"

EventGoals::EventGoals() {
    auto goalOf = [this](std::string name, int lastDay, std::function<bool(Player&)> reach,
                         Savings savings = Savings::NONE, int64_t need = 0) {
        goals.push_back({std::move(name), lastDay, std::move(reach), savings, need});
    };
    auto claims = [](const char* operation, auto... arguments) {
        return [=](Player& player) { return player.tries(SYS_BASIC, operation, arguments...); };
    };

    for (int64_t category = 1; goalList(category, 1); ++category)
        for (int64_t tab = 1; const RewardTable* list = goalList(category, tab); ++tab)
            for (int64_t goal = 1; goal < list->size(); ++goal)
                goalOf((*list)[goal + 1].text, FIRST_WEEK_OVER, claims("superActivityReward", category, tab, goal));
    for (const RewardTier& tier : StrenthRewardTab)
        goalOf("等级" + std::to_string(tier.need.at(0)) + "战力" + std::to_string(tier.need.at(1)), FIRST_WEEK_OVER - 1,
               [need = tier.need](Player& player) {
                   const ArmyRecord* best = player.records().armies.read(ArmyType_TopStrength);
                   return player.basic().RoleLV >= need[0] && best && best->fightStrenth >= need[1];
               });

    constexpr int ALWAYS = INT_MAX;  // the last day of a goal whose event comes again
    for (int64_t mode = FEST_GOALS_SIGN; const RewardTable* list = festivalGoalList(mode); ++mode)
        for (int64_t goal = 1; goal <= list->size(); ++goal)
            goalOf("节日" + (*list)[goal].text, ALWAYS, claims("festSuperActivityReward", mode, 1, goal),
                   std::array{Savings::NONE, Savings::POCKET_MONEY, Savings::DIAMONDS}[size_t(mode - 1)],
                   (*list)[goal].needs());
    auto tiersOf = [&](const std::string& name, const RewardTable& tiers, const char* operation, Savings savings) {
        for (int64_t tier = 1; tier <= tiers.size(); ++tier)
            goalOf(name + std::to_string(tiers[tier].needs()), ALWAYS, claims(operation, tier), savings,
                   tiers[tier].needs());
    };
    tiersOf("当日消费", DailyCost_Data[0], "GetDailyCostReward", Savings::DIAMONDS);
    tiersOf("当日充值", DailyRecharge_Data[0], "GetDailyRechargeReward", Savings::POCKET_MONEY);
    tiersOf("累计消费", RewardTable("Cost_Activity_Data"), "GetCostActivityReward", Savings::DIAMONDS);
    for (const RewardTier& tier : WorldBossSignDailyRewardTab)
        goalOf(
            "讨伐首领" + std::to_string(tier.needs()) + "次", ALWAYS,
            [need = tier.needs()](Player& player) { return player.flags(COOL_WORLD_BOSS)[0] >= need; },
            Savings::CROSSING_STONES, tier.needs());
    for (int64_t tier = 1; tier <= WorldBossDamageRewardTab.size(); ++tier)
        goalOf("首领伤害" + std::to_string(WorldBossDamageRewardTab[tier].needs()), ALWAYS,
               [tier](Player& player) { return player.flags(joinedId(COOL_WORLD_BOSS_REWARD, tier))[0] != 0; });
    for (int deed = WELFARE_LOGIN; deed <= WELFARE_RECHARGED; ++deed)
        goalOf(
            Welfare_Activity_Data[deed].text, ALWAYS,
            [deed](Player& player) { return player.tries(SYS_TASK, "getWelfareReward", WelfareID(deed)); },
            deed == WELFARE_RECHARGED ? Savings::POCKET_MONEY : Savings::NONE, Welfare_Activity_Data[deed].needs());
}

void EventGoals::claim(Player& player, int day) {
    player.errand = "events";
    for (EventGoal& goal : goals)
        if (goal.reachedOn == 0 && day <= goal.lastDay && goal.reach(player)) goal.reachedOn = day;
}

std::optional<int> EventGoals::comesOn(const EventGoal& goal, const Ledger& ledger, size_t days) {
    constexpr double YUAN_AT_FIRST = 30, YUAN_A_DAY = 6, DIAMONDS_A_YUAN = 10;
    auto aDay = [&](const char* currency) { return ledger.of(currency).gained.sum() / double(days); };
    const double need = double(goal.need);
    switch (goal.savings) {
        case Savings::DIAMONDS:
            return int(std::ceil(need / aDay("diamonds")));
        case Savings::POCKET_MONEY:
            return int(std::ceil(std::max((need / DIAMONDS_A_YUAN - YUAN_AT_FIRST) / YUAN_A_DAY, 1.)));
        case Savings::CROSSING_STONES:
            return int(std::ceil(need / aDay("crossing stones")));
        case Savings::NONE:
            break;
    }
    return {};
}
