// Tests the sign-in, daily tasks, achievements, and the lists behind them.
#include "host/clock.h"
#include "items/equipment/item_group_mgr.h"
#include "items/package_mgr.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "quests/sign_month.h"
#include "quests/task_ids.h"
#include "quests/task_lists.h"
#include "quests/task_ways.h"
#include "quests/welfare.h"
#include "shop/pocket_money.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {
class QuestsTest : public GameTest {
protected:
    QuestsTest() { enterGame(); }
    void claim(const std::string& button) {
        tap(button);
        until("恭喜获得");
        pass(7);
    }
    void passHours(int hours) {
        hostClock.advance(hours * 3600);
        pass(30);
    }
};
}  // namespace

TEST(SignMonth, BeginsAtFiveOnItsFirstDay) {
    BasicRecord player;
    player.SignMask1 = 0b11111, player.SignMask2 = 0b00110;
    struct Case {
        Calendar signedAt, now;
        int64_t days, today, signedDays, price;
    };
    for (auto& c : {Case{{2024, 2, 29, 23}, {2024, 3, 1, 4, 59}, 29, 29, 5, 50},
                    {{2024, 2, 28, 23}, {2024, 3, 1, 4, 59}, 29, 29, 5, 0},
                    {{2024, 3, 1, 3}, {2024, 3, 1, 5}, 31, 1, 0, 0},
                    {{2023, 12, 20}, {2024, 1, 20}, 31, 20, 0, 0}}) {
        player.SignTime = timeOf(c.signedAt);
        const SignMonth month = signMonthOf(player, timeOf(c.now));
        EXPECT_EQ(std::tuple(month.days, month.today, month.signedDays(), month.price()),
                  std::tuple(c.days, c.today, c.signedDays, c.price));
    }
}

TEST_F(QuestsTest, SigningInIsFreeAndMissedDaysCostMoreEachTime) {
    give("mBasicInfo", "Gold", 10);
    tap("SMGui01_04");
    claim("day1");
    EXPECT_EQ(basic().Gold, 10);
    EXPECT_FALSE(GetIsShowRedPoint_Sign());
    tap("sign");
    EXPECT_TRUE(sees("是否花费10钻石进行补签？"));
    claim("确定");
    EXPECT_EQ(basic().Gold, 20) << "the second day gives 20";
    give("mBasicInfo", "Gold", 19);
    tap("sign");
    EXPECT_TRUE(sees("是否花费20钻石进行补签？"));
    tap("确定");
    EXPECT_TRUE(sees("钻石不足"));

    passHours(17);
    claim("sign");
    EXPECT_EQ(std::pair(basic().SignMask1, basic().SignMask2), std::pair(int64_t(0b111), int64_t(0b010)));
}

TEST_F(QuestsTest, TheSevenDaySignInDisappearsAfterItsLastDay) {
    give("mBasicInfo", "SevenMask", 0b111111);
    open("DailyCheckLayer_init");
    tap("七日登录");
    EXPECT_TRUE(GetIsShowRedPoint_SevenSign());
    const int64_t gold = basic().Gold;
    tap("SMGui2303_01");
    passHours(24);
    EXPECT_EQ(basic().Gold, gold + 500);
    open("DailyCheckLayer_init");
    EXPECT_FALSE(sees("七日登录"));
    EXPECT_TRUE(sees("5月签到"));
    EXPECT_FALSE(GetIsShowRedPoint_SevenSign());
}

TEST_F(QuestsTest, ClaimedTasksFillTheChestsUntilTheDayTurns) {
    EXPECT_FALSE(GetIsShowRedPoint_Task());
    for (int task : {6, 12, 14}) give("mTaskMgr", "Have", 5, TaskID(task));
    EXPECT_TRUE(GetIsShowRedPoint_Task());
    tap("SMGui01_03");
    EXPECT_TRUE(sees("(1/1)") && !sees("(5/1)"));
    for (int n = 0; n < 3; ++n) claim("SMGui1201_02");
    EXPECT_TRUE(sees("30/120"));
    const int64_t gold = basic().Gold, shards = heldGoods(520005);
    tap("SMGui12_04");
    claim("SMGui1202_02");
    EXPECT_EQ(basic().Gold, gold + 10);
    EXPECT_EQ(heldGoods(520005), shards + 2);
    EXPECT_TRUE(getTaskTable().chests[0].taken);
    EXPECT_FALSE(getTaskTable().anyReward());

    passHours(17);
    EXPECT_FALSE(sees("30/120"));
    EXPECT_TRUE(sees("每日点卯"));
    EXPECT_FALSE(getTaskTable().chests[0].taken);
}

TEST_F(QuestsTest, AnOpenChestShutsWhenTheDayTurns) {
    for (int task : {6, 12, 14}) give("mTaskMgr", "Count", 1, TaskID(task));
    open("QuestLayer_init");
    tap("SMGui12_04");
    passHours(17);
    tap("SMGui1202_02");
    EXPECT_FALSE(sees("错误代码"));
}

TEST_F(QuestsTest, AMonthCardPaysOnTheQuestScreenEachDay) {
    give("mCooldownMgr", "Flag1", 6800, COOL_POCKET_MONEY);
    open("QuestLayer_init");
    tap("SMGui1201_01");
    pass(.5);
    tap("钻石月卡");
    pass(.5);
    tap("pay");
    pass(2);
    tap("QVMenu70_01");
    tap("QVMenu51_01");
    for (int day = 1; day <= 2; ++day) {
        const int64_t gold = basic().Gold;
        claim("SMGui1201_02");
        EXPECT_EQ(basic().Gold, gold + 100);
        passHours(24);
    }
}

TEST_F(QuestsTest, AchievementsAreListedByTheirConditionAndGoOnPastTheirLastRow) {
    auto listed = [](int chain) {
        const auto chains = getAchieveTable().chains;
        const auto found = std::ranges::find(chains, AchieveID(chain), &Achievement::TaskID);
        return found == chains.end() ? std::string() : found->strContent;
    };
    give("mTaskMgr", "Have", 4, AchieveID(17));
    EXPECT_EQ(listed(17), "");
    give("mTaskMgr", "Have", 5, AchieveID(17));
    EXPECT_EQ(getAchieveTable().chains.front().strContent, "装备洗练5次");
    open("QuestLayer_init");
    tap("SMGui12_03");
    claim("SMGui1201_02");
    EXPECT_EQ(listed(17), "装备洗练55次");
    EXPECT_TRUE(sees("10/100"));

    give("mTaskMgr", "Count", 11, AchieveID(0));
    auto last = Repository.Achieve[200010];
    EXPECT_EQ(listed(0), "回城" + std::to_string(last->DisplayNumber + 2 * last->Interval) + "次");
}

TEST_F(QuestsTest, TasksLeadToTheirPlacesAsFarAsTheGatesAllow) {
    tap("SMGui01_03");
    driver.drag({160, 80}, {160, 300});
    pass(1);
    EXPECT_TRUE(sees("需通关第90关后方可进入")) << "in the place of 前往" << screen();
    tap("SMGui12_01");
    give("mBasicInfo", "HistoryMaxMap", 100500);
    const std::pair<int64_t, MainTab> ways[]{{TaskID(9), TAB_MINE},
                                             {TaskID(12), TAB_HEROES},
                                             {TaskID(21), TAB_ITEMS},
                                             {AchieveID(11), TAB_SHOP},
                                             {AchieveID(14), TAB_HEROES}};
    for (auto [task, tab] : ways) {
        EXPECT_EQ(wayToTask(task).whyShut, "") << task;
        wayToTask(task).go();
        pass(.5);
        EXPECT_TRUE(openedTab(tab)) << task;
    }
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("CardInfoLayer"));
    wayToTask(TaskID(6)).go();
    pass(.3);
    EXPECT_TRUE(sees("5月签到"));

    constexpr int64_t ENOUGH = 740000;  // experience for a slot's last level
    for (int column = 1; column <= EQUIP_COLUMNS; ++column)
        for (int slot = 1; slot <= EQUIP_SLOTS; ++slot)
            give("mItemGroupMgr", "Exp" + std::to_string(slot), ENOUGH, COLUMN_KEY + column);
    EXPECT_EQ(wayToTask(TaskID(21)).whyShut, "通关第600关后可继续强化");
    give("mBasicInfo", "HistoryMaxMap", STAGE_KEY + LAST_STAGE);
    EXPECT_EQ(wayToTask(TaskID(21)).whyShut, "装备栏已满级");
    EXPECT_EQ(wayToTask(TaskID(18)).whyShut, "");
    give("mCooldownMgr", "Flag1", TOWER_TOP_FLOOR, COOL_ENDLESSTOWER_FLOOR);
    EXPECT_EQ(wayToTask(TaskID(18)).whyShut, "已登顶，下赛季再来");
}

TEST_F(QuestsTest, TheWayToTheWorldBossWaitsForTheServersAnswer) {
    give("mBasicInfo", "HistoryMaxMap", 100500);
    wayToTask(TaskID(11)).go();
    pass(2);
    EXPECT_TRUE(sees("伤害奖励")) << screen();
}

TEST_F(QuestsTest, WelfareProgressAndClaimsOfMondayHoldOnTuesday) {
    give("mBasicInfo", "RoleLV", 25);
    EXPECT_TRUE(getWelfareTable().empty());
    passHours(5 * 24);
    for (int task : {3, 4}) {
        give("mTaskMgr", "Time", gameTime(), WelfareID(task));
        give("mTaskMgr", "Have", 20, WelfareID(task));
    }
    give("mTaskMgr", "Count", 1, WelfareID(4));
    EXPECT_TRUE(GetIsShowRedPoint_Welfare());
    EXPECT_EQ(getWelfareTable().back().TaskID, WelfareID(4));

    passHours(24);
    std::map<int64_t, std::pair<int64_t, int64_t>> progress;
    for (auto& task : getWelfareTable()) progress[task.TaskID] = {task.per1, task.per2};
    EXPECT_EQ(progress[WelfareID(2)].second, 25);
    EXPECT_EQ(progress[WelfareID(3)].first, 20);
    EXPECT_TRUE(getWelfareTable().back().isHaveGet) << "a task pays once a week";
    passHours(24);
    EXPECT_TRUE(getWelfareTable().empty());
}
