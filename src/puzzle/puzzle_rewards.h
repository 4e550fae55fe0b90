// Rewards of the match-3 mode.
#pragma once

#include "runtime/reward_table.h"

namespace puzzle {

inline constexpr RewardTable PuzzleDailyReward{"DailyReward"};  // rewards of the 30 sign-ins: coins, diamonds and items
inline constexpr RewardTable StarReward{"StarReward"};  // rewards by the number of stars; players claim them in order

// The code that the picture of the game's public account shows. Each player may redeem it once.
constexpr const char *PUBLIC_CODE = "XINGKONG", *PUBLIC_CODES_GIFT = "星空礼包";
inline constexpr RewardTable PuzzleCodeReward{"PuzzleCodeReward"};

// Achievements 1 to 14 and what they pay. The first seven count for a day: a place in the ranking of the level that was
// won last, a win with five moves left or none, and ten or twenty wins.
enum PuzzleAchievement {
    ACHIEVE_FRIENG_FIRST = 1,
    ACHIEVE_ALL_FIRST,
    ACHIEVE_ALL_FIFTIETH,
    ACHIEVE_STEP_FIVE,
    ACHIEVE_STEP_LAST,
    ACHIEVE_LEVEL_TEN,
    ACHIEVE_LEVEL_TWENTY,
    ACHIEVE_LEVEL_FIFTY_50,
    ACHIEVE_LEVEL_FIFTY_100,
    ACHIEVE_LEVEL_FIFTY_150,
    ACHIEVE_LEVEL_FIFTY_200,
    ACHIEVE_LEVEL_FIFTY_250,
    ACHIEVE_LEVEL_FIFTY_300,
    ACHIEVE_LEVEL_FIFTY_350,
};
struct PuzzleAward {
    int Awardnum;
    int Awardtype = 1;  // the reward's currency: 1 for diamonds, any other value for coins
};
constexpr std::array<PuzzleAward, 14> AchievementAward{
    {{5}, {100}, {20}, {20}, {5}, {10}, {20}, {10}, {10}, {20}, {20}, {20}, {20}, {20}}};

}  // namespace puzzle
