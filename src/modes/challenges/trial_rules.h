// The rules of trials, for client and server: families and levels, attempts, open days, drops, and the reward
// multiplier.
#pragma once

#include "modes/challenges/instance_record.h"
#include "runtime/reward_table.h"

// ---- Ids of trials. The last digit is the level. The record of level 1 counts the attempts of the whole family
constexpr int TRIAL_FAMILIES = 3;  // number of families of trials in the challenge hub
constexpr int64_t trialId(int family, int level) { return family * 100000 + level; }
constexpr int64_t trialBaseOf(int64_t id) { return id / 10 * 10 + 1; }
constexpr int GetInstanceTypeWithInstanceID(int64_t id) { return GetFBNumber(id) - 1; }
int trialLevels(int family);
std::string trialFamilyName(int family);  // the name of a family of trials, such as "龙魂试炼"
std::string getFBLvStr(int difficulty);   // name of a difficulty of the town's trials, 1 to 6; "" for other numbers

// ---- Attempts and open days of trials
enum TrialRefusal { NO_SUCH_TRIAL = 1, TRIAL_COOLING_DOWN, NO_TRIAL_TRIES, TRIAL_CLOSED_TODAY };
int64_t trialTriesADay(int64_t id);
int64_t trialTriesLeft(const InstanceRecord& base, int64_t now);  // the attempts left today in a family of trials

std::vector<int> trialOpenDays(int64_t id);  // the weekdays on which a trial is open, 1 Monday to 7 Sunday
// True if the trial is open. An open day lasts from 05:00 to 05:00.
bool getFBTodayIsOpen(int64_t now, const std::vector<int>& openDays);
// The days on which a trial is open, such as "每周一三五开放".
std::string getFBOpenDateInfo(const std::vector<int>& openDays);

// ---- The rewards and recommended heroes that the town's screens show before a trial
std::vector<Reward> getFBdropItemData(int64_t id, bool withCoins = true);  // a trial's rewards, at most six
std::vector<int> getFBrecommendHeroData(int64_t id);

// ---- The multiplier of a family's rewards. The best draw of the day counts, and the first draw is free
constexpr std::array<double, 6> TRIAL_MULTIPLES{1, 1.2, 1.5, 3, 5, 7};
constexpr int64_t GetFBRefreshCost() { return 50; }
constexpr int64_t trialDrawsPrice(int64_t draws, int64_t drawnToday) {
    return GetFBRefreshCost() * (draws - (drawnToday == 0));
}
constexpr int64_t NO_MONEY_TO_DRAW = 2;  // a result code
int trialMultipleStep(double multiple);  // the step of a multiplier, 1 to 6; 1 for other numbers

// ---- Pictures of trials' levels 1 to 8 (0 for a locked level), and of the multiplier's steps 1 to 6
std::string getFBLvPic(int level);
std::string getFBLvLabelPic(int level);
std::string getFBLvBgPic(int level);
std::string getDicePic(int step);
