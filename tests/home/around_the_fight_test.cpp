// Tests the parts of the main screen around the fight: locked buttons and tabs, the line of news, the speed-up of the
// fight, and the requests for the gold mine's output.
#include "battle/rules/world.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "heroes/card_mgr.h"
#include "home/hangup_mgr.h"
#include "home/mine/mine_requests.h"
#include "modes/challenges/challenge_hub.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_state.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "social/moving_chat.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct AroundTheFight : GameTest {
    AroundTheFight() { enterGame(); }
    Node& main() { return *SMGui01_Table->gameLayer; }
    void comeBack(MissionType from = MissionType_None) {
        bool ready = false;
        gotoMainScene(from, [&] { ready = true; });
        EXPECT_TRUE(until([&] { return ready && main().onScreen(); }));
    }
    Value onServer(int64_t event, const char* key) {
        return game.server->value(game.server->lastPlayer(), "mCooldownMgr", key, event);
    }
};

TEST_F(AroundTheFight, LockedButtonsSayWhyAndChangeNothing) {
    struct Case {
        const char* entry;
        int64_t step, stage;
        const char* reason;
    };
    const Case cases[] = {
        {"SMGui0107_02", 1002, 100004, "需通关第五关后方可进入，主公加油！"},
        {"SMGui0107_02", 1003, 100006, "请先完成成长之路任务并领奖：开启金矿"},
        {"SMGui0107_03", 1005, 100006, "需完成武将升级后方可进入，主公加油！"},
        {"SMGui0107_04", 1047, 100100, "需通关第100关后方可进入，主公加油！"},
        {"SMGui0107_04", 1035, 100131, "请先完成成长之路任务并领奖：开启金矿"},
        {"SMGui0107_04", 1036, 100101, "需接取开启装备任务方可进入，主公加油！"},
        {"SMGui0107_05", 1024, 100101, "完成武将勋章强化任务后开启"},
        {"SMGui0107_05", 1025, 100101, "需接取竞技场PK任务后开启"},
        {"SMGui3001_01", 1047, 100090, "需通关第90关后方可进入，主公加油！"},
        {"SMGui3001_01", 1033, 100131, "请先完成成长之路任务并领奖：开启金矿"},
        {"SMGui3001_01", 1034, 100091, "需接取开启金矿任务后方可进入，主公加油！"},
        {"SMGui10_06", 1047, 100100, "需通关第100关后方可开启，主公加油！"},
        {"SMGui01_06", 1002, 100005, "需通关第5关才能开启速度×1.5福利!"},
    };
    give("mTaskMgr", "Count", 0, GuideTaskID(12));  // the guide's task that the player hasn't done yet
    tap("SMGui01_01");                              // opens the side menu, which has one of the locked buttons
    for (const Case& c : cases) {
        give("mBasicInfo", "RookieStep", c.step);
        give("mBasicInfo", "HistoryMaxMap", c.stage);
        callHandler(c.entry, *mGuiMgr.windows.back().node);
        pass(.3);
        EXPECT_TRUE(sees(c.reason)) << c.reason << screen();
        EXPECT_TRUE(openedTab(TAB_HANGUP) && main().child<Button>("mainTab3")->selected) << c.reason;
        pass(2);
    }
}

TEST_F(AroundTheFight, TabsOpenAtTheirFirstStepAndStage) {
    struct Case {
        int tab;
        int64_t step, stage;
    };
    const Case cases[] = {{TAB_HEROES, 1004, 100006},
                          {TAB_HANGUP, 1006, 100006},
                          {TAB_ITEMS, 1037, 100101},
                          {TAB_CHALLENGES, 1026, 100006},
                          {TAB_MINE, 1035, 100091}};
    for (const Case& c : cases) {
        give("mBasicInfo", "RookieStep", c.step);
        give("mBasicInfo", "HistoryMaxMap", c.stage);
        openMainTab(c.tab);
        pass(.3);
        EXPECT_TRUE(openedTab(c.tab) || sees("功能暂未开放")) << c.tab << screen();
        pass(3);
    }
}

TEST_F(AroundTheFight, TheGuideGoesOnOnceTheOfflineRewardIsTaken) {
    give("mBasicInfo", "RookieStep", 1021);
    give("mTaskMgr", "Count", 0, GuideTaskID(7));
    give("mBasicInfo", "HistoryMaxMap", 100090);
    give("mBasicInfo", "MaxMap", 100060);
    comeBack();
    EXPECT_EQ(guideTable->currStep, 0) << "this step waits for a tap";
    EXPECT_FALSE(main().child("ensign")->visible);

    give("mBasicInfo", "HistoryMaxMap", 100091);
    *getOfflineRewardCallback = {{"rewardCoin", "5"}};
    comeBack();
    EXPECT_EQ(guideTable->currStep, 0);
    pass(1);
    tap("收下");
    EXPECT_EQ(guideTable->currStep, 1021) << "but no longer than to stage 90";

    give("mBasicInfo", "RookieStep", 1001);
    comeBack();
    EXPECT_FALSE(sees("收下"));
    EXPECT_TRUE(until([] { return gWorldData->isPause; }, 3));
}

TEST_F(AroundTheFight, TheHubOpensAtTheFightThatThePlayerLeaves) {
    // Opens the challenge hub with news of the world boss, and returns what the hub then knows about the boss. Soon
    // afterwards the hub asks the server.
    auto toldBoss = [&](const Value& news) {
        const auto known = [] { return std::pair(SMGui05Data->serverDump, SMGui05Data->worldBossEnemyIndex); };
        const auto before = known();
        SMGui15Table->otherData = Value::array({1, news});
        gotoMainScene(MissionType_WorldBoss);
        for (int frame = 0; frame < 60 && known() == before; ++frame) pass(1 / 60.);
        const auto told = known();
        pass(1);
        return told;
    };
    EXPECT_EQ(toldBoss({{"index", 4}, {"bossData", {{"hp", 9}}}}), std::pair(false, int64_t(4)));
    EXPECT_TRUE(sees("试炼次数")) << screen();
    EXPECT_TRUE(toldBoss(-1).first);

    give("mBasicInfo", "RookieStep", 1026);
    comeBack(MissionType_PVP);
    EXPECT_TRUE(openedTab(TAB_CHALLENGES) && sees("排名") && !sees("更换对手")) << "the guide leads on from the hub";
}

TEST_F(AroundTheFight, TheHeroesTabIsBuiltOnlyOnce) {
    tap("武将");
    const Ref<Node> first = openedTab(TAB_HEROES);
    tap("休息(0)");
    tap("挂机");
    tap("武将");
    EXPECT_EQ(openedTab(TAB_HEROES), first.lock());
    EXPECT_TRUE(sees("等级＋1")) << "the tab opens at the marching heroes";
    comeBack();
    EXPECT_FALSE(first);
}

TEST_F(AroundTheFight, NoticesRollBeforeChat) {
    MovingChatTable->chat = {{ChatMsgModeWorld, "关羽", "[#ff0000]来战"}};
    MovingChatTable->notices = {{{"今夜", WHITE}, {"攻城", WHITE}}};
    until("攻城", 13);
    EXPECT_FALSE(sees("关羽"));
    until("[关羽][#ff0000]来战", 31);
    EXPECT_TRUE(MovingChatTable->chat.empty());
}

TEST_F(AroundTheFight, TheMinesOutputIsRequestedWhenItIsDue) {
    EXPECT_NE(getAutoMineTime(), 0);
    for (int64_t event : {COOL_MINE_GET, COOL_MINE_WORKER, COOL_MINE_STORAGE}) {
        give("mCooldownMgr", "EndTime", gameTime() + 9999, event);
        give("mCooldownMgr", "Flag1", 1, event);
        give("mCooldownMgr", "OccurTime", gameTime() - 880, event);
    }
    EXPECT_NEAR(getAutoMineTime(), 5, 1) << "one overseer takes 15 s off the 900";
    pass(7);
    EXPECT_EQ(onServer(COOL_MINE_STORAGE, "Flag2"), Repository.Mine[1001]->Value);
}

TEST_F(AroundTheFight, TheDragonSoulCanBeCalledWhenItGlows) {
    auto panel = main().child<Layout>("ensign");
    EXPECT_TRUE(until([&] { return panel->playing() == "Timeline32"; }, 90));
    gWorldData->isPause = true;
    tap("callEnsign");
    EXPECT_EQ(panel->playing(), "Timeline32");
    gWorldData->isPause = false;
    EXPECT_TRUE(until([&] { return tap("callEnsign"), panel->playing() != "Timeline32"; }, 1));
    pass(1);
    EXPECT_GT(panel->child<Progress>("barEnsign")->part, 0);
}

TEST_F(AroundTheFight, TheSpeedUpLastsAsLongAsItsRecordSays) {
    tap("×1.5");
    tap("确定");
    pass(.5);
    EXPECT_TRUE(sees("获取1.5倍速度成功！持续时间：20分钟"));
    EXPECT_EQ(gWorldData->rate, 1.5);
    EXPECT_TRUE(sees("19m"));
    comeBack();
    pass(.1);
    EXPECT_EQ(gWorldData->rate, 1.5) << "a new screen goes on with the speed-up";
    pass(1200);
    EXPECT_EQ(gWorldData->rate, 1);
    EXPECT_TRUE(sees("×1.5"));
    EXPECT_TRUE(onServer(COOL_TWO_SPEEDUP, "ID").is_null());
}

}  // namespace
