// Rules of the trials, for screens and server: families and levels, tries, open days, drops, the reward multiplier.
#pragma once

#include "modes/challenges/instance_record.h"
#include "runtime/reward_table.h"

// ---- Ids. The last digit is the level, and the record of level 1 counts the tries of its whole family.
constexpr int TRIAL_FAMILIES = 3;  // of the hub
constexpr int64_t trialId(int family, int level) { return family * 100000 + level; }
constexpr int64_t trialBaseOf(int64_t id) { return id / 10 * 10 + 1; }
constexpr int GetInstanceTypeWithInstanceID(int64_t id) { return GetFBNumber(id) - 1; }
int trialLevels(int family);
std::string trialFamilyName(int family);  // "龙魂试炼"
std::string getFBLvStr(int difficulty);   // of the older families, 1 to 6; else ""

// ---- Tries and days
enum TrialRefusal { NO_SUCH_TRIAL = 1, TRIAL_COOLING_DOWN, NO_TRIAL_TRIES, TRIAL_CLOSED_TODAY };
int64_t trialTriesADay(int64_t id);
int64_t trialTriesLeft(const InstanceRecord& base, int64_t now);  // a new game day brings all back

std::vector<int> trialOpenDays(int64_t id);  // 1 Monday to 7 Sunday
// An open day runs from 05:00 to 05:00.
bool getFBTodayIsOpen(int64_t now, const std::vector<int>& openDays);
std::string getFBOpenDateInfo(const std::vector<int>& openDays);  // "每周一三五开放"

// ---- What the older screens show beforehand
std::vector<Reward> getFBdropItemData(int64_t id, bool withCoins = true);  // six at most
std::vector<int> getFBrecommendHeroData(int64_t id);

// ---- The multiplier of a family's rewards. The day's best draw counts, and its first is free.
constexpr std::array<double, 6> TRIAL_MULTIPLES{1, 1.2, 1.5, 3, 5, 7};
constexpr int64_t GetFBRefreshCost() { return 50; }
constexpr int64_t trialDrawsPrice(int64_t draws, int64_t drawnToday) {
    return GetFBRefreshCost() * (draws - (drawnToday == 0));
}
int trialMultipleStep(double multiple);  // 1 to 6; 1 for any that isn't on the ladder

// ---- Pictures of levels 1 to 8, with 0 for a locked one, and of the steps 1 to 6; "" for other numbers.
std::string getFBLvPic(int level);
std::string getFBLvLabelPic(int level);
std::string getFBLvBgPic(int level);
std::string getDicePic(int step);
