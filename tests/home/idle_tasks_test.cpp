// Tests the main screen's idle tasks, which earn gold by themselves: opening them, raising their levels, collecting the
// gold, and the panel that offers many levels at once.
#include "battle/rules/world.h"
#include "engine/picture_check.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/hangup_mgr.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "tests/game_test.h"

namespace {

constexpr int64_t FIRST_TASK = 100001;

struct IdleTasks : GameTest {
    IdleTasks() {
        enterGame();
        gWorldData->isPause = true;  // kills in the main screen's fight would bring idle gold, too
    }
    const HangupRecord& task(int64_t id = FIRST_TASK) { return *GetHangupdMgr().getUnit(id); }
    // The player's idle gold in the server's record.
    coin onServer() { return coin::create(text(game.server->value(game.server->lastPlayer(), "mCoinInfo", "coin"))); }
};

TEST_F(IdleTasks, ATaskIsOpenedHarvestedAndAutomated) {
    tap("开启");
    EXPECT_EQ(task().level, 1);
    EXPECT_EQ(onServer(), coin());
    pass(3.5);
    EXPECT_EQ(task().finish, 1);
    coin before = onServer();
    EXPECT_EQ(GetCoinInfo().coin, before) << "a cycle that waits for the harvest isn't in the purse yet";
    tap("收取");
    pass(.2);
    EXPECT_GT(onServer().compareCoin(before), 0);

    give("mCoinInfo", "coin", "100");
    tap("30");  // buys the automatic collection of an idle task's gold
    pass(.2);
    EXPECT_EQ(task().autoHangup, 1);
    coin then = GetCoinInfo().coin;
    pass(60);
    then.addCoin(coin::create(20));
    EXPECT_EQ(GetCoinInfo().coin, then) << "twenty cycles of three seconds";
    tap("levelUp");
    pass(.2);
    EXPECT_EQ(GetCoinInfo().coin, onServer());
}

TEST_F(IdleTasks, ThreeTapsOrAHeldButtonOfferManyLevels) {
    give("mHangupMgr", "level", 1, FIRST_TASK);
    give("mCoinInfo", "coin", "1a");
    EXPECT_FALSE(sees("等级+10"));
    for (int i = 0; i < 3; ++i) tap("levelUp");
    EXPECT_EQ(task().level, 4);
    EXPECT_TRUE(sees("等级+10"));
    tap("等级+10");
    EXPECT_EQ(task().level, 14);
    pass(5.5);
    EXPECT_FALSE(sees("等级+10"));
    EXPECT_TRUE(driver.hold("levelUp", 2.5)) << driver.trouble;
    EXPECT_TRUE(sees("等级+10"));
    EXPECT_EQ(task().level, 14) << "the finger that opened the panel buys nothing when it leaves";
}

TEST_F(IdleTasks, EachTaskKeepsItsPanelOpenForItsOwnTime) {
    give("mHangupMgr", "level", 1, FIRST_TASK);
    give("mHangupMgr", "level", 1, FIRST_TASK + 1);
    give("mCoinInfo", "coin", "100a");
    for (int row : {1, 1, 1, 2}) tap("levelUp", row);
    tap("等级+10");
    EXPECT_EQ(task().level, 14) << "a tap on another row leaves the panel open";
    for (int i = 0; i < 3; ++i) tap("levelUp");
    tap("等级+10");
    pass(5.5);
    EXPECT_FALSE(sees("等级+10"));
    tap("levelUp");
    EXPECT_TRUE(sees("等级+10")) << "after a purchase in the panel the taps stay counted";
}

TEST_F(IdleTasks, TheOfferOfManyLevelsDoesntDisappearUnderAFinger) {
    give("mHangupMgr", "level", 1, FIRST_TASK);
    give("mCoinInfo", "coin", "100a");
    for (const auto& [button, levels] : {std::pair("levelUp", 1), {"levelUp10", 10}, {"harvest", 0}}) {
        SCOPED_TRACE(button);
        for (int taps = 0; taps < 3; ++taps) tap("levelUp");
        const int64_t level = task().level;
        const coin purse = GetCoinInfo().coin;
        const auto row = openedTab(TAB_HANGUP)->child<TableView>("tasks")->shown(1);
        const Vec2 place = row->child(button)->boundsInScene().centre();
        pass(4.8);
        driver.touch(place, .4);
        pass(.2);
        EXPECT_EQ(task().level, level + levels);
        if (levels == 0) EXPECT_GT(GetCoinInfo().coin.compareCoin(purse), 0);
        pass(5.5);
        EXPECT_FALSE(sees("等级+10"));
    }
}

TEST_F(IdleTasks, TheOfferedLevelsAreLeftToBuyAndCanBePaid) {
    struct Case {
        int64_t left;
        const char *purse, *few, *many;
    };
    for (auto [left, purse, few, many] : {Case{5, "1z", "等级+5", ""},
                                          {99, "1z", "等级+10", ""},
                                          {12000, "1z", "等级+10", "等级+10000"},
                                          {12000, "6c", "等级+10", "等级+1000"},
                                          {12000, "5b", "等级+10", "等级+100"}}) {
        give("mHangupMgr", "level", HangupMaxLevel - left, FIRST_TASK);
        give("mCoinInfo", "coin", purse);
        driver.hold("levelUp", 2.2);
        auto panel = openedTab(TAB_HANGUP)->child<TableView>("tasks")->shown(1);
        EXPECT_EQ(panel->child<Button>("levelUp10")->text(), few);
        EXPECT_EQ(panel->child("levelUpMore")->visible ? panel->child<Button>("levelUpMore")->text() : "", many);
    }
    give("mHangupMgr", "level", HangupMaxLevel, FIRST_TASK);
    EXPECT_TRUE(sees("已满级"));
}

TEST_F(IdleTasks, ALevelBringsWhatItsButtonSays) {
    auto numberIn = [](std::string text) {
        text.erase(0, text.find('+') + 1);
        return coin::create(text, 3);
    };
    auto row = openedTab(TAB_HANGUP)->child<TableView>("tasks")->shown(1);
    auto income = [&] { return numberIn(row->child<Label>("pay")->text); };
    give("mCoinInfo", "coin", "1a");
    for (int64_t returns : {0, 10, 20}) {  // a bonus of 0, 50 and 100 %
        give("mBasicInfo", "ReviveCount", returns);
        give("mHangupMgr", "level", 1, FIRST_TASK);
        for (int level = 1; level < 4; ++level) {
            coin promised = income();
            promised.addCoin(numberIn(row->child<Button>("levelUp")->text()));
            tap("levelUp");
            pass(.2);
            EXPECT_EQ(income(), promised) << "with " << returns << " returns, from level " << level;
        }
    }
}

TEST_F(IdleTasks, TheNumbersOfLateDaysFitTheirButtonsAndLabels) {
    give("mCoinInfo", "coin", "888z,888y");
    give("mBasicInfo", "ReviveCount", 300);
    for (int64_t id : Repository.HangUp.ids()) give("mHangupMgr", "level", HangupMaxLevel - 200, id);
    for (int64_t id : Repository.HangUp.ids()) {
        pass(.2);
        EXPECT_EQ(pictureFlaws(), std::vector<std::string>{}) << id;
        give("mHangupMgr", "autoHangup", 1, id);
    }
    tap("detail");
    pass(.5);
    EXPECT_TRUE(sees("加成"));
    EXPECT_EQ(pictureFlaws(), std::vector<std::string>{});
}

TEST_F(IdleTasks, ALaterTaskNeedsIdleGoldForTheClosedOnesBeforeIt) {
    give("mCoinInfo", "coin", "1a,109");
    tap("开启", 3);
    EXPECT_EQ(task(FIRST_TASK + 2).level, 0);
    give("mCoinInfo", "coin", "1a,110");
    tap("开启", 3);
    EXPECT_EQ(task(FIRST_TASK + 2).level, 1);
    EXPECT_EQ(onServer(), coin::create(110)) << "only its own price is taken";
    tap("buyWithDiamonds");
    EXPECT_TRUE(sees("请先开始此任务")) << "the button sells automatic harvest for the first task without one";
}

TEST_F(IdleTasks, AutomaticHarvestPaysTheFinishedTaskAndLosesNoOther) {
    for (int64_t id : {FIRST_TASK, FIRST_TASK + 1}) {
        give("mHangupMgr", "worktime", gameTime(), id);
        give("mHangupMgr", "level", 1, id);
    }
    give("mHangupMgr", "autoHangup", 1, FIRST_TASK);
    tap("buyWithDiamonds");
    EXPECT_TRUE(sees("钻石不足"));
    give("mBasicInfo", "Gold", 30);
    pass(30);
    coin expected = GetCoinInfo().coin;
    expected.addCoin(coin::create(6));
    tap("buyWithDiamonds");
    EXPECT_EQ(basic().Gold, 30) << "the button stands close above 升级, so a tap doesn't pay yet";
    tap("确定");
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(task(FIRST_TASK + 1).finish, 0);
    EXPECT_EQ(GetCoinInfo().coin, expected);
}

TEST_F(IdleTasks, TheListOpensAtTheNextTaskAndShowsDetails) {
    EXPECT_TRUE(getHangupMenuPoint().harvest);
    give("mBasicInfo", "ReviveCount", 2);
    for (int64_t id : Repository.HangUp.ids()) give("mHangupMgr", "autoHangup", 1, id);
    give("mHangupMgr", "worktime", gameTime(), FIRST_TASK + 8);
    give("mHangupMgr", "level", 3, FIRST_TASK + 8);
    tap("武将");
    tap("挂机");
    EXPECT_TRUE(sees("成长任务已全部开启自动收获"));
    EXPECT_TRUE(sees(Repository.HangUp[FIRST_TASK + 9]->Name));
    EXPECT_FALSE(sees(Repository.HangUp[FIRST_TASK + 10]->Name));
    EXPECT_FALSE(getHangupMenuPoint().harvest);
    tap(Repository.HangUp[FIRST_TASK + 8]->Name);
    EXPECT_TRUE(sees("(加成10%)"));
    tap("SMGui0110_01");
    EXPECT_FALSE(sees("消耗时间:"));
}

TEST_F(IdleTasks, NoNumberOfLevelsWrapsAroundTheLimit) {
    give("mHangupMgr", "level", 1, FIRST_TASK);
    GetHangupdMgr().hangupLevelup(FIRST_TASK, INT64_MAX, {});
    pass(.2);
    EXPECT_EQ(task().level, 1);
}

TEST(Hangup, SeveralLevelsCostTheSumOfTheirPrices) {
    HangUpRow task;
    task.OpenConsume = "10", task.BasicsConsume = "7", task.Reward = "100";
    EXPECT_EQ(hangupPrice(task, 0), coin::create(10));
    EXPECT_EQ(hangupPrice(task, 1), coin::create(7));
    EXPECT_EQ(hangupPrice(task, 3, 7), coin::create(294));
    EXPECT_EQ(hangupPay(task, 3, 2), coin::create(330));
    EXPECT_EQ(hangupPay(task, 1, 25), coin::create(200));
}

}  // namespace
