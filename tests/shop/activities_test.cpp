// Tests the activities and the town's chests. The tests begin on the Wednesday of a spending week.
#include "engine/director.h"
#include "home/town/activity_buttons.h"
#include "host/clock.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "server/answers/festival.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_rules.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/pick_one.h"
#include "shop/activities/rating_prompt.h"
#include "shop/older/buy_quantity.h"
#include "shop/pocket_money.h"
#include "tests/game_test.h"
#include "ui/view.h"

TEST(ActivityCalendar, CarnivalsBeginOnTheSecondAndFourthThursday) {
    const std::vector<std::pair<Calendar, bool>> cases{
        {{2026, 2, 11}, false},       {{2026, 2, 12}, true},     {{2026, 2, 16}, true},
        {{2026, 2, 17, 4, 59}, true}, {{2026, 2, 17, 5}, false}, {{2026, 2, 19}, false},
        {{2026, 3, 2}, true},         {{2026, 3, 3}, false},     {{2024, 1, 1}, true}};
    for (auto& [date, runs] : cases) EXPECT_EQ(isCarnival(timeOf(date)), runs) << date.month << "/" << date.day;
    EXPECT_EQ(festivalDayEvent(timeOf({2026, 9, 28, 5}), 3), 105070);
    EXPECT_EQ(festivalDayEvent(timeOf({2024, 2, 27, 5}), 4), 105071);
}

TEST(ActivityCalendar, EachActivityReturnsWithinFourWeeks) {
    std::map<std::string, int> daysWithout;
    for (int64_t noon = timeOf({2024, 1, 1}); noon < timeOf({2052, 1, 1}); noon += ONE_DAY_SEC)
        for (auto [activity, runs] : {std::pair("festival", festivalWeek(noon).runs(noon)),
                                      {"spending", spendingWeek(noon).runs(noon)},
                                      {"welfare", welfareDays(noon).runs(noon)},
                                      {"carnival", isCarnival(noon)}}) {
            int& days = daysWithout[activity];
            days = runs ? 0 : days + 1;
            ASSERT_LT(days, 28) << activity << " at " << noon;
        }
}

TEST_F(GameTest, TheWheelPaysThePrizeThatIsLit) {
    enterGame();
    open("gui71Init", HUB_WHEEL);
    tap("QVMenu71_03");
    pass(1);
    const int64_t slot = valueOfEvent(COOL_WHEEL_NOMAL_GET);
    const NodePtr prize = director().scene()->child("slot" + std::to_string(slot)),
                  light = prize->parent()->child("light");
    EXPECT_TRUE(prize->visible) << "the prize stays visible while the light runs";
    ASSERT_TRUE(until([&] { return !prize->visible; }, 10));
    EXPECT_EQ(light->position, prize->position);
    pass(8);
    EXPECT_TRUE(sees("2/3") && sees("后可以转动")) << screen();
    tap("QVMenu71_03");
    EXPECT_TRUE(sees("时间没到"));
}

TEST_F(GameTest, TheFirstDaysFinalPrizeWaitsForAllReachedGoals) {
    enterGame();
    give("mBasicInfo", "RoleLV", 6);
    for (int key = 1001; key <= 1024; ++key) give("mMapMgr", "honorPve", 3, key);
    hostClock.advance(7 * ONE_DAY_SEC);
    open("gui01_init");
    pass(3);
    auto claim = [this](int tab, int goals) {
        for (int goal = 1; goal <= goals; ++goal) GetSuperActivityReward(1, tab, goal), pass(1);
    };
    claim(1, 6), claim(2, 6);
    mGuiMgr.popToGui("SceneTable.homeScene");  // closes the offers of the day
    open("gui7202Init");
    const auto marked = [](const std::string& point) { return director().scene()->child(point)->visible; };
    EXPECT_TRUE(marked("point" + std::to_string(ACTIVITY_SUPER)) && marked("categoryPoint1") && marked("partPoint2"));
    EXPECT_FALSE(marked("categoryPoint2") || marked("partPoint1"));
    tap("终极大奖");
    tap("claimFinal");
    EXPECT_TRUE(sees("还有1个达成的目标未领，不计入大奖。")) << screen();
    tap("取消");
    claim(2, 7);
    until([this] { return !sees("恭喜获得"); });
    tap("claimFinal");
    until("恭喜获得");
    EXPECT_TRUE(isActivityOffered(ACTIVITY_SUPER)) << "goals can be claimed until the day ends";
    open("showHeroSources");
    EXPECT_FALSE(sees("开服嘉年华，送")) << screen();

    // Seven more goals are claimed later. They don't change which prize the window shows.
    for (int goal = 1; goal <= 7; ++goal)
        game.server->player(g_client.GetPlayerId())->event(goalEvent(1, 3, goal), COOLDOWN_INFI);
    give("mBasicInfo", "Money", 0);  // makes the server send the events above, too
    auto shows = [this](const char* coins) {
        open("gui7202Init");
        tap("终极大奖");
        return sees("20/100") && sees(coins);
    };
    EXPECT_TRUE(shows("1000")) << screen();
    give("mCooldownMgr", "Flag1", 1, COOL_SUPER_ACTIVITY_GIFT);  // a save of an older build
    EXPECT_TRUE(shows("2000")) << screen();
}

TEST_F(GameTest, TheTownMarksActivityRewardsThatWouldBeLost) {
    enterGame();
    open("gui01_init");
    const auto marked = [this](ActivityKind kind) {
        pass(1.2);
        return director().scene()->child("point" + std::to_string(kind))->visible;
    };
    EXPECT_TRUE(marked(ACTIVITY_DAILY)) << "today's sign-in";
    DailySign();
    EXPECT_FALSE(marked(ACTIVITY_DAILY));
    auto spend = [this](int64_t diamonds) {
        countSpending(*game.server->player(g_client.GetPlayerId()), diamonds);
        give("mBasicInfo", "RoleLV", 10);  // makes the server send the events, too
    };
    spend(100);
    EXPECT_TRUE(marked(ACTIVITY_DAILY)) << "today's spending";

    EXPECT_TRUE(marked(ACTIVITY_HUB)) << "the midday meal";
    GetDailyStamina(1);
    EXPECT_FALSE(marked(ACTIVITY_HUB));
    spend(400);
    EXPECT_TRUE(marked(ACTIVITY_HUB)) << "the spending activity";
}

TEST_F(GameTest, TheTownMarksWhatPayersCanClaimToday) {
    enterGame();
    give("mBasicInfo", "Recharge", VipLevelCostData[2]);
    give("mBasicInfo", "Card1Count", 30);
    open("gui01_init");
    const auto marked = [this](const char* point) {
        pass(1.2);
        return director().scene()->child(point)->visible;
    };
    Sign();
    EXPECT_TRUE(marked("signPoint")) << "VIPs get the reward twice";
    SignDouble();
    EXPECT_FALSE(marked("signPoint"));
    EXPECT_TRUE(marked("point6")) << "the month card";
    open("gui71Init");  // shows the tab on which something waits
    tap("领取");
    open("gui01_init");
    EXPECT_FALSE(marked("point6"));
}

TEST_F(GameTest, AHubBeginsWithWhatCanBeClaimed) {
    enterGame();
    open("gui71Init");
    const auto firstTab = [] { return director().scene()->child<TableView>("tabs")->shown(1); };
    const auto isMarked = [&] {
        EXPECT_EQ(firstTab()->child<Label>("name")->text, "领取体力") << "tabs stay in their places";
        return firstTab()->child("due")->visible;
    };
    EXPECT_TRUE(isMarked());
    tap("eat");
    until("已享用");
    EXPECT_FALSE(isMarked());
    hostClock.advance(6 * 3600);
    pass(2);
    EXPECT_TRUE(isMarked()) << "the evening's meal";
}

TEST_F(GameTest, AMonthCardIsBoughtAndClaimedOnItsTab) {
    enterGame();
    pass(3);  // waits until the messages at the start have gone
    give("mCooldownMgr", "Flag1", 6800, COOL_POCKET_MONEY);
    open("gui71Init", HUB_CARDS);
    tap("QVMenu71_05");
    tap("pay");
    until("剩余30天");
    EXPECT_EQ(basic().Gold, 680);
    tap("QVMenu71_10");
    until("今日已领取");
    EXPECT_EQ(basic().Gold, 780);
}

TEST_F(GameTest, WhatCostsTheMoneyOfADayOrMoreAsksFirst) {
    enterGame();
    pass(3);
    give("mBasicInfo", "Recharge", VipLevelCostData[3]);
    const auto purses = [this] { return basic().Gold + basic().Money; };
    for (auto [screen, argument, button] : {std::tuple("gui2003Init", 600, "QVMenu2003_03"),
                                            {"gui0603Init", 1001, "QVMenu06_31"},
                                            {"gui71Init", int(HUB_FUND), "购买基金"},
                                            {"gui34Init", 0, "QVMenu34_04"}}) {
        give("mBasicInfo", "Gold", 1000);
        give("mBasicInfo", "Money", 200000);
        open(screen, argument);
        const int64_t before = purses();
        tap(button);
        pass(1);
        EXPECT_EQ(purses(), before) << button;
        tap("确定");
        EXPECT_TRUE(until([&] { return purses() < before; }, 2)) << button;
    }
}

TEST_F(GameTest, NoonBringsStaminaOnce) {
    enterGame();
    const int64_t before = basic().Stamina;
    open("gui71Init", HUB_MEALS);
    tap("eat");
    until("已享用");
    EXPECT_EQ(basic().Stamina, before + 60);
    EXPECT_FALSE(director().scene()->child<Button>("eat")->enabled);
}

TEST_F(GameTest, AFreeSilverDrawLeavesFourAndAPoint) {
    enterGame();
    const int64_t money = basic().Money;
    open("gui34Init");
    EXPECT_TRUE(sees("今日可免费购买5次") && sees("通关征战第一章激活")) << screen();
    tap("QVMenu34_03");
    until("后可免费购买");
    EXPECT_EQ(basic().LuckyScore, 1);
    EXPECT_GE(basic().Money, money);
    give("mCooldownMgr", "Flag2", gameTime(), COOL_LUCKY_MONEY_TIMES);
    until("今日可免费购买4次");
}

TEST_F(GameTest, AGameThatStaysOpenShowsEveryActivityWithinFourWeeks) {
    enterGame();
    give("mBasicInfo", "RoleLV", 30);
    auto comeBack = [&] {
        game.reopen(3 * ONE_DAY_SEC);
        until("开始游戏");
        tap("开始游戏");
        until("挂机");
        pass(1);
    };
    for (const bool staysOpen : {false, true}) {
        std::map<std::string, int> days;
        for (int day = 3; day <= 28; day += 3) {
            if (staysOpen) hostClock.advance(3 * ONE_DAY_SEC), pass(2);
            else comeBack();
            days["festival"] += festivalBegins().has_value();
            days["shop"] += GetGui7120IsShow_FestShop();
            days["spending"] += GetGui71IsShow_Cost();
            days["double"] += GetGui7120IsShow_Double();
            days["welfare"] += !getWelfareTable().empty();
            days["carnival"] += isCarnival(gameTime());
            EXPECT_TRUE(GetGui7120IsShow_DailySign() && GetGui7120IsShow_DailyCost() &&
                        GetGui7120IsShow_DailyRecharge());
        }
        for (auto& [activity, count] : days)
            EXPECT_TRUE(count > 0 && count < 9) << activity << " " << count << (staysOpen ? ", open" : "");
    }
}

TEST_F(GameTest, AnOpenActivityPageClosesWhenItsWeekEnds) {
    struct Case {
        int monday;  // the day of the month, a Monday, on which the activity ends at 05:00
        const char* hub;
        int tab;
        const char* offer;
    };
    enterGame();
    give("mBasicInfo", "RoleLV", 30);
    for (const Case& one : {Case{20, "gui71Init", HUB_COST, "累积消费500钻"},
                            {27, "gui71Init", HUB_FESTIVAL, "第1天"},
                            {27, "gui7120Init", HUB_FESTIVAL_SHOP, "限购"},
                            {27, "gui7210Init", 1, "剩余"}}) {
        game.reopen(double(timeOf({2024, 5, one.monday, 4, 58}) - gameTime()));
        until("开始游戏");
        tap("开始游戏");
        until("挂机");
        open(one.hub, one.tab);
        until(one.offer);
        pass(120);
        EXPECT_TRUE(sees("活动已结束")) << screen();
        EXPECT_FALSE(sees(one.offer));
    }
}

TEST_F(GameTest, TheChosenQuantityCanAlwaysBePaid) {
    enterGame();
    give("mBasicInfo", "Gold", 3);
    const int64_t held = heldGoods(500001);
    open("gui2003Init", 5);
    tap("QVMenu2003_04");
    EXPECT_TRUE(sees("货币不足"));
    tap("QVMenu2003_05");
    tap("QVMenu2003_03");
    EXPECT_TRUE(until([&] { return heldGoods(500001) == held + 2; }));
    EXPECT_EQ(basic().Gold, 1);
}

TEST_F(GameTest, OneRewardHasToBePicked) {
    enterGame();
    int chosen = 0;
    gui7113Init(*readRewards("510018*10 510056*10"), [&](int place) { chosen = place; });
    pass(.5);
    tap("confirmPick");
    EXPECT_TRUE(sees("请选择碎片奖励"));
    tap("choice2");
    tap("confirmPick");
    EXPECT_EQ(chosen, 2);
}

TEST_F(GameTest, ARatingPaysOnlyAfterTwentySecondsInTheStore) {
    enterGame();
    gui75Init();
    EXPECT_FALSE(sees("去评论")) << "a desktop isn't asked";
    const int64_t before = basic().Gold;
    open("gui75Init");
    for (auto [seconds, paid] : {std::pair(5, 0), std::pair(21, 50)}) {
        tap("去评论");
        pass(seconds);
        for (auto& windowChanged : {director().onHide, director().onShow})
            if (windowChanged) windowChanged();
        tap("返回游戏");
        pass(1);
        EXPECT_EQ(basic().Gold, before + paid);
    }
    EXPECT_FALSE(IsCanShowEvaluateLayer());
}
