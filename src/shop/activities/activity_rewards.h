// Rewards of the town's events: fund, wheels, timed sign-in, daily recharge and spending, the first days' goals.
#pragma once

#include "runtime/reward_table.h"

struct BasicRecord;
struct CardRecord;
struct DungeonRecord;
struct ItemRecord;

constexpr struct {
    RewardTable selfReward{"FundSelfReward"};  // needs: the buyer's role level
    RewardTable freeReward{"FundFreeReward"};  // needs: the buyers of the whole server
} FundData;
inline constexpr int FUND_VIP = 3, FUND_PRICE = 1000, FUND_FREE_LEVEL = 20;

inline constexpr RewardTable FestRewardTab{"FestRewardTab"};  // by the day of a festival
// A festival's goals: days of login, diamonds recharged, diamonds spent.
constexpr struct {
    RewardTable Sign{"FestSuperActivitySign"}, Recharge{"FestSuperActivityRecharge"}, Cost{"FestSuperActivityCost"};
} FestSuperActivityTab;
inline constexpr RewardTable Welfare_Activity_Data{"Welfare_Activity_Data"};  // tier n is task WelfareID(n)
inline constexpr RewardTable StrenthRewardTab{"StrenthRewardTab"};            // needs: role level, fight strength

// The list of `FestivalGoals`; none for another number.
const RewardTable* festivalGoalList(int64_t mode);
// What welfare task n pays in a week: of several heroes' fragments only the one whose turn it is.
std::vector<Reward> welfareRewards(int64_t n, int64_t week);

constexpr int MEAL_STAMINA = 60;
constexpr std::array<std::pair<int, int>, 3> MEAL_HOURS{{{12, 14}, {18, 20}, {21, 24}}};
int mealAt(int64_t time);  // from 1; 0 between meals

// What slot 1 to 12 of a wheel pays: 1 is for all, 2 from VIP 9 on. Two slots change at midnight.
const Reward& wheelReward(int64_t wheel, int64_t slot, int64_t time);
constexpr int WHEEL_SLOTS = 12, WHEEL_VIP = 9, WHEEL_SPINS = 3;

// `Version` holds major and minor after a version's gift, but the whole packed number after a rating.
bool isVersionGiftDue(const BasicRecord& player);

// Timed sign-in, daily recharge and daily spending have three sets of rewards, one a period: the first, then second and
// third in turn. Their first period begins as `Flag2` of COOL_DAILY_SIGN_COUNT and its neighbours says.
int rewardSet(int64_t firstPeriod, int64_t time);
inline constexpr std::array<RewardTable, 3> DailySign_Data{
    RewardTable{"DailySign_Data1"}, RewardTable{"DailySign_Data2"}, RewardTable{"DailySign_Data3"}},
    DailyRecharge_Data{RewardTable{"DailyRecharge_Data1"}, RewardTable{"DailyRecharge_Data2"},
                       RewardTable{"DailyRecharge_Data3"}},
    DailyCost_Data{RewardTable{"DailyCost_Data1"}, RewardTable{"DailyCost_Data2"}, RewardTable{"DailyCost_Data3"}};

// ---- Goals of the first eight days. A list's tier 1 is its title, goal n the tier behind it.

// None where there is no such list.
const RewardTable* goalList(int64_t category, int64_t tab);
int64_t goalEvent(int64_t category, int64_t tab, int64_t goal);  // it is there once the goal is claimed
struct GoalCount {
    int64_t claimed = 0, all = 0;
};
GoalCount countGoals(const std::function<bool(int64_t event)>& isThere);
constexpr int FIRST_WEEK_OVER = 8;  // the game day on which the race ends and the goals' final reward can be claimed
inline constexpr RewardTable SuperActivityFinal{"SuperActivityFinal"};
// Categories 3 to 6 open one a day, from the second day on.
bool isGoalCategoryOpen(int64_t category, int64_t registered, int64_t time);

struct GoalData {
    const BasicRecord& basic;
    int64_t bestFloor;  // of the challenge tower
    std::vector<const CardRecord*> heroes;
    std::vector<const ItemRecord*> items;
    std::vector<const DungeonRecord*> dungeons;
    std::function<bool(int64_t mission)> hasBeaten;
    int64_t now;
};
struct GoalProgress {
    bool reached = false;
    int64_t have = 0, need = 0;  // both 0 where a goal shows no fraction
};
GoalProgress goalProgress(const GoalData& data, int64_t category, int64_t tab, int64_t goal);
