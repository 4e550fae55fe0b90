// Which activities a player sees, and what can be claimed in them, as the client knows it.
#pragma once

#include "runtime/reward_table.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"

bool hasActivityEvent(int64_t event);

// ---- Which activities are shown

// Returns the week of an activity as the server has announced it at login. `activity` is "Cost", "Double" or
// "FestShop". Without an announcement, the week is never shown.
ActivityWeek announcedWeek(const std::string& activity);
std::optional<int64_t> festivalBegins();  // when the festival begins; nothing while its login gifts aren't shown

bool GetGui71IsShow_VipGift();
bool GetGui71IsShow_Fund();
bool GetGui71IsShow_FreeFund();
bool GetGui71IsShow_DiscountShop();
bool GetGui71IsShow_Cost();
bool GetGui7120IsShow_Double();
bool GetGui7120IsShow_FestShop();
bool GetGui7120IsShow_DailySign();
bool GetGui7120IsShow_DailyCost();
bool GetGui7120IsShow_DailyRecharge();

// The rewards of the timed sign-in in its current period.
const RewardTable& GetDailySignConfigData();
const RewardTable& GetDailyCostConfigData();
const RewardTable& GetDailyRechargeConfigData();

// ---- Which rewards of activities can be claimed

enum class ClaimState { Ready, Taken, NotReached };
constexpr ClaimState claimState(bool taken, bool reached) {
    return taken ? ClaimState::Taken : reached ? ClaimState::Ready : ClaimState::NotReached;
}

bool isHaveBuyFund();
ClaimState isCanGetFundSelfReward(int row);
ClaimState isCanGetFundFreeReward(int row);
ClaimState isCanGetChargeReward(int row);
// The state of a day in a sign-in. Its timed event holds one bit per day and the time of the last sign-in.
ClaimState signDayState(int64_t event, int day);

struct GoalState {
    ClaimState state;
    // The player's progress and the goal; both are 0 if the goal is shown without a fraction.
    int64_t have = 0, need = 0;
};
GoalState isCanGetCostReward(int tier);
GoalState isCanGetDailyCostReward(int tier);
GoalState isCanGetDailyRechargeReward(int tier);
// True if the player can claim something on this tab of the hubs now. Most of it is lost when the day or week ends.
bool isMonthCardDue();
bool isChargeRewardDue();
bool isFundRewardDue();
bool isSpendingRewardDue();
bool isMealDue();
bool isFestivalLoginDue();
bool isDailySignDue();
bool isDailyCostDue();
bool isDailyRechargeDue();
bool isFestivalGoalDue(int mode);  // the same for one of the festival's lists of goals; `mode` is a `FestivalGoals`
bool isSecondSignInDue();          // true if the town's calendar pays today's reward to this VIP player once more
GoalState CheckSuperActivitySatisfied(int category, int tab, int goal);
// The number of first days' goals that the player has reached, but not claimed. 0 stands for all categories or tabs.
int goalsToClaim(int category = 0, int tab = 0);
// True if the player can take the first days' final reward now.
bool isFinalGoalRewardDue();
GoalState CheckFestSuperActivitySatisfied(int mode, int goal);
