#include "shop/activities/activity_rules.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/town/dungeon_mgr.h"
#include "items/equipment/item_mgr.h"
#include "login/server_values.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "profile/player_base.h"
#include "profile/vip_tables.h"
#include "quests/sign_month.h"
#include "quests/sign_rewards.h"
#include "runtime/server_dates.h"
#include "shop/activities/activity_requests.h"
#include "shop/gift_rules.h"
#include "shop/recharge_table.h"

bool hasActivityEvent(int64_t event) { return GetCooldownMgr().GetCoolDownInfoByID(event) != nullptr; }

// ---- Which activities are shown

ActivityWeek announcedWeek(const std::string& activity) {
    auto moment = [&](const char* n) {
        return timeOfDate(field(serverValues.G_ExtData, activity + "_Activity_Time" + n)).value_or(0);
    };
    return {moment("1"), moment("2"), moment("3")};
}

std::optional<int64_t> festivalBegins() {
    auto dayOf = [](const char* name) {
        const Value& date = field(FEST_TIME, name);
        return timeOf({integer(at(date, 1), 1970), integer(at(date, 2), 1), integer(at(date, 3), 1), 5});
    };
    const int64_t now = gameTime();
    const bool runs = dayOf("_begin") <= now && now < dayOf("_end") + ONE_DAY_SEC;
    if (!serverValues.G_Activity_Fest || !runs || !isOldEnoughForFestival(GetRegistTime(), now)) return {};
    return dayOf("_begin");
}

bool GetGui71IsShow_VipGift() {
    for (int level = 1; level <= VipGift.size(); ++level)
        if (isCanBuyVipGift(level) != VIP_GIFT_BOUGHT) return true;
    return false;
}

bool GetGui71IsShow_Fund() {
    for (int row = 1; row <= FundData.selfReward.size(); ++row)
        if (isCanGetFundSelfReward(row) != ClaimState::Taken) return true;
    for (int row = 1; row <= FundData.freeReward.size(); ++row)
        if (isCanGetFundFreeReward(row) != ClaimState::Taken) return true;
    return false;
}

static bool isWeekShown(const std::string& activity, int64_t level) {
    return GetRoleLV() >= level && announcedWeek(activity).isShown(gameTime());
}

bool GetGui71IsShow_FreeFund() { return GetRoleLV() >= OpenLv_FUND || isHaveBuyFund(); }
bool GetGui71IsShow_DiscountShop() { return GetRoleLV() >= OpenLv_DiscountShop; }
bool GetGui71IsShow_Cost() { return isWeekShown("Cost", OpenLv_Cost); }
bool GetGui7120IsShow_Double() { return isWeekShown("Double", OpenLv_Double); }
bool GetGui7120IsShow_FestShop() { return isWeekShown("FestShop", OpenLv_FestShop); }
bool GetGui7120IsShow_DailySign() { return hasActivityEvent(COOL_DAILY_SIGN); }
bool GetGui7120IsShow_DailyCost() { return hasActivityEvent(COOL_DAILY_COST); }
bool GetGui7120IsShow_DailyRecharge() { return hasActivityEvent(COOL_DAILY_RECHARGE); }

static const RewardTable& ofThisPeriod(const std::array<RewardTable, 3>& sets, int64_t counter) {
    return sets[size_t(rewardSet(flagOfEvent(counter, REWARD_SETS_BEGAN), gameTime()) - 1)];
}
const RewardTable& GetDailySignConfigData() { return ofThisPeriod(DailySign_Data, COOL_DAILY_SIGN_COUNT); }
const RewardTable& GetDailyCostConfigData() { return ofThisPeriod(DailyCost_Data, COOL_DAILY_COST_COUNT); }
const RewardTable& GetDailyRechargeConfigData() { return ofThisPeriod(DailyRecharge_Data, COOL_DAILY_RECHARGE_COUNT); }

// ---- Which rewards of activities can be claimed

bool isHaveBuyFund() { return valueOfEvent(COOL_FUND_BUY) == 1; }

ClaimState isCanGetFundSelfReward(int row) {
    return claimState(valueOfEvent(COOL_FUND_SELF_REWARD + row),
                      isHaveBuyFund() && GetRoleLV() >= FundData.selfReward[row].needs());
}

ClaimState isCanGetFundFreeReward(int row) {
    return claimState(valueOfEvent(COOL_FUND_FREE_REWARD + row),
                      GetGui71IsShow_FreeFund() && serverValues.G_BuyFundPeopleNum >= FundData.freeReward[row].needs());
}

ClaimState isCanGetChargeReward(int row) {
    return claimState(hasActivityEvent(joinedId(COOL_CHAGE_CUMULATION, row)),
                      GetBasicInfo().unit.CostSum >= ChargeCumulationRewardTab[row].needs());
}

ClaimState signDayState(int64_t event, int day) {
    const uint64_t days = uint64_t(flagOfEvent(event, SIGNED_DAYS));
    const bool signedToday = gameDayOf(flagOfEvent(event, LAST_SIGNED)) >= gameDayOf(gameTime());
    return claimState(days >> (day - 1) & 1, !signedToday && day == std::popcount(days) + 1);
}

static GoalState tierState(int64_t claim, int64_t total, int64_t need) {
    return {claimState(valueOfEvent(claim), valueOfEvent(total) >= need), valueOfEvent(total), need};
}

GoalState isCanGetCostReward(int tier) {
    return tierState(COOL_COST_ACTIVITY + tier, COOL_COST_ACTIVITY,
                     integer(field(at(Cost_Activity_Data, tier), "needCost")));
}
GoalState isCanGetDailyCostReward(int tier) {
    return tierState(COOL_DAILY_COST + tier, COOL_TODAY_COST_GOLD, GetDailyCostConfigData()[tier].needs());
}
GoalState isCanGetDailyRechargeReward(int tier) {
    return tierState(COOL_DAILY_RECHARGE + tier, COOL_TODAY_RECHARGE_GOLD, GetDailyRechargeConfigData()[tier].needs());
}

// True if one of the first `count` rewards can be claimed.
static bool anyReady(int count, auto stateOf) {
    return std::ranges::any_of(std::views::iota(1, count + 1), [&](int n) { return stateOf(n) == ClaimState::Ready; });
}

bool isMonthCardDue() {
    return isCanGetMonthCardReward(1) == MONTH_CARD_CLAIMABLE || isCanGetMonthCardReward(2) == MONTH_CARD_CLAIMABLE;
}
bool isChargeRewardDue() { return anyReady(ChargeCumulationRewardTab.size(), isCanGetChargeReward); }
bool isFundRewardDue() {
    return anyReady(FundData.selfReward.size(), isCanGetFundSelfReward) ||
           anyReady(FundData.freeReward.size(), isCanGetFundFreeReward);
}

bool isSpendingRewardDue() {
    return GetGui71IsShow_Cost() && anyReady(SPENDING.size(), [](int tier) {
               return tierState(COOL_COST_ACTIVITY + tier, COOL_COST_ACTIVITY, SPENDING[tier].needs()).state;
           });
}

bool isMealDue() {
    const int meal = mealAt(gameTime());
    return meal && !flagOfEvent(COOL_GET_STAMINA, size_t(meal - 1));
}

bool isFestivalLoginDue() {
    const auto begins = festivalBegins();
    return begins && std::ranges::any_of(std::views::iota(1, FestRewardTab.size() + 1), [&](int day) {
               return valueOfEvent(festivalDayEvent(*begins, day)) == FESTIVAL_DAY_WAITS;
           });
}

bool isDailySignDue() {
    return GetGui7120IsShow_DailySign() &&
           anyReady(GetDailySignConfigData().size(), [](int day) { return signDayState(COOL_DAILY_SIGN, day); });
}
bool isDailyCostDue() {
    return GetGui7120IsShow_DailyCost() &&
           anyReady(GetDailyCostConfigData().size(), [](int tier) { return isCanGetDailyCostReward(tier).state; });
}
bool isDailyRechargeDue() {
    return GetGui7120IsShow_DailyRecharge() && anyReady(GetDailyRechargeConfigData().size(), [](int tier) {
               return isCanGetDailyRechargeReward(tier).state;
           });
}

bool isFestivalGoalDue(int mode) {
    const auto stateOf = [mode](int goal) { return CheckFestSuperActivitySatisfied(mode, goal).state; };
    return announcedWeek("FestShop").runs(gameTime()) && anyReady(festivalGoalList(mode)->size(), stateOf);
}

bool isSecondSignInDue() {
    const BasicRecord& player = GetBasicInfo().unit;
    const SignMonth month = signMonthOf(player, gameTime());
    const int64_t day = month.lastFreeDay();
    return month.isGetToday && day > 0 && !hasActivityEvent(COOL_SIGN_DOUBLE) &&
           GetVipLevel(player) >= SignData[day].need.at(1);
}

GoalState CheckSuperActivitySatisfied(int category, int tab, int goal) {
    auto hasBeaten = [](int64_t mission) {
        const int64_t type = mission / 100000, frontier = type == 1 ? normalFrontier() : eliteFrontier();
        const std::vector<int64_t> all = missionsOf(type);
        return std::ranges::find(all, mission) - all.begin() + 1 < frontier % 1000;
    };
    GoalData data{GetBasicInfo().unit, valueOfEvent(COOL_TOWER_BEST), {}, {}, {}, hasBeaten, gameTime()};
    for (auto& [uuid, card] : GetCardMgr().units)
        if (CheckIsCard(card.DataID)) data.heroes.push_back(&card);
    for (auto& [uuid, item] : GetItemMgr().units) data.items.push_back(&item);
    for (auto& [index, dungeon] : GetDungeon().units) data.dungeons.push_back(&dungeon);
    const GoalProgress progress = goalProgress(data, category, tab, goal);
    const bool reached = progress.reached && isGoalCategoryOpen(category, GetRegistTime(), gameTime());
    return {claimState(hasActivityEvent(goalEvent(category, tab, goal)), reached), progress.have, progress.need};
}

int goalsToClaim(int category, int tab) {
    int goals = 0;
    for (int i = 1; goalList(i, 1); ++i)
        for (int j = 1; const RewardTable* list = goalList(i, j); ++j)
            if ((category == 0 || i == category) && (tab == 0 || j == tab))
                for (int goal = 1; goal < list->size(); ++goal)
                    goals += CheckSuperActivitySatisfied(i, j, goal).state == ClaimState::Ready;
    return goals;
}

bool isFinalGoalRewardDue() {
    return gameTime() >= GetTimeTran(FIRST_WEEK_OVER, GetRegistTime()) && !hasActivityEvent(COOL_SUPER_ACTIVITY_GIFT) &&
           countGoals(hasActivityEvent).claimed >= 10;
}

GoalState CheckFestSuperActivitySatisfied(int mode, int goal) {
    const RewardTable* goals = festivalGoalList(mode);
    if (!goals) return {ClaimState::NotReached};
    if (mode == FEST_GOALS_SIGN) return {signDayState(festivalGoalEvent(mode), goal)};
    return tierState(festivalGoalEvent(mode, goal), festivalGoalEvent(mode), (*goals)[goal].needs());
}
