// Tests the town's task screen: its tabs, claims and chest, where each 前往 leads, and the preview of features.
#include "heroes/older/hero_page.h"
#include "home/town/town_screen.h"
#include "host/clock.h"
#include "quests/older/older_task_ways.h"
#include "quests/task_ids.h"
#include "quests/task_lists.h"
#include "quests/task_mgr.h"
#include "quests/task_ways.h"
#include "runtime/game_clock.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct OlderTasks : GameTest {
    void reach(int64_t frontier) { give("mMapMgr", "honorPve", 3, frontier - 1); }
    void enterTown(int64_t frontier) {
        enterGame();
        reach(frontier);
        toTown();
    }
    void toTown() {
        open("gui01_init");
        pass(1.5);
        mGuiMgr.popToGui("SceneTable.homeScene");  // closes the offers of the day
    }
    static bool isOpen(const std::string& window) { return mGuiMgr.CheckGuiExist(window); }
};

TEST_F(OlderTasks, DailyTasksOpenLaterThanAchievements) {
    enterTown(1024);
    open("gui15Init", 1);
    EXPECT_FALSE(driver.tap("QVMenu15_02"));
    EXPECT_TRUE(sees("成就点"));
    reach(1025);
    open("gui15Init");
    EXPECT_TRUE(sees("活跃度"));
}

TEST_F(OlderTasks, AnOpenChestClosesWhenTheDayTurns) {
    enterTown(1025);
    for (int task : {6, 8, 9}) give("mTaskMgr", "Count", 1, TaskID(task));
    open("gui15Init");
    tap("QVMenu15_04");
    EXPECT_TRUE(isOpen("gui21Table.taskTip") && driver.reaches("QVMenu2131_01"));
    hostClock.advance(17 * 3600);
    pass(2);
    EXPECT_TRUE(sees("活跃度") && !isOpen("gui21Table.taskTip")) << screen();
}

TEST_F(OlderTasks, ClaimsPayAndFillTheChest) {
    enterTown(1025);
    for (int task : {6, 8, 9}) give("mTaskMgr", "Have", 1, TaskID(task));
    give("mTaskMgr", "Have", 1, TaskID(1));
    open("gui15Init");
    tap("QVMenu15_04");
    driver.tap("QVMenu2131_01");
    pass(.5);
    EXPECT_EQ(basic().Money, 0) << "the chest has no points yet";
    driver.back();
    for (int claims = 0; claims < 3; ++claims) {
        tap("QVMenu15_Click_menu1");
        until("恭喜获得");
        until([this] { return !sees("恭喜获得"); });
    }
    EXPECT_EQ(basic().Money, 100);
    EXPECT_TRUE(sees("30/30"));
    EXPECT_FALSE(driver.tap("QVMenu15_Click_menu1")) << "a month card is claimed in the shop that sells it";
    tap("QVMenu15_04");
    tap("QVMenu2131_01");
    until("恭喜获得");
    EXPECT_EQ(basic().Money, 300);

    until([this] { return !sees("恭喜获得"); });
    give("mBasicInfo", "RoleLV", 5);
    give("mTaskMgr", "Have", 5, AchieveID(1));
    tap("QVMenu15_03");
    tap("一键领取");
    until("恭喜获得");
    EXPECT_EQ(GetTaskMgr().getUnit(AchieveID(1))->Count, 2) << "levels 2 and 5";

    until([this] { return !sees("恭喜获得"); });
    give("mTaskMgr", "Have", 100, AchieveChestTaskID);
    tap("一键领取");
    until("恭喜获得");
    EXPECT_EQ(GetTaskMgr().getUnit(AchieveChestTaskID)->Count, 1) << "the chest waited alone";
}

TEST_F(OlderTasks, ADaysThreeChestsOpenOneAfterAnother) {
    enterTown(1025);
    give("mBasicInfo", "RoleLV", 3);
    for (int task : {4, 5, 6, 7, 8, 9, 10, 11, 12, 14, 17, 18}) give("mTaskMgr", "Count", 1, TaskID(task));
    open("gui15Init");
    for (const char* points : {"30/30", "60/60", "120/120"}) {
        EXPECT_TRUE(sees(points)) << screen();
        tap("QVMenu15_04");
        tap("QVMenu2131_01");
        until("恭喜获得");
        until([this] { return !sees("恭喜获得"); });
    }
    EXPECT_EQ(basic().Money, 1400);
    EXPECT_FALSE(getTaskTable().anyReward()) << "nothing is left for the red point";
}

TEST_F(OlderTasks, PlayersOfTheTownAreShownOnlyTheChestsThatTheirTasksFill) {
    enterTown(1031);
    give("mBasicInfo", "RoleLV", 16);
    give("mBasicInfo", "RookieStep", 0);
    int64_t points = 0;
    for (const DailyTask& task : getTaskTable().tasks)
        if (countsInTown(task.TaskID)) {
            points += Repository.Task[task.TaskID]->Point;
            give("mTaskMgr", "Count", 1, task.TaskID);
        }
    for (int chest : {DailyChestTaskID, DailyChestTaskID1}) give("mTaskMgr", "Time", gameTime(), chest);
    EXPECT_GE(points, 60);
    EXPECT_LT(points, 120);
    const std::string thirdChest = std::to_string(points) + "/120";
    open("gui15Init");
    EXPECT_FALSE(sees(thirdChest));
    give("mBasicInfo", "RookieStep", 1047);
    open("gui15Init");
    EXPECT_TRUE(sees(thirdChest)) << "the main screen has more tasks" << screen();
}

TEST_F(OlderTasks, TheWayToLevelsLeadsToAHeroWhoCanRise) {
    enterTown(1034);
    auto onMainScreen = [] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); };
    auto go = [&](int64_t task) {
        toTown();
        olderWayToTask(task).go();
        pass(1);
    };
    give("mBasicInfo", "ReviveCount", 1);
    give("mBasicInfo", "RoleLV", 30);
    give("mCardMgr", "DataID", 50300005, 1003);
    for (int64_t selected : {1001, 1003}) {
        gui30Data->cardUUID = selected;
        go(TaskID(14));
        EXPECT_EQ(gui30Data->cardUUID, selected);
    }
    give("mCardMgr", "Level", 60, 1001);  // raised by medals
    gui30Data->cardUUID = 1001;
    go(TaskID(14));
    EXPECT_TRUE(isOpen("gui30Table.gamelayer") && gui30Data->cardUUID == 1003);
    go(AchieveID(5));
    EXPECT_TRUE(until(onMainScreen)) << "the achievement counts the best hero";
    give("mCardMgr", "Level", 30, 1003);
    go(TaskID(14));
    EXPECT_TRUE(until(onMainScreen));
    give("mBasicInfo", "RookieStep", 0);
    EXPECT_EQ(olderWayToTask(TaskID(14)).whyShut, "武将等级不能高于主公等级");
}

TEST_F(OlderTasks, AWayClosesTheTaskWindowInTheTownToo) {
    enterTown(1025);
    open("gui15Init");
    tap("前往");
    pass(.5);
    EXPECT_FALSE(isOpen("gui15Table.gamelayer"));
    EXPECT_TRUE(isOpen("gui71Table.gamelayer"));

    toTown();
    give("mBasicInfo", "RoleLV", 2);
    give("mBasicInfo", "HistoryMaxMap", 100200);
    for (int task = 1; task <= 20; ++task)
        if (GetTaskMgr().getUnit(TaskID(task)) && task != 19) give("mTaskMgr", "Count", 1, TaskID(task));
    open("gui15Init");
    tap("前往");
    EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); }));
}

TEST_F(OlderTasks, EachTaskLeadsToItsScreenInTheTownOrOnTheMainScreen) {
    struct Case {
        int id;
        const char *refusal, *window;
    };
    // clang-format off
    const Case CASES[] = {
        {100001, "",                  "gui71Table.gamelayer"},
        {100002, "",                  "gui71Table.gamelayer"},
        {100003, "通关征战4-3开启",   "gui47Table.gamelayer"},
        {100004, "通关征战3-6开启",   "gui42Table.gamelayer"},
        {100005, "通关征战3-15开启",  "gui4104Table.gamelayer"},
        {100006, "",                  "gui36Table.gamelayer"},
        {100010, "主公16级后开启",    "gui40Table.gamelayer"},
        {100012, "",                  "gui43Table.gamelayer"},
        {100013, "",                  "DianJinTip"},
        {100014, "",                  "gui30Table.gamelayer"},
        {200301, "",                  "gui34Table.gamelayer"},
        {200401, "通关征战3-6开启",   "gui42Table.gamelayer"},
        {200501, "",                  "gui30Table.gamelayer"},
        {201001, "通关征战3-9开启",   "gui15Table.gamelayer"},
        {201101, "",                  "gui51Table.gamelayer"},
        {201301, "",                  "gui50Table.gamelayer"},
        {201401, "",                  "gui30Table.gamelayer"},
    };
    // clang-format on
    enterTown(1014);
    give("mBasicInfo", "RookieStep", 0);  // the player follows the town's lessons
    give("mBasicInfo", "RoleLV", 2);
    for (const Case& one : CASES) EXPECT_EQ(olderWayToTask(one.id).whyShut, one.refusal) << one.id;
    EXPECT_FALSE(olderWayToTask(100007).go || countsInTown(100007)) << "no pupil is sent away";
    give("mBasicInfo", "RookieStep", 1047);
    EXPECT_EQ(olderWayToTask(100004).whyShut, "") << "the other arena counts, too";
    EXPECT_EQ(olderWayToTask(201001).whyShut, "") << "so do the daily tasks of the main screen";
    reach(1034);
    give("mMapMgr", "honorPve", 3, 2001);
    give("mBasicInfo", "RoleLV", 30);
    toTown();
    pass(3);  // wait while the strength that the forge's pieces add is shown
    for (const Case& one : CASES) {
        toTown();
        olderWayToTask(one.id).go();
        pass(1);
        EXPECT_EQ(mGuiMgr.windows.back().name, one.window) << one.id;
    }
    for (int id : {100007, 100008, 100018, 100020, 100021, 200101, 200601, 201501}) {
        toTown();
        olderWayToTask(id).go();
        EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << id;
    }
    EXPECT_FALSE(olderWayToTask(300000).go);
}

TEST_F(OlderTasks, AWayFromTheTownEndsAtTheSameWindowAsOnTheMainScreen) {
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 101000);
    give("mBasicInfo", "MaxMap", 100200);
    give("mBasicInfo", "ReviveCount", 1);
    give("mBasicInfo", "RoleLV", 30);
    auto windowsAfter = [this](const std::function<void()>& go) {
        go();
        until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); });
        pass(1);
        std::vector<std::string> names;
        for (auto& window : mGuiMgr.windows) names.push_back(window.name);
        return names;
    };
    int ways = 0;
    for (auto& [id, task] : GetTaskMgr().units) {
        const Way way = wayToTask(id);
        if (!way.go || !way.whyShut.empty()) continue;
        windowsAfter([] { gotoMainScene(); });
        const auto windows = windowsAfter(way.go);
        open("gui01_init");
        EXPECT_EQ(windowsAfter([&] { marchOff(way.go); }), windows) << id;
        ++ways;
    }
    EXPECT_GE(ways, 30);
}

TEST_F(OlderTasks, ThePreviewShowsWhatIsOpenAndWhatOpensNext) {
    enterGame();
    for (auto [level, opened] : {std::pair(15, 0), {16, 1}, {27, 2}, {30, 3}}) {
        give("mBasicInfo", "RoleLV", level);
        open("gui37Init");
        const auto texts = driver.texts();
        EXPECT_EQ(std::ranges::count(texts, "已开启"), opened) << level;
        EXPECT_EQ(std::ranges::count(texts, "即将开启"), opened < 3) << level;
    }
}

}  // namespace
