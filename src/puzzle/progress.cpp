#include "puzzle/progress.h"

#include "modes/campaign/map_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "puzzle/puzzle_rewards.h"
#include "runtime/user_default.h"
#include "shop/mall.h"

namespace puzzle {

bool playsPuzzle() { return isPuzzlePlayer(GetBasicInfo().unit); }

int64_t GetMaxMap() { return playsPuzzle() ? std::clamp(GetBasicInfo().unit.MaxMap, MIN_MAPID, MAX_MAPID) : MIN_MAPID; }

MapRecord levelRecord(int64_t wayPoint) {
    const MapRecord* record = GetMapMgr().getUnit(wayPoint);
    return record ? *record : MapRecord{wayPoint};
}

int64_t getCurrStarsNumber() { return GetBasicInfo().unit.StarCount; }

bool starTierReached() {
    const int64_t next = flagOfEvent(COOL_PUZZLE_VALUES, StarRewardCount) + 1;
    return next <= StarReward.size() && getCurrStarsNumber() >= StarReward[next].needs();
}

const CooldownRecord* runningEvent(int64_t id) { return GetCooldownMgr().GetCoolDownInfoByID(id); }

int64_t eventSecondsLeft(int64_t id) {
    const CooldownRecord* event = runningEvent(id);
    return event ? std::max<int64_t>(event->EndTime - gameTime(), 0) : 0;
}

int64_t currentEnergy() { return GetBasicInfo().getStamina().stamina; }
bool hasEndlessEnergy() { return GetBasicInfo().IsInInfiniteStamina(gameTime()).has_value(); }

bool getIsVIP1() { return runningEvent(COOL_EVENT_BUY_VIP1) || getIsGetFirstChargeGift(FIRST_CHARGE_PASS); }
bool getIsVIP2() { return runningEvent(COOL_EVENT_BUY_VIP2); }

std::optional<int> highestPass() {
    if (getIsVIP2() || runningEvent(COOL_EVENT_FREE_VIP2)) return 2;
    if (getIsVIP1()) return 1;
    if (GetMaxMap() >= VIP0_FROM) return 0;
    return {};
}

bool passRewardWaits() {
    const auto pass = highestPass();
    return pass && !runningEvent(COOL_EVENT_VIP0_REWARD_TIME + *pass);
}

bool isGiftBought(int64_t gift) { return runningEvent(joinedId(COOL_EVENT_ITEM_NUM_USE, gift)); }

static constexpr const char* ONE_DAY_BEGAN = "getIsGetFirstChargeGift3";

void beginOneDayOffer() {
    LuaUserDefault.setIntegerForKey(ONE_DAY_BEGAN, gameTime());
    LuaUserDefault.flush();
}

std::optional<int64_t> oneDayOfferLeft() {
    const int64_t began = LuaUserDefault.getIntegerForKey(ONE_DAY_BEGAN), left = began + ONE_DAY_SEC - gameTime();
    return began == 0 || left < 0 || left > ONE_DAY_SEC ? std::nullopt : std::optional(left);
}

bool getIsGetFirstChargeGift(int64_t row) {
    if (runningEvent(joinedId(COOL_EVENT_IS_GET_FIRST_CHARGE, row))) return true;
    if (row != FIRST_CHARGE_ONE_DAY) return false;
    // If the one-day offer's beginning lies in the future, it was stored under a wrong date. The offer begins anew
    // then.
    if (const int64_t began = LuaUserDefault.getIntegerForKey(ONE_DAY_BEGAN); began == 0 || began > gameTime())
        beginOneDayOffer();
    return !oneDayOfferLeft();
}

bool firstChargeDoubles() {
    return runningEvent(COOL_EVENT_GOLD_FIRST_CHARGE) && !runningEvent(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE);
}

SignInCycle signInCycle() {
    const SignInCycle kept{flagOfEvent(COOL_PUZZLE_VALUES, DailyMask), flagOfEvent(COOL_PUZZLE_VALUES, DailyWeek),
                           GetBasicInfo().unit.ReMask};
    return kept.on(dayNumber(gameTime()));
}

bool isSignedToday() { return signInCycle().isSigned(dayNumber(gameTime())); }

std::optional<DailyMission> openDailyMission() {
    if (runningEvent(COOL_EVENT_DAY_REWARD) || dayNumber(gameTime()) == dayNumber(GetRegistTime())) return {};
    const CooldownRecord* mission = runningEvent(COOL_EVENT_DAY_MISSION);
    return mission ? std::optional(dailyMissionIn(*mission, nextLevel(levelRecord(GetMaxMap())))) : std::nullopt;
}

}  // namespace puzzle
