// Rewards of the town's activities: fund, wheels, timed sign-in, daily recharge and spending, and the goals of a
// player's first days.
#pragma once

#include "runtime/reward_table.h"

struct BasicRecord;
struct CardRecord;
struct DungeonRecord;
struct ItemRecord;

constexpr struct {
    RewardTable selfReward{"FundSelfReward"};  // rewards for buyers of the fund; the goal is their role level
    RewardTable freeReward{"FundFreeReward"};  // free rewards; the goal is the number of fund buyers on the server
} FundData;
inline constexpr int FUND_VIP = 3, FUND_PRICE = 1000, FUND_FREE_LEVEL = 20;

inline constexpr RewardTable FestRewardTab{"FestRewardTab"};  // login gifts for each day of the festival
// The goals of a festival: days with a login, diamonds bought, diamonds spent.
constexpr struct {
    RewardTable Sign{"FestSuperActivitySign"}, Recharge{"FestSuperActivityRecharge"}, Cost{"FestSuperActivityCost"};
} FestSuperActivityTab;
inline constexpr RewardTable SPENDING{"Cost_Activity_Data"};                  // the tiers of the spending activity
inline constexpr RewardTable Welfare_Activity_Data{"Welfare_Activity_Data"};  // rewards of the welfare tasks
inline constexpr RewardTable StrenthRewardTab{"StrenthRewardTab"};            // rewards of the strength race

// Returns the goals of a festival for a value of `FestivalGoals`; null for any other number.
const RewardTable* festivalGoalList(int64_t mode);
// The rewards of welfare task n. Where it lists fragments of several heroes, only one of them is paid; it changes each
// week.
std::vector<Reward> welfareRewards(int64_t n, int64_t week);

constexpr int MEAL_STAMINA = 60;
constexpr std::array<std::pair<int, int>, 3> MEAL_HOURS{{{12, 14}, {18, 20}, {21, 24}}};
int mealAt(int64_t time);  // the meal at that time, counted from 1; 0 between meals

// The reward in slot 1 to 12 of a wheel. Wheel 1 is for everybody, wheel 2 from VIP level 9 on. Two slots change at
// midnight.
const Reward& wheelReward(int64_t wheel, int64_t slot, int64_t time);
constexpr int WHEEL_SLOTS = 12, WHEEL_VIP = 9, WHEEL_SPINS = 3;

// True if the player can claim the gift for a new version. After that gift, `Version` holds the version's major and
// minor number. After a rating it holds the whole packed number.
bool isVersionGiftDue(const BasicRecord& player);
constexpr int64_t VERSION_GIFT = 110000009;  // the item in it

// The number of the current set of rewards. Timed sign-in, daily recharge and daily spending have three sets: the first
// is used once, and the others then alternate. `Flag2` of COOL_DAILY_SIGN_COUNT and of the events beside it holds the
// start of the first period.
int rewardSet(int64_t firstPeriod, int64_t time);
inline constexpr std::array<RewardTable, 3> DailySign_Data{
    RewardTable{"DailySign_Data1"}, RewardTable{"DailySign_Data2"}, RewardTable{"DailySign_Data3"}},
    DailyRecharge_Data{RewardTable{"DailyRecharge_Data1"}, RewardTable{"DailyRecharge_Data2"},
                       RewardTable{"DailyRecharge_Data3"}},
    DailyCost_Data{RewardTable{"DailyCost_Data1"}, RewardTable{"DailyCost_Data2"}, RewardTable{"DailyCost_Data3"}};

// ---- Goals of a player's first eight days. Tier 1 of a list is its title, and goal n is the tier behind it

// Returns one of the lists of goals for a player's first days; null if it doesn't exist.
const RewardTable* goalList(int64_t category, int64_t tab);
// The timed event that exists once the reward for a goal was claimed.
int64_t goalEvent(int64_t category, int64_t tab, int64_t goal);
struct GoalCount {
    int64_t claimed = 0, all = 0;
};
GoalCount countGoals(const std::function<bool(int64_t event)>& isThere);
// The game day on which the race ends and the final reward of the goals can be claimed.
constexpr int FIRST_WEEK_OVER = 8;
inline constexpr RewardTable SuperActivityFinal{"SuperActivityFinal"};
// True if a category of goals is open. Categories 3 to 6 open one after another, one per day from the second day on.
bool isGoalCategoryOpen(int64_t category, int64_t registered, int64_t time);

struct GoalData {
    const BasicRecord& basic;
    int64_t bestFloor;  // highest floor that the player has cleared in the challenge tower
    std::vector<const CardRecord*> heroes;
    std::vector<const ItemRecord*> items;
    std::vector<const DungeonRecord*> dungeons;
    std::function<bool(int64_t mission)> hasBeaten;
    int64_t now;
};
struct GoalProgress {
    bool reached = false;
    // The player's progress and the goal; both are 0 if the goal is shown without a fraction.
    int64_t have = 0, need = 0;
};
GoalProgress goalProgress(const GoalData& data, int64_t category, int64_t tab, int64_t goal);
