// The goals of all events that end, and when he reaches them.
#include "tools/balance/events.h"

#include "modes/mode_rewards.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "server/answers.h"
#include "server/answers/welfare.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"

EventGoals::EventGoals() {
    auto goalOf = [this](std::string name, int lastDay, std::function<bool(Player&)> reach) {
        goals.push_back({std::move(name), lastDay, std::move(reach)});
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

    constexpr int ALWAYS = INT_MAX;  // these events come again
    for (int64_t mode = FEST_GOALS_SIGN; const RewardTable* list = festivalGoalList(mode); ++mode)
        for (int64_t goal = 1; goal <= list->size(); ++goal)
            goalOf("节日" + (*list)[goal].text, ALWAYS, claims("festSuperActivityReward", mode, 1, goal));
    for (int64_t tier = 1; tier <= DailyCost_Data[0].size(); ++tier)
        goalOf("当日消费" + std::to_string(DailyCost_Data[0][tier].needs()), ALWAYS,
               claims("GetDailyCostReward", tier));
    for (int64_t tier = 1; tier <= DailyRecharge_Data[0].size(); ++tier)
        goalOf("当日充值" + std::to_string(DailyRecharge_Data[0][tier].needs()), ALWAYS,
               claims("GetDailyRechargeReward", tier));
    const RewardTable spending("Cost_Activity_Data");
    for (int64_t tier = 1; tier <= spending.size(); ++tier)
        goalOf("累计消费" + std::to_string(spending[tier].needs()), ALWAYS, claims("GetCostActivityReward", tier));
    for (const RewardTier& tier : WorldBossSignDailyRewardTab)
        goalOf("讨伐首领" + std::to_string(tier.needs()) + "次", ALWAYS,
               [need = tier.needs()](Player& player) { return player.flags(COOL_WORLD_BOSS)[0] >= need; });
    for (int deed = WELFARE_LOGIN; deed <= WELFARE_RECHARGED; ++deed)
        goalOf(Welfare_Activity_Data[deed].text, ALWAYS,
               [deed](Player& player) { return player.tries(SYS_TASK, "getWelfareReward", WelfareID(deed)); });
}

void EventGoals::claim(Player& player, int day) {
    player.errand = "events";
    for (EventGoal& goal : goals)
        if (goal.reachedOn == 0 && day <= goal.lastDay && goal.reach(player)) goal.reachedOn = day;
}
