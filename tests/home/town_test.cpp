// Tests the town and its home dungeons.
#include "home/town/town.h"
#include "battle/rules/world.h"
#include "battle/view/card_node.h"
#include "battle/view/dungeon_stage.h"
#include "engine/director.h"
#include "engine/picture_check.h"
#include "heroes/card_mgr.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "home/town/buildings.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "modes/arena/arena_requests.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/older/climb_rules.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/older_task_ways.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "runtime/game_clock.h"
#include "server/answers/tasks.h"
#include "social/notices.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct TownTest : GameTest {
    // Enters the town with campaign stage 3-3 cleared.
    void enterTown() {
        enterGame();
        give("mMapMgr", "honorPve", 3, 1018);
        open("gui01_init");
    }
    void manFirstDungeon() {
        enterTown();
        open("quickMoveToDungeon", 1001);
        pass(1);
        tap("unlock");
        until("继续");
        tap("继续");
        GetDungeon().sendSetCard(1001, 1001, 1);
        pass(1);
    }
    const DungeonRecord& first() { return GetDungeon()[1001]; }
    Vec2 placeOf(const std::string& handler) {
        for (const NodePtr& node : driver.inReach())
            if (auto* button = dynamic_cast<Button*>(node.get()); button && button->handler == handler)
                return button->boundsInScene().centre();
        ADD_FAILURE() << handler << screen();
        return {};
    }
};

TEST_F(TownTest, TheDungeonsOpenWithTheCampaignAndADragOpensNothing) {
    enterGame();
    open("gui01_init");
    driver.drag({175, 150}, {175, 420});
    pass(2);
    EXPECT_FALSE(gui01_Table->chestFlag);
    EXPECT_TRUE(sees("通关征战3-1开启")) << "below its name";
    tap("地城");
    pass(2);
    EXPECT_FALSE(gui01_Table->chestFlag);
    give("mMapMgr", "honorPve", 1, 1016);
    pass(2);
    tap("地城");
    pass(2);
    EXPECT_TRUE(gui01_Table->chestFlag);
}

TEST_F(TownTest, TheThirdDungeonOpensByItselfOnceItsStageIsWon) {
    enterGame();
    give("mDungeonMgr", "DungeonStatus", DUNGEON_OPEN, 1002);
    give("mMapMgr", "honorPve", 3, 1030);
    const int64_t money = basic().Money;
    open("gui01_init");
    until("恭喜主公，获得以下奖励", 5);
    EXPECT_EQ(GetDungeon()[1003].DungeonStatus, DUNGEON_OPENING);
    EXPECT_EQ(basic().Money, money + 500) << "the dungeon opens for free, and pays its reward";
}

TEST_F(TownTest, TheThirdDungeonWaitsUntilTheSecondsRewardIsSeen) {
    enterGame();
    give("mDungeonMgr", "DungeonStatus", DUNGEON_OPEN, 1001);
    give("mMapMgr", "honorPve", 3, 1030);
    give("mBasicInfo", "Money", 1000000);
    open("gui01_init");
    GetDungeon().setDungeonStatus(1002);
    until("恭喜主公，获得以下奖励", 5);
    pass(3);
    EXPECT_EQ(GetDungeon()[1003].DungeonStatus, DUNGEON_LOCKED);
    tap("继续");
    EXPECT_TRUE(until([] { return GetDungeon()[1003].DungeonStatus == DUNGEON_OPENING; }, 5));
}

TEST_F(TownTest, RewardsThatEndWithTheDayAreMarked) {
    enterGame();
    ServerPlayer& player = *game.server->player(g_client.GetPlayerId());
    countTask(player, TaskID(1));  // a month card, which is claimed on its own page
    give("mMapMgr", "honorPve", 3, 1040);
    open("gui01_init");
    const auto marked = [this](const char* point) {
        pass(1.2);
        return director().scene()->child(point)->visible;
    };
    EXPECT_FALSE(marked("waits6") || marked("menuPoint"));
    player.today(COOL_PVP_SCORE).value() = 2;
    countTask(player, TaskID(5), 3);
    give("mBasicInfo", "Money", 1);  // makes the server send the other changes, too
    EXPECT_TRUE(marked("waits6")) << "the arena's score";
    EXPECT_TRUE(marked("menuPoint")) << "a daily task";
    GetPVPScoreReward(1);
    GetTaskMgr().getTaskReward(TaskID(5));
    EXPECT_FALSE(marked("waits6") || marked("menuPoint"));
}

TEST_F(TownTest, APlayerOfTheTownStaysOneAfterVisitingTheMainScreen) {
    enterGame();
    give("mBasicInfo", "RookieStepNew", MARK_NAMED);
    give("mBasicInfo", "RookieStep", STEP_CITY_RETURN);
    give("mBasicInfo", "Recharge", VipLevelCostData[4]);
    open("gui01_init");
    EXPECT_TRUE(sees("VIP4")) << screen();
    EXPECT_EQ(olderWayToTask(TaskID(8)).whyShut, "行军：需通关第90关后方可进入，主公加油！");
    open("gui74Init");
    EXPECT_TRUE(sees("推荐战力 240")) << "the strength for the player's next stage";
}

TEST_F(TownTest, AFullBagCanBeEmptiedInTheTown) {
    enterGame();
    give("mBasicInfo", "SevenMask", 3);  // the third day's gift has a piece of equipment
    give("mBasicInfo", "ItemPackageNum", 0);
    open("gui01_init");
    open("gui72Init");
    tap("领取");
    until("装备数量达到上限，无法继续获得装备，是否前往分解？");
    EXPECT_TRUE(sees("装备库已满")) << screen();
    tap("确定");
    until("已选 0 件");
}

TEST_F(TownTest, OnlyOneCaveIsHeardAtATime) {
    manFirstDungeon();
    auto heard = [](int cave) {
        const NodePtr figures = gui01_Table->gameLayer.lock()->child("cave" + std::to_string(cave))->child("figures");
        return std::dynamic_pointer_cast<DungeonStage>(figures->children().back())->inEarshot;
    };
    EXPECT_TRUE(heard(1001));
    EXPECT_FALSE(heard(1006));
    open("quickMoveToDungeon", 1006);
    pass(1);
    EXPECT_FALSE(heard(1001));
    EXPECT_TRUE(heard(1006));
}

// A lesson holds the enemies as soon as a kill has been paid, which may be in the middle of a hit.
TEST_F(TownTest, AnEnemyWhoIsHeldDuringAHitShowsItsEnd) {
    manFirstDungeon();
    GetDungeon().attack(1001, 1);
    pass(1);
    auto stage = director().scene()->add(make<DungeonStage>(1001));
    const auto recoils = [&] {
        return std::ranges::any_of(stage->children(), [](auto& child) {
            auto figure = std::dynamic_pointer_cast<CardNode>(child);
            return figure && figure->recoils();
        });
    };
    ASSERT_TRUE(until(recoils, 10));
    stage->holdsEnemies = true;
    pass(.5);
    EXPECT_FALSE(recoils());
}

TEST_F(TownTest, EachBuildingIsLockedAtFirstOrLeadsToItsScreen) {
    struct Case {
        const char *handler, *refusal, *window;
    };
    // clang-format off
    const Case CASES[] = {
        {"QVMapbg_01",     "通关征战精英关1-1开启",  "gui09Table.gamelayer"},
        {"QVMapbg_02",     "通关征战4-3开启",        "gui47Table.gamelayer"},
        {"QVMapbg_03",     nullptr,                  "gui34Table.gamelayer"},
        {"QVMapbg_04",     nullptr,                  "gui43Table.gamelayer"},
        {"QVMapbg_05",     "通关征战1-4开启",        "gui50Table.gamelayer"},
        {"QVMapbg_06",     "通关征战3-6开启",        "gui42Table.gamelayer"},
        {"QVMapbg_07",     nullptr,                  "gui48Table.gamelayer"},
        {"QVMapbg_08",     "通关征战3-15开启",       "gui4104Table.gamelayer"},
        {"QVMapbg_09",     "主公25级后开启",         "gui45Table.gamelayer"},
        {"QVMapbg_10",     "主公30级后开启",         "gui46Table.gamelayer"},
        {"QVMapbg_12",     "功能未开放，敬请期待！", "SceneTable.homeScene"},
        {"QVMenu01_22",    "主公22级后开启",         "gui49Table.gamelayer"},
        {"QVMenu01_01",    nullptr,                  "gui0202Table.gamelayer"},
        {"QVMenu01_02",    nullptr,                  "DianJinTip"},
        {"QVMenu01_03",    nullptr,                  "gui51Table.gamelayer"},
        {"QVMenu01_05_",   nullptr,                  "gui20Table.gamelayer"},
        {"QVMenu01_06___", "通关征战2-1开启",        "gui15Table.gamelayer"},
        {"QVMenu01_07",    "主公16级后开启",         "gui40Table.gamelayer"},
        {"QVMenu01_08",    nullptr,                  "gui07Table.gamelayer"},
        {"QVMenu01_09",    nullptr,                  "gui70Table.gamelayer"},
        {"QVMenu01_10",    nullptr,                  "gui72Table.gamelayer"},
        {"QVMenu01_11",    "通关征战2-3开启",        "gui7202Table.gamelayer"},
        {"QVMenu01_12",    nullptr,                  "gui71Table.gamelayer"},
        {"QVMenu01_13",    nullptr,                  "gui51Table.gamelayer"},
        {"QVMenu01_14",    nullptr,                  "gui51Table.gamelayer"},
        {"QVMenu01_16",    nullptr,                  "gui71Table.gamelayer"},
        {"QVMenu01_17",    nullptr,                  "gui35Table.gamelayer"},
        {"QVMenu01_21",    nullptr,                  "gui74Table.gamelayer"},
        {"QVMenu01_23",    nullptr,                  "gui36Table.gamelayer"},
        {"QVMenu01_30",    nullptr,                  "gui76Table.gamelayer"},
        {"QVMenu01_31",    nullptr,                  "gui7120Table.gamelayer"},
        {"QVMenu01_15",    nullptr,                  "gui21Table.gamelayer"},
    };
    // clang-format on
    auto press = [this](const char* handler) {
        mGuiMgr.popToGui("SceneTable.homeScene");  // closes the last screen, or an offer of the day
        if (!driver.tap(handler)) tap("toggle"), pass(.3), tap(handler);
        pass(.2);
    };
    enterGame();
    open("gui01_init");
    for (const Case& one : CASES) {
        if (!one.refusal) continue;
        pass(3);  // wait, since only one toast is shown at a time
        press(one.handler);
        EXPECT_TRUE(sees(one.refusal)) << one.handler;
    }
    give("mMapMgr", "honorPve", 3, 1033);
    give("mMapMgr", "honorPve", 3, 2001);
    give("mBasicInfo", "RoleLV", 30);
    for (int offers = 0; offers < 6; ++offers) mGuiMgr.popToGui("SceneTable.homeScene"), pass(1);
    for (const Case& one : CASES) {
        press(one.handler);
        EXPECT_EQ(mGuiMgr.windows.back().name, one.window) << one.handler;
    }
}

TEST_F(TownTest, FinishedFeaturesOfferNothingMore) {
    enterTown();
    constexpr int64_t HERO = 1001, DRAGON_SOUL = 1002;
    for (auto [key, value] : {std::pair("Money", 9000000), {"RoleLV", 100}, {"StarCount", 180}, {"TowerHistory", 99}})
        give("mBasicInfo", key, value);
    for (auto [key, value] : {std::pair("Quality", 26), {"Soul", 45}, {"Level", 100}})
        give("mCardMgr", key, value, HERO);
    give("mCardMgr", "DataID", 50600000 + GetCardMgr().getUnit(HERO)->DataID % 100000, HERO);
    give("mCardMgr", "Skill1Lv", topSkillLevel(1), HERO);
    for (int64_t goods : {500071, 500072, 500073, 500074}) give("mPackageMgr", "Count", 9999, goods);
    give("mCardMgr", "Level", 100, DRAGON_SOUL);
    give("mMapMgr", "honorPve", 3, 2001);
    const int64_t weapon = GetCardMgr().getUnit(HERO)->ItemID[0];
    for (auto [key, value] : {std::pair("Quality", 25), {"Level", 130}}) give("mItemMgr", key, value, weapon);
    for (auto [event, value] : {std::pair(int64_t(COOL_MISSION_STAR), 12), {COOL_ENDLESSTOWER_CLIMB, 100}}) {
        give("mCooldownMgr", "EndTime", gameTime() + ONE_DAY_SEC, event);
        give("mCooldownMgr", "Flag1", value, event);
    }
    pass(1);
    EXPECT_FALSE(sees("180/195")) << "there are no more stars";

    struct Case {
        const char *screen, *end, *offer;
    };
    for (const Case& one : {Case{"gui30Init", "武将已满品", "可升品"},
                            {"gui32Init", "已满星", "万能勋章"},
                            {"openHeroSoul", "武魂已满级", "成功率"},
                            {"gui50Init", "已满级", "材料不足"},
                            {"gui09Init", "已达到最高品", "升品后"},
                            {"gui46Init", "已达到最上层", "每次消耗"}}) {
        open(one.screen);
        EXPECT_TRUE(sees(one.end)) << one.screen << screen();
        EXPECT_FALSE(sees(one.offer)) << one.screen << screen();
        EXPECT_EQ(pictureFlaws(), std::vector<std::string>{}) << one.screen;
        driver.back();
    }
    open("gui33Init");
    EXPECT_FALSE(findView<DevelopmentView>()->child("panel")->child("raise")->visible);
}

// Players tap the same places each day, so a button that costs diamonds must stand elsewhere.
TEST_F(TownTest, NoTapTakesDiamondsWhereAFightBegins) {
    manFirstDungeon();
    for (auto [key, value] : {std::pair("RoleLV", 30), {"TowerHistory", 9}, {"Money", 9999}, {"Gold", 99}})
        give("mBasicInfo", key, value);

    open("gui04_1Init", 1001);
    const Vec2 attack = placeOf("QVMenu04_041");
    driver.touch(attack);
    pass(2);
    open("gui04_1Init", 1001);
    driver.touch(attack);
    pass(1);
    EXPECT_EQ(basic().Gold, 99);
    tap("立即击杀");
    pass(1);
    EXPECT_EQ(basic().Gold, 89);
    driver.touch(attack);
    pass(1);
    EXPECT_EQ(first().EnemyKilled, 1) << "the reward is collected where the attack began";

    open("gui46Init");
    const Vec2 challenge = placeOf("QVMenu46_03");
    tap("扫荡");
    tap("确定");
    until("扫荡中");
    driver.touch(challenge);
    pass(1);
    EXPECT_EQ(basic().Gold, 89);
    tap("立即完成");
    pass(1);
    EXPECT_LT(basic().Gold, 89) << screen();
}

TEST_F(TownTest, NoTapTakesDiamondsWhereTheDaysFreeDrawStood) {
    enterTown();
    give("mBasicInfo", "Gold", 999);
    open("gui34Init");
    const Vec2 freeDraw = placeOf("QVMenu34_05");
    driver.touch(freeDraw);
    until("凌晨5点免费次数重置");
    pass(2);
    mGuiMgr.popToGui("gui34Table.gamelayer");  // closes the list of rewards
    pass(1);
    driver.touch(freeDraw);
    pass(1);
    EXPECT_EQ(basic().Gold, 999);
    tap("QVMenu34_05");
    pass(1);
    EXPECT_EQ(basic().Gold, 999 - 288);
}

TEST_F(TownTest, TapsShortenAKillAndPayItsGoldOnce) {
    manFirstDungeon();
    give("mBasicInfo", "RookieStep", 0);
    give("mBasicInfo", "RookieStepNew", 9991200);  // the player follows the town's lessons, which changes the rewards
    const int64_t reward = GetDungeon().goldFor(1001, 1);
    ASSERT_TRUE(reward == 2000 || reward == 2100);
    tap("攻击");
    pass(.5);
    const int64_t before = basic().Money, end = first().EnemyEndTime;
    tap("target");
    tap("tapGold");
    pass(.5);
    EXPECT_EQ(first().EnemyEndTime, end - 4) << "a first tap takes 1.5 s off, three times that for a new player";
    EXPECT_GT(basic().Money, before);
    tap("target");
    until("领取", 300);
    tap("领取");
    pass(1);
    EXPECT_EQ(first().EnemyKilled, 1);
    EXPECT_EQ(basic().Money, before + reward);
}

TEST_F(TownTest, TheProfileNamesTheDamageThatHeroesDoInTheirDungeon) {
    manFirstDungeon();
    give("mCardMgr", "ChartValue1", 7, 1001);  // wind, the element of the first dungeon
    give("mCardMgr", "ChartValue2", 60, 1001);
    open("gui35Init");
    EXPECT_TRUE(sees("每秒伤害7")) << screen();
}

TEST_F(TownTest, AKillGoesOnWhileTheGameIsClosed) {
    manFirstDungeon();
    tap("攻击");
    pass(.5);
    game.reopen(3600);
    until("开始游戏");
    startsInTown = true;
    tap("开始游戏");
    until("点将台");
    startsInTown = false;
    tap("地城");
    pass(2);
    EXPECT_TRUE(sees("领取")) << screen();
}

TEST_F(TownTest, AHeroWhomTheServerRefusesLeavesTheDungeonAgain) {
    enterTown();
    GetDungeon().sendSetCard(1002, 1001, 1);
    EXPECT_EQ(GetDungeon()[1002].CardID[0], 1001);
    pass(1);
    EXPECT_EQ(GetDungeon()[1002].CardID[0], 0);
}

TEST_F(TownTest, AHeroCanMoveOnlyAfterTheKillIsCollected) {
    auto refusals = [&](const char* toReplace, const char* toWithdraw) {
        open("gui04_1Init", 1001);
        tap("slot1");
        for (auto [button, refusal] : {std::pair("替换", toReplace), {"撤下", toWithdraw}}) {
            tap(button);
            EXPECT_TRUE(sees(refusal)) << screen();
            pass(1.5);  // further toasts are dropped until then
        }
        driver.back(), driver.back();
    };
    manFirstDungeon();
    give("mDungeonMgr", "DungeonStatus", DUNGEON_OPEN, 1002);
    tap("攻击");
    pass(1);
    refusals("地城战斗中,无法替换！", "武将战斗中,无法下阵！");
    open("openHeroDispatch", 1002);
    tap("dispatch");
    EXPECT_TRUE(sees("武将在战斗中，无法派遣。"));
    driver.back();
    pass(15);
    refusals("需要领取宝箱后才能替换！", "需要领取宝箱后才能下阵！");
    open("openHeroDispatch", 1002);
    tap("dispatch");
    tap("确定");
    pass(3);
    EXPECT_EQ(first().EnemyKilled, 1);
    EXPECT_EQ(first().CardID[0], 0);
    EXPECT_EQ(GetDungeon()[1002].CardID[0], 1001);

    open("openHeroDispatch", 1001);
    tap("dispatch");
    tap("确定");
    pass(1);
    EXPECT_EQ(first().CardID[0], 1001);
    EXPECT_EQ(GetDungeon()[1002].CardID[0], 0);
}

TEST_F(TownTest, AnUpgradeCollectsTheWaitingKillFirst) {
    manFirstDungeon();
    give("mDungeonMgr", "EnemyKilled", 100, 1001);
    give("mBasicInfo", "Money", 100000);
    tap("攻击");
    until("领取");
    tap("升级");
    tap("确定");
    pass(3);
    tap("确定");
    until("正在升级", 3);
    EXPECT_EQ(first().DungeonID, 20001);
    EXPECT_EQ(basic().Money, 99510);
}

TEST_F(TownTest, AFingerLeadsToTheFirstKillOfTheThirdDungeon) {
    enterTown();
    give("mDungeonMgr", "DungeonStatus", DUNGEON_OPEN, 1003);
    open("openHeroDispatch", 1003);
    tap("dispatch");
    pass(1);
    EXPECT_TRUE(GetDungeon().CheckShowAttackHelpTip(1003));
    GetDungeon().attack(1003, 1);
    pass(1);
    EXPECT_EQ(gui01_Table->dungeonSetCardFlag, 0);
}

TEST_F(TownTest, TheHintAboutTheBeginnersTimeShowsOnce) {
    manFirstDungeon();
    pass(50);
    EXPECT_FALSE(sees("新手时间内"));
    until("新手时间内", 15);
    pass(22);
    EXPECT_FALSE(sees("新手时间内"));
}

TEST_F(TownTest, TheOpeningIsOnlyForAPlayerBeforeAllLessons) {
    enterGame();
    give("mBasicInfo", "RookieStep", 0);
    open("gui01_init");
    until("主公，城下裂开了六层地穴", 60);
}

TEST_F(TownTest, AfterTheBossFightThePlayerStandsAtItsCave) {
    manFirstDungeon();
    give("mPackageMgr", "Count", 19, 520023);
    tap("QVMenu0206_01");
    EXPECT_TRUE(sees("魔镜碎片不足!"));
    give("mPackageMgr", "Count", 20, 520023);
    tap("QVMenu0206_01");
    EXPECT_TRUE(sees("仍要召唤吗？")) << "the player is too weak for this boss, who stays until he is beaten";
    tap("确定");
    until("挑战魔将");
    tap("挑战魔将");
    tap("fight");
    pass(.5);
    GetDungeon().DugeonReadyGo(1001);
    ASSERT_TRUE(until([] { return gWorldData && !gWorldData->currentCards[CardGroupEnemy].empty(); }));
    pass(3);
    for (Card* enemy : std::vector(gWorldData->currentCards[CardGroupEnemy])) enemy->die();
    ASSERT_TRUE(until([&] { return first().BossID == 0; })) << screen();
    EXPECT_EQ(first().MirrorStar, 2);
    pass(5);
    driver.back();
    until("回到城中", 5);
    EXPECT_TRUE(sees("Lv.1:疾风谷"));
}

TEST_F(TownTest, OnlyNoticesOfTheServerRunOverTheTownsWindows) {
    enterTown();
    queueNotice({{"城门今夜不关", WHITE}});
    until("城门今夜不关", 60);
    open("gui0104Init");
    EXPECT_FALSE(sees("城门今夜不关"));
    notifiedByServer(*parseNotice(R"(return {msg = {{"即将停服维护", 1}}})"));
    until("即将停服维护", 60);
    tap("军团");
    tap("发送");
    EXPECT_TRUE(sees("请先加入军团"));
}

TEST_F(TownTest, ABuildingsRedPointShowsThatSomethingCanBeDone) {
    enterTown();
    auto waits = [&](int building) {
        pass(1);
        return gui01_Table->gameLayer->child("waits" + std::to_string(building))->visible;
    };
    EXPECT_TRUE(waits(Building_DJT)) << "the day's free draws";
    EXPECT_FALSE(waits(Building_SLT)) << "the building is still locked";
    give("mMapMgr", "honorPve", 3, 1031);
    give("mBasicInfo", "RoleLV", 40);
    EXPECT_TRUE(waits(Building_SLT));
    EXPECT_FALSE(waits(Building_LHQH));
    give("mBasicInfo", "Money", 100000);
    give("mPackageMgr", "Count", 1000, Repository.Expend[1]->GoodsID[0]);
    EXPECT_TRUE(waits(Building_LHQH));
    give("mCardMgr", "Level", 40, GetEnsignFriendUUID());
    EXPECT_FALSE(waits(Building_LHQH)) << "the dragon soul has reached the player's level";

    auto campaign = gui01_Table->gameLayer->child("campaignPoint");
    EXPECT_TRUE(campaign->visible);
    give("mMapMgr", "honorPve", 3, 1000 + std::ssize(missionsOf(1)));
    pass(1);
    EXPECT_FALSE(campaign->visible) << "every stage is won";
}

TEST_F(TownTest, AChestOfTheCampaignIsMarkedOnItsTabUntilItIsClaimed) {
    constexpr int64_t ELITE = 2, CHAPTER = 1, CHEST = 1;
    enterGame();
    give("mMapMgr", "honorPve", 3, 1030);
    give("mMapMgr", "honorPve", 3, 2001);
    open("gui21Init");
    const auto marked = [](const char* point) { return director().scene()->child(point)->visible; };
    EXPECT_TRUE(marked("eliteDue"));
    EXPECT_FALSE(marked("normalDue"));
    GetMapMgr().GetStarReward(ELITE, CHAPTER, CHEST);
    pass(1);
    EXPECT_FALSE(marked("eliteDue"));
}

TEST_F(TownTest, BadgesNameTheBuildingsWhoseRewardsAreDoubled) {
    enterTown();
    give("mMapMgr", "honorPve", 3, 1031);
    give("mBasicInfo", "RoleLV", 40);
    for (bool doubled : {false, true}) {
        pass(1);
        for (int building : {Building_SLT, Building_YZ, Building_WJZT})
            EXPECT_EQ(gui01_Table->gameLayer->child("double" + std::to_string(building))->visible, doubled) << building;
        give("mBasicInfo", "Recharge", 1000000);
    }
}

TEST_F(TownTest, TheSmallChatBoxScrollsBackAndATapOpensTheChat) {
    enterTown();
    for (const char* words : {"一马当先", "两全其美", "三顾茅庐", "四海升平"}) {
        pass(6);
        ASSERT_EQ(other(SYS_MESSAGESMGR, "sendMsgToWorld", Value::array({{{"msgContent", words}}})), 0);
    }
    EXPECT_TRUE(sees("四海升平"));
    EXPECT_FALSE(sees("一马当先"));
    driver.drag({140, 74}, {140, 44});
    EXPECT_TRUE(sees("两全其美") || sees("一马当先")) << screen();
    EXPECT_FALSE(sees("四海升平") || sees("发送"));
    pass(2);
    driver.touch({140, 63});
    until("发送", 2);
}

TEST(DungeonRules, ASpeedUpMakesAKillThreeTimesAsFast) {
    const DungeonRecord kill{.EnemyEndTime = 1000, .SpeedUpStartTime = 100, .SpeedUpEndTime = 200};
    for (auto [cut, end] : {std::pair{0, 800}, {600, 200}, {750, 150}, {950, 50}}) EXPECT_EQ(endOfKill(kill, cut), end);
}

TEST(DungeonRules, AHeroWhoJoinsShortensTheRestOfAKill) {
    CardRecord hero;
    hero.ChartValue.fill(25);
    DungeonRecord kill{.CardID = {1, 2}, .EnemyIndex = 1, .EnemyEndTime = 200};
    changeHeroes(
        kill, 3, 4, 0, [&](int64_t) { return &hero; }, 100);
    EXPECT_EQ(kill.EnemyEndTime, 167);

    // After 50 seconds of a speed-up, 150 seconds of the kill are over.
    for (auto [end, newEnd] : {std::pair{300, 250}, {140, 140}}) {
        kill = {.CardID = {1, 2}, .EnemyIndex = 1, .EnemyEndTime = end, .SpeedUpEndTime = 500};
        changeHeroes(
            kill, 3, 4, 0, [&](int64_t) { return &hero; }, 50);
        EXPECT_EQ(kill.EnemyEndTime, newEnd);
    }
}

}  // namespace
