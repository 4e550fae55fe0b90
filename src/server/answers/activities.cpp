// The town's activities: the investment fund, wheels of fortune, free meals, timed sign-ins, rewards for recharging and
// spending diamonds, and the goals of a new player's first days.
#include "home/town/dungeon_record.h"
#include "items/equipment/item_record.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/answers/mails.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/activities/activity_rewards.h"
#include "shop/recharge_table.h"

namespace {

bool isClaimed(ServerPlayer& player, int64_t id) {
    const CooldownRecord* event = player.event(id);
    return event && event->value() != 0;
}

// ---- The investment fund: players buy it once and claim its rewards later

void buyFund(Request& request) {
    ServerPlayer& player = request.player;
    request.need(player.vipLevel() >= FUND_VIP && !isClaimed(player, COOL_FUND_BUY));
    request.payDiamonds(FUND_PRICE);
    player.event(COOL_FUND_BUY, COOLDOWN_INFI).value() = 1;
    ++request.server.shared().of<WorldNotes>().fundBuyers;
}

void claimFund(Request& request, const RewardTable& table, int64_t event, bool reached) {
    const int64_t row = request.integer(1);
    request.need(row >= 1 && row <= table.size(), ERROR_INDEX);
    request.need(reached && !isClaimed(request.player, event + row));
    request.player.event(event + row, COOLDOWN_INFI).value() = 1;
    request.reward(table[row].rewards);
}

void fundForBuyer(Request& request) {
    ServerPlayer& player = request.player;
    const bool reached = isClaimed(player, COOL_FUND_BUY) &&
                         player.basic.read().RoleLV >= FundData.selfReward[request.integer(1)].needs();
    claimFund(request, FundData.selfReward, COOL_FUND_SELF_REWARD, reached);
}

void fundForAll(Request& request) {
    ServerPlayer& player = request.player;
    const bool invited = player.basic.read().RoleLV >= FUND_FREE_LEVEL || isClaimed(player, COOL_FUND_BUY);
    claimFund(request, FundData.freeReward, COOL_FUND_FREE_REWARD,
              invited && request.server.fundBuyers() >= FundData.freeReward[request.integer(1)].needs());
}

// ---- Wheels of fortune: each has three spins a day, an hour apart, and never stops at the same slot twice a day

void spin(Request& request) {
    constexpr int64_t PAUSE = 3600;
    ServerPlayer& player = request.player;
    const int64_t wheel = request.integer(1);
    request.need(wheel == 1 || wheel == 2, ERROR_INDEX);
    request.need(wheel == 1 || player.vipLevel() >= WHEEL_VIP);
    const int64_t spins = wheel == 1 ? COOL_WHEELOFFORTUNE : COOL_WHEELOFFORTUNE_VIP;
    if (!player.event(spins)) player.today(spins).Flag[SPINS_LEFT] = WHEEL_SPINS;
    auto& left = player.today(spins).Flag;
    auto& drawn = player.today(wheel == 1 ? COOL_WHEEL_NOMAL_GET : COOL_WHEEL_VIP_GET).Flag;
    request.need(left[SPINS_LEFT] > 0 && left[NEXT_SPIN] <= request.now);
    int64_t slot;
    do slot = request.server.roll(1, WHEEL_SLOTS);
    while (std::ranges::count(drawn, slot));
    *std::ranges::find(drawn, 0) = slot;
    --left[SPINS_LEFT], left[NEXT_SPIN] = request.now + PAUSE;
    request.extra = {{"mode", wheel}, {"rdm", slot}};
    request.reward({wheelReward(wheel, slot, request.now)});
}

void eat(Request& request) {
    const int64_t meal = request.integer(1);
    request.need(meal >= 1 && meal <= int64_t(MEAL_HOURS.size()), ERROR_INDEX);
    request.need(meal == mealAt(request.now));
    int64_t& eaten = request.player.today(COOL_GET_STAMINA).Flag[size_t(meal - 1)];
    request.need(eaten == 0);
    eaten = 1;
    addStamina(*request.player.basic, MEAL_STAMINA);
}

// ---- Rewards for recharging and for spending diamonds

void allRecharges(Request& request) {
    const int64_t row = request.integer(1), event = joinedId(COOL_CHAGE_CUMULATION, row);
    request.need(row >= 1 && row <= ChargeCumulationRewardTab.size(), ERROR_INDEX);
    request.need(!request.player.event(event) &&
                 request.player.basic.read().CostSum >= ChargeCumulationRewardTab[row].needs());
    request.player.event(event, COOLDOWN_INFI).value() = 1;
    request.reward(ChargeCumulationRewardTab[row].rewards);
}

const RewardTable& inForce(Request& request, const std::array<RewardTable, 3>& sets, int64_t counter) {
    return sets[size_t(rewardSet(request.player.events[counter].Flag[REWARD_SETS_BEGAN], request.now) - 1)];
}

void claimOfToday(Request& request, const RewardTable& tiers, int64_t event, int64_t sum) {
    const int64_t tier = request.integer(1);
    request.need(tier >= 1 && tier <= tiers.size(), ERROR_INDEX);
    request.need(request.player.event(event) && request.player.today(sum).value() >= tiers[tier].needs());
    int64_t& taken = request.player.today(event + tier).value();
    request.need(taken == 0);
    taken = 1;
    request.reward(tiers[tier].rewards);
}
void rechargeOfToday(Request& request) {
    claimOfToday(request, inForce(request, DailyRecharge_Data, COOL_DAILY_RECHARGE_COUNT), COOL_DAILY_RECHARGE,
                 COOL_TODAY_RECHARGE_GOLD);
}
void costOfToday(Request& request) {
    claimOfToday(request, inForce(request, DailyCost_Data, COOL_DAILY_COST_COUNT), COOL_DAILY_COST,
                 COOL_TODAY_COST_GOLD);
}

void spendingTiers(Request& request) {
    Value tiers = Value::array();
    for (const RewardTier& tier : SPENDING) {
        Value entry{{"needCost", tier.needs()}};
        for (const Reward& reward : tier.rewards)
            entry[std::to_string(entry.size())] = {
                {"mtype", reward.kind}, {"propID", reward.id}, {"num", reward.count}};
        tiers.push_back(entry);
    }
    request.extra["Cost_Activity_Data"] = tiers;
}

// Pays a reward for the diamonds that the player has spent during the spending event. The record `COOL_COST_ACTIVITY`
// counts these diamonds, and exists only while the event runs.
void spendingTier(Request& request) {
    const int64_t tier = request.integer(1);
    request.need(tier >= 1 && tier <= SPENDING.size(), ERROR_INDEX);
    const CooldownRecord* activity = request.player.event(COOL_COST_ACTIVITY);
    request.need(activity && activity->value() >= SPENDING[tier].needs() &&
                 !isClaimed(request.player, COOL_COST_ACTIVITY + tier));
    request.player.event(COOL_COST_ACTIVITY + tier, COOLDOWN_SEC, activity->EndTime - request.now).value() = 1;
    request.reward(SPENDING[tier].rewards);
}

// ---- Rewards for signing in and for sharing pictures

void dailySign(Request& request) {
    CooldownRecord* event = request.player.event(COOL_DAILY_SIGN);
    request.need(event);
    const RewardTable& days = inForce(request, DailySign_Data, COOL_DAILY_SIGN_COUNT);
    int64_t &signedDays = event->Flag[SIGNED_DAYS], &last = event->Flag[LAST_SIGNED];
    int64_t day = 1;
    while (signedDays >> (day - 1) & 1) ++day;
    request.need(day <= days.size() && (last == 0 || gameDayOf(last) < gameDayOf(request.now)));
    signedDays |= int64_t(1) << (day - 1);
    last = request.now;
    request.reward(days[day].rewards);
}

struct ActivityNotes {
    int64_t sharedOn = 0;  // the game day on which the player last shared a picture
    static void registerKeys(Keys<ActivityNotes>& keys) { keys.registerKey("shareDay", &ActivityNotes::sharedOn); }
};

// Rewards the player for sharing a picture, once a game day.
void share(Request& request) {
    int64_t& day = request.player.notes.of<ActivityNotes>().sharedOn;
    request.need(day != request.player.gameDay());
    day = request.player.gameDay();
    request.reward({GOLD, 20});
}

// Gives the player a bottle of stamina for the match-3 mode, once after each update of the game.
void newVersion(Request& request) {
    request.need(isVersionGiftDue(request.player.basic.read()));
    request.player.basic->Version = GetClientVersion().packed / 1000000;
    request.reward({VERSION_GIFT, 1});
}

// Rewards the player for rating the game, once for each version in the store.
void rated(Request& request) {
    constexpr int64_t DIAMONDS = 50;
    const int64_t inStore = GetClientVersion().packed;
    request.need(request.player.basic.read().Version < inStore && request.integer(1) >= inStore);
    request.player.basic->Version = inStore;
    request.reward({GOLD, DIAMONDS});
}

// ---- Goals for a new player's first days

void finalReward(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t claimed = countGoals([&](int64_t event) { return player.event(event) != nullptr; }).claimed;
    request.extra["mode"] = -1;
    request.need(request.now >= GetTimeTran(FIRST_WEEK_OVER, player.base.read().registTime) && claimed >= 10 &&
                 !player.event(COOL_SUPER_ACTIVITY_GIFT));
    player.event(COOL_SUPER_ACTIVITY_GIFT, COOLDOWN_INFI).value() = claimed;
    request.reward(SuperActivityFinal[claimed / 10].rewards);
}

void firstDaysGoal(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t category = request.integer(1);
    if (category == -1) return finalReward(request);
    const int64_t tab = request.integer(2), goal = request.integer(3);
    const RewardTable* list = goalList(category, tab);
    request.need(list && goal >= 1 && goal < list->size(), ERROR_INDEX);
    const CooldownRecord* tower = player.events.read(COOL_TOWER_BEST);
    GoalData data{player.basic.read(),
                  tower ? tower->value() : 0,
                  heroesOf(player),
                  {},
                  {},
                  [&](int64_t mission) { return hasBeatenCampaign(player, mission); },
                  request.now};
    for (auto& [uuid, item] : player.items.all()) data.items.push_back(&item);
    for (auto& [index, dungeon] : player.dungeons.all()) data.dungeons.push_back(&dungeon);
    request.need(isGoalCategoryOpen(category, player.base.read().registTime, request.now));
    request.need(goalProgress(data, category, tab, goal).reached && !player.event(goalEvent(category, tab, goal)));
    player.event(goalEvent(category, tab, goal), COOLDOWN_INFI).value() = 1;
    request.extra["mode"] = category;
    request.reward((*list)[goal + 1].rewards);
}

// Sends new players the prizes for the strength that they have reached in their first week. This may happen days later,
// at the next login, because nobody's strength changes while they are away.
void endStrengthRace(Server&, ServerPlayer& player) {
    const VisitNotes& visit = player.notes.read<VisitNotes>();
    const int64_t dayAfter = gameDayOf(GetTimeTran(FIRST_WEEK_OVER, player.base.read().registTime));
    if (visit.dayBefore >= dayAfter || visit.day < dayAfter) return;
    const ArmyRecord* strongest = player.armies.read(ArmyType_TopStrength);
    for (const RewardTier& tier : StrenthRewardTab)
        if (strongest && player.basic.read().RoleLV >= tier.need.at(0) && strongest->fightStrenth >= tier.need.at(1))
            sendRewards(player, "战力比拼奖励", "主公七日之内战力达到" + std::to_string(tier.need[1]) + "，特此嘉奖！",
                        tier.rewards);
}

}  // namespace

void loadActivityAnswers() {
    everyDay(endStrengthRace);
    answer(SYS_BASIC, "GetEvaluateReward", rated);
    answer(SYS_BASIC, "BuyFund", buyFund);
    answer(SYS_BASIC, "GetFundSelfReward", fundForBuyer);
    answer(SYS_BASIC, "GetFundFreeReward", fundForAll);
    answer(SYS_BASIC, "wheelOfFortune", spin);
    answer(SYS_BASIC, "getDailyStamina", eat);
    answer(SYS_BASIC, "getChargeInfo", acknowledge);
    answer(SYS_BASIC, "getChargeReward", allRecharges);
    answer(SYS_BASIC, "GetDailyRechargeReward", rechargeOfToday);
    answer(SYS_BASIC, "GetDailyCostReward", costOfToday);
    answer(SYS_BASIC, "GetActivityData", spendingTiers);
    answer(SYS_BASIC, "GetCostActivityReward", spendingTier);
    answer(SYS_BASIC, "DailySign", dailySign);
    answer(SYS_BASIC, "GetShareReward", share);
    answer(SYS_BASIC, "GetVersionReward", newVersion, BOTH_GAMES);
    answer(SYS_BASIC, "superActivityReward", firstDaysGoal);
}
