#include "home/town/activity_buttons.h"

#include "dialogs/teasers.h"
#include "heroes/card_mgr.h"
#include "heroes/older/strength_rise.h"
#include "modes/campaign/campaign_keys.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "profile/player_base.h"
#include "profile/red_points.h"
#include "quests/older/older_tasks.h"
#include "quests/seven_sign.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_rules.h"
#include "shop/activities/activity_screens.h"
#include "shop/first_recharge.h"
#include "shop/gift_rules.h"
#include "ui/toast.h"

namespace {

constexpr std::array ACTIVITY_ORDER{ACTIVITY_MONTH_CARDS, ACTIVITY_HUB,     ACTIVITY_SUPER,
                                    ACTIVITY_SEVEN_SIGN,  ACTIVITY_DAILY,   ACTIVITY_FIRST_RECHARGE,
                                    ACTIVITY_SEVEN_GOALS, ACTIVITY_FESTIVAL};

bool hasGameDayBegun(int day) { return gameTime() >= GetTimeTran(day, GetRegistTime()); }
bool areFirstDaysGoalsOpen() { return normalFrontier() > OpenMap_SuperActivity; }
bool areFirstDaysGoalsOffered() { return areFirstDaysGoalsOpen() && isActivityOffered(ACTIVITY_SUPER); }
std::string teaserCount(int teaser) { return "gui0119Tips" + std::to_string(teaser) + "Count"; }

}  // namespace

bool isActivityOffered(ActivityKind kind) {
    const bool review = GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT;
    switch (kind) {
        case ACTIVITY_SEVEN_GOALS:
            return !hasGameDayBegun(8) && !review;
        case ACTIVITY_FIRST_RECHARGE:
            return isCanGetFirstRecharge().untaken;
        case ACTIVITY_SEVEN_SIGN:
            return GetSevenSignInfo().shown && !review;
        case ACTIVITY_SUPER:
            return !hasGameDayBegun(9);
        case ACTIVITY_FESTIVAL:
            return GetGui7120IsShow_FestShop() && announcedWeek("FestShop").runs(gameTime());
        default:
            return true;
    }
}

bool isMainScreenRewardDue() {
    // The first welfare task only asks for a login.
    const auto isEarned = [](const WelfareTask& task) { return task.isClaimable() && task.TaskID != WelfareID(1); };
    // Players also reach some goals of their first days on the main screen: role levels (category 1, tab 1), heroes
    // (category 3) and floors of the tower (category 6).
    return isChargeRewardDue() || isSpendingRewardDue() || isDailyRechargeDue() || isDailyCostDue() ||
           isFestivalGoalDue(FEST_GOALS_RECHARGE) || isFestivalGoalDue(FEST_GOALS_COST) ||
           std::ranges::any_of(getWelfareTable(), isEarned) ||
           (areFirstDaysGoalsOffered() &&
            (isFinalGoalRewardDue() || goalsToClaim(1, 1) + goalsToClaim(3) + goalsToClaim(6) > 0));
}

ActivityButtons::ActivityButtons() : View("QVGui01.activities") {
    on("QVMenu01_30", gui76Init);
    on("QVMenu01_09", gui70Init);
    on("QVMenu01_10", gui72Init);
    on("QVMenu01_11", [] { areFirstDaysGoalsOpen() ? gui7202Init() : showTip("通关征战2-3开启"); });
    on("QVMenu01_12", [] { gui71Init(); });
    on("QVMenu01_16", [] { gui71Init(HUB_CARDS); });
    on("QVMenu01_31", [] { gui7120Init(); });
    on("QVMenu01_32", [] { gui7210Init(); });
    watch(GetBasicInfo());
    watch(GetCooldownMgr());
    watch(GetTaskMgr());
    repeatEvery(1, &View::refresh);
}

// The first visit on a game day resets the counts of how often each offer was shown.
void ActivityButtons::opened() {
    UserDefault& kept = LuaUserDefault;
    if (gameDayOf(gameTime()) != gameDayOf(kept.getIntegerForKey("lastOpenGui01Time"))) {
        for (const std::string& count :
             std::vector<std::string>{"openGui01Count", teaserCount(1), teaserCount(2), "checkFirstRechargeGiftCount"})
            kept.setIntegerForKey(count, 0);
        kept.setIntegerForKey("lastShowGui0119Tips", 2);
    }
    kept.setIntegerForKey("openGui01Count", kept.getIntegerForKey("openGui01Count") + 1);
    kept.setIntegerForKey("lastOpenGui01Time", gameTime());
    kept.flush();
    if (!gui28Data->oldNum) gui28Data->oldNum = GetAllCardsFightStrenthDirect();
}

void ActivityButtons::refresh() {
    constexpr double FIRST = 22, STEP = 39.4;
    int shown = 0;
    for (ActivityKind kind : ACTIVITY_ORDER) {
        auto button = child("activity" + std::to_string(kind));
        button->visible = isActivityOffered(kind);
        if (button->visible) button->position.x = FIRST + STEP * shown++;
    }
    child("point" + std::to_string(ACTIVITY_HUB))->visible = isStandingHubDue();
    child("point" + std::to_string(ACTIVITY_MONTH_CARDS))->visible = isMonthCardDue();
    child("point" + std::to_string(ACTIVITY_DAILY))->visible = isDailyHubDue();
    child("point" + std::to_string(ACTIVITY_FESTIVAL))->visible =
        std::ranges::any_of(std::array{FEST_GOALS_SIGN, FEST_GOALS_RECHARGE, FEST_GOALS_COST}, isFestivalGoalDue);
    child("point" + std::to_string(ACTIVITY_SEVEN_SIGN))->visible = GetIsShowRedPoint_SevenSign();
    child("point" + std::to_string(ACTIVITY_FIRST_RECHARGE))->visible = isCanGetFirstRecharge().claimable;
    child("point" + std::to_string(ACTIVITY_SUPER))->visible =
        areFirstDaysGoalsOffered() && (goalsToClaim() > 0 || isFinalGoalRewardDue());
}

void ActivityButtons::prompt() {
    refresh();
    gui28Data->newNum = GetAllCardsFightStrenthDirect();
    if (gui28Data->newNum > gui28Data->oldNum && !mGuiMgr.CheckGuiExist("gui28Table.gamelayer")) gui28Init();
    if (LuaUserDefault.getIntegerForKey("checkFirstRechargeGiftCount") < 1) {
        LuaUserDefault.setIntegerForKey("checkFirstRechargeGiftCount", 1);
        LuaUserDefault.flush();
        if (hasGameDayBegun(2) && isActivityOffered(ACTIVITY_FIRST_RECHARGE)) gui70Init();
        else if (hasGameDayBegun(2) && normalFrontier() > OpenMap_Task2) gui15Init();
    }
    if (!std::exchange(hasTeased, true)) RefreshGui0119();
}

// Shows one of the two speech bubbles that advertise heroes. They take turns, and each appears once a day.
void ActivityButtons::RefreshGui0119() {
    constexpr double SECONDS = 6;
    const int last = LuaUserDefault.getIntegerForKey("lastShowGui0119Tips", 2) == 1 ? 1 : 2;
    for (int teaser : {3 - last, last}) {
        const ActivityKind kind = teaser == 1 ? ACTIVITY_SEVEN_SIGN : ACTIVITY_SUPER;
        if (!isActivityOffered(kind) || LuaUserDefault.getIntegerForKey(teaserCount(teaser)) >= 1) continue;
        const Vec2 below = child("activity" + std::to_string(kind))->position + Vec2{40, -19};
        if ((teaser == 1 ? showGui0119Tips1 : showGui0119Tips2)(child("teasers"), below))
            return void(after(SECONDS, removeTeasers));
    }
}
