// Tests the challenge hub and the screens to which it leads.
#include "profile/event_flags.h"
#include "server/ladder.h"
#include "server/server.h"
#include "tests/game_test.h"

#include "battle/sides.h"
#include "battle/view/battle_host.h"
#include "engine/director.h"
#include "engine/widgets.h"
#include "host/clock.h"
#include "items/package_mgr.h"
#include "modes/arena/arena_lists.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/arena_screen.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/hub_screen.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/tower_army.h"
#include "modes/challenges/tower_screen.h"
#include "modes/challenges/world_boss.h"
#include "modes/challenges/world_boss_screen.h"
#include "modes/challenges/world_boss_standing.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "quests/guide/guide_state.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/text.h"

namespace {

class Challenges : public GameTest {
protected:
    Challenges() { enterGame(); }

    void openHub(HubTab tab) {
        give("mBasicInfo", "HistoryMaxMap", 100301);
        open("InstanceLayer_init", tab);
    }
    // Sets the clock to an hour of the Wednesday on which tests begin, or of a day after it.
    void setClock(int64_t hour, int64_t minute = 0, int64_t daysLater = 0) {
        hostClock.set(double(timeOf({2024, 5, 15 + daysLater, hour, minute})));
        GetBasicInfo().JustCheckNet();  // at the first request, the server pays for the time that the clock has skipped
        pass(2);
        if (sees("离线收益")) tap("收下");
    }
    // True if a toast with these words appears. Waits until it has gone, so that the next one can show.
    bool toasts(const std::string& words) {
        const bool seen = until([&] { return sees(words); }, 1);
        pass(2);
        return seen;
    }
    void addHero(int64_t uuid, int64_t dataId, int64_t advanced = 0) {
        give("mCardMgr", "DataID", dataId, uuid);
        give("mCardMgr", "Advanced", advanced, uuid);
    }
};

}  // namespace

TEST_F(Challenges, EndingACooldownIsOnlyOfferedIfATryIsLeft) {
    open("gui42Init");
    until("换一批");
    give("mBasicInfo", "pvpNextTime", gameTime() + 300);
    give("mCooldownMgr", "EndTime", gameTime() + 3600, COOL_PVP_COUNT);
    give("mCooldownMgr", "Flag1", 5, COOL_PVP_COUNT);
    tap("QVMenu42_20", 4);
    EXPECT_TRUE(sees("次数已用完，是否重置次数")) << screen();
    tap("取消");
    give("mCooldownMgr", "Flag1", 4, COOL_PVP_COUNT);
    tap("QVMenu42_20", 4);
    EXPECT_TRUE(sees("清除可立即进入战斗")) << screen();
}

TEST_F(Challenges, AReportIsOnlyReplayedIfTheFightStillEndsAsItSays) {
    ServerPlayer& own = *game.server->player(game.server->lastPlayer());
    const Value rival{{"UUID", 1}, {"DataID", 50200020}, {"isWork", 0}};
    Value record{{"selfInfo", {{"1", own.id}}},
                 {"rankInfo", {{"1", 80000001}}},
                 {"groupFriend", challengersHeroes()},
                 {"groupEnemy", Value::array({rival})},
                 {"data", 1715745600}};
    const bool won = challengerWins(record);
    record["finish"] = !won;
    noteLadderFight(own, record);
    open("gui42Init");
    until("换一批");
    tap("战报");
    until("回放");
    tap("回放");
    EXPECT_TRUE(toasts("这场战斗已无法回放")) << screen();
    record["finish"] = won;
    noteLadderFight(own, record);
    tap("QVMenu44_01");
    tap("战报");
    until("回放");
    tap("回放");
    EXPECT_TRUE(until([&] { return gWorldData && gWorldData->combatType == CombatTypeView; }, 20));
}

TEST_F(Challenges, ChangedOpponentsDifferFromThoseBefore) {
    give("mBasicInfo", "rank", 15);  // below this rank, the nearest opponents are mostly the same
    give("mBasicInfo", "Gold", 10000);
    for (int change = 0; change < 12; ++change) {
        const ArenaRanks before = GetLocalRecommendRank();
        ResetPVPRecommend();
        pass(.2);
        EXPECT_NE(GetLocalRecommendRank(), before);
    }
}

TEST_F(Challenges, ChangingOpponentsAsksOnceItIsDear) {
    constexpr int64_t ASKS = 4;  // the number of changes on this day after which the next one costs 16 diamonds
    open("gui42Init");
    until("换一批");
    give("mBasicInfo", "Gold", 1000);
    give("mCooldownMgr", "EndTime", gameTime() + 3600, COOL_PVP_RESET);
    give("mCooldownMgr", "Flag1", ASKS - 1, COOL_PVP_RESET);
    tap("换一批");
    pass(6);
    EXPECT_EQ(valueOfEvent(COOL_PVP_RESET), ASKS) << screen();
    for (const char* answer : {"取消", "确定"}) {  // a cancelled change delays nothing
        tap("换一批");
        pass(1);
        EXPECT_EQ(valueOfEvent(COOL_PVP_RESET), ASKS);
        tap(answer);
    }
    pass(1);
    EXPECT_EQ(valueOfEvent(COOL_PVP_RESET), ASKS + 1) << screen();
}

TEST_F(Challenges, APlayerWhoHasFallenToAnOpponentsRankGetsNewOpponents) {
    give("mBasicInfo", "rank", 15);
    ResetPVPRecommend();
    pass(.2);
    const int64_t rank = GetLocalRecommendRank()[3];
    give("mBasicInfo", "rank", rank);
    open("gui42Init");
    until("换一批");
    EXPECT_EQ(std::ranges::count(GetLocalRecommendRank(), rank), 0);
}

TEST_F(Challenges, APlayerWhoHasFallenOvernightCanChallengeEveryOpponentShown) {
    give("mMapMgr", "honorPve", 3, 1030);  // opens the town's arena
    give("mBasicInfo", "rank", 120);
    ResetPVPRecommend();
    pass(.2);
    give("mBasicInfo", "rank", 170);
    open("gui42Init");
    until("换一批");
    tap("QVMenu42_20", 1);  // the opponent with the best rank
    pass(1);
    tap("开始战斗");
    pass(2);
    EXPECT_EQ(flagOfEvent(COOL_PVP_COUNT, RANK_TRIES_USED), 1) << screen();
}

// Another player takes the last opponent's rank while the arena's screen is open.
TEST_F(Challenges, NobodyFightsAnotherRivalThanTheOneShown) {
    constexpr int LAST = 14;               // the position of the last opponent, whose button is the fourth
    give("mMapMgr", "honorPve", 3, 1030);  // opens the town's arena
    open("gui42Init");
    until("换一批");
    ServerPlayer& other = game.server->standIn();
    enterLadder(*game.server, other);
    swapLadderRanks(*game.server, other.basic.read().rank, GetLocalRecommendRank()[LAST - TOP_TEN - 1]);
    auto challenge = [&] {
        tap("QVMenu42_20", 4);
        pass(1);
        tap("开始战斗");
        pass(2);
        return flagOfEvent(COOL_PVP_COUNT, RANK_TRIES_USED);
    };
    EXPECT_EQ(challenge(), 0);
    until("换一批", 1);
    EXPECT_EQ(challenge(), 1) << "the screen now shows the new rival";
}

TEST_F(Challenges, EntriesOpenAtTheirStages) {
    struct Case {
        int64_t stage;
        std::function<void()> tap;
        const char *refusal, *opened, *close;
    };
    const Case cases[] = {{90, [] { SMGui0504_01(2); }, "需通关第90关", "刷新倍数", "SMGui0505_01"},
                          {200, [] { SMGui0504_01(3); }, "需通关第200关", "刷新倍数", "SMGui0505_01"},
                          {300, SMGui05_03, "需通关第300关", "第1层", "试炼台"},
                          {300, SMGui0523_01, "需通关第300关", "深渊魔王", "close"}};
    open("InstanceLayer_init", HUB_TRIALS);
    for (const Case& c : cases) {
        give("mBasicInfo", "HistoryMaxMap", 100000 + c.stage);
        c.tap();
        EXPECT_TRUE(toasts(c.refusal)) << c.opened;
        EXPECT_FALSE(sees(c.opened));
        give("mBasicInfo", "HistoryMaxMap", 100001 + c.stage);
        c.tap();
        until(c.opened, 1);
        pass(.5);
        tap(c.close);
        pass(.5);
    }
}

TEST_F(Challenges, TheArenaSleepsAtNightButNotForTheGuide) {
    openHub(HUB_ARENA);
    setClock(21);
    EXPECT_TRUE(sees("未参加(剩余时间:8小时0分钟)")) << "stages count until five";
    tap("SMGui0501_01");
    EXPECT_TRUE(toasts("竞技场已关闭，明天再来吧！"));

    give("mBasicInfo", "RookieStep", STEP_ARENA);
    tap("SMGui0501_01");
    EXPECT_TRUE(toasts("需接取竞技场PK任务后才能进入"));
    GuideTipTable->hasReceived = true;
    bool ended = false;
    JJCRookieCallback.fillOnce([] { showJJCViewRookie(4); });
    JJCRookieQuitCallback.fillOnce([&] { ended = true, showJJCViewRookie(6); });
    tap("SMGui0501_01");
    until("左边是主公");
    tap("下一步");
    EXPECT_TRUE(sees("上阵的武将都会出战"));
    tap("跳过");
    EXPECT_TRUE(ended);
    tap("SMGui0502_02");
    EXPECT_TRUE(until([] { return bool(findView<BattleHost>()); })) << screen();
}

TEST_F(Challenges, AVisitClearsTheRedPointUntilTheNextDay) {
    give("mCooldownMgr", "Flag2", 1, COOL_WORLD_BOSS_SIGN);  // the boss's reward for today's sign-in was claimed
    openHub(HUB_ARENA);
    tap("试炼台");
    pass(.5);
    EXPECT_TRUE(GetIsShowRedPoint_SL());
    tap("挑战塔");
    EXPECT_FALSE(GetIsShowRedPoint_SL());
    setClock(4, 59, 1);
    EXPECT_FALSE(hubTabHasPoint(HUB_TRIALS));
    setClock(5, 0, 1);
    EXPECT_TRUE(GetIsShowRedPoint_SL());
    EXPECT_FALSE(hubTabHasPoint(HUB_ARENA)) << "the arena is still closed";
}

TEST_F(Challenges, TheTowersRewardsAreMarkedUntilTheyAreClaimed) {
    give("mCooldownMgr", "Flag2", 1, COOL_WORLD_BOSS_SIGN);  // today's sign-in was claimed
    openHub(HUB_TOWER);
    for (HubTab tab : {HUB_ARENA, HUB_TRIALS}) markHubTabVisited(tab);
    auto isMarked = [&] {
        pass(1.1);
        EXPECT_EQ(director().scene()->child("point3")->visible, GetIsShowRedPoint_SL());
        return GetIsShowRedPoint_SL();
    };
    EXPECT_FALSE(isMarked());
    give("mCooldownMgr", "Flag1", 1, COOL_ENDLESSTOWER_FLOOR);
    EXPECT_TRUE(isMarked());
    tap("可领取");
    EXPECT_FALSE(isMarked());
}

TEST_F(Challenges, DrawsCostWhatTheButtonSays) {
    give("mBasicInfo", "Money", 449);
    open("showSLView", 1);
    tap("十连抽");
    EXPECT_TRUE(sees("450"));
    tap("刷新倍数");
    EXPECT_TRUE(toasts("金币不足"));

    // The client's record shows enough coins, but the server's doesn't, so the server refuses.
    GetBasicInfo().unit.Money = 450;
    tap("刷新倍数");
    EXPECT_TRUE(toasts("金币不足"));
    give("mBasicInfo", "Money", 450);
    tap("刷新倍数");
    until("十连抽最高", 3);
    EXPECT_EQ(basic().Money, 0);
    EXPECT_FALSE(sees("免费 1/1"));
}

TEST_F(Challenges, AMultiplierEndsWithTheDayOnAnOpenScreenToo) {
    open("showSLView", 1);
    tap("刷新倍数");
    pass(3);
    give("mCooldownMgr", "Flag1", 300, COOL_FB1_REWARD_LV);
    auto chosen = [](const char* step) { return director().scene()->child<Button>(step)->selected; };
    EXPECT_TRUE(chosen("step4"));
    setClock(5, 0, 1);
    EXPECT_TRUE(chosen("step1"));
    EXPECT_TRUE(sees("免费 1/1"));
}

TEST_F(Challenges, OnlyTrialLevelsThatAreWonCostATry) {
    give("mInstanceMgr", "Time", gameTime(), 100001);
    give("mInstanceMgr", "Count", 0, 100001);
    give("mInstanceMgr", "Level", 1, 100001);
    EXPECT_FALSE(GetInstanceMgr().isUnlocked(100003));
    open("showSLView", 1);
    EXPECT_TRUE(sees("可挑战次数:0/5"));
    tap("再战");
    EXPECT_TRUE(toasts("挑战次数不足"));
    tap("SMGui0506_01", 2);
    ASSERT_TRUE(until([] { return findView<BattleHost>() && findView<BattleHost>()->onScreen(); }));
    EXPECT_EQ(gWorldData->combatData.instanceID, 100002);
}

TEST_F(Challenges, AMultiplierThatNoFightCanUseIsNotSoldUnasked) {
    for (int64_t level = 1; level <= 7; ++level) give("mInstanceMgr", "Level", 1, 100000 + level);
    give("mInstanceMgr", "Time", gameTime(), 100001);
    give("mInstanceMgr", "Count", 0, 100001);
    give("mBasicInfo", "Money", 500);
    open("showSLView", 1);
    auto drawsAfter = [&](const char* button) {
        tap(button);
        pass(3);
        give("mCooldownMgr", "Flag1", 100, COOL_FB1_REWARD_LV);  // nothing is sold after the best draw
        return GetFBRefreshCountByFBNumber(1);
    };
    EXPECT_EQ(drawsAfter("刷新倍数"), 1);
    EXPECT_EQ(drawsAfter("刷新倍数"), 2) << "the eighth level needs no attempt";
    give("mInstanceMgr", "Level", 1, 100008);
    EXPECT_EQ(drawsAfter("刷新倍数"), 2);
    EXPECT_TRUE(sees("今日挑战次数已用完"));
    EXPECT_EQ(drawsAfter("确定"), 3);
    give("mCooldownMgr", "Flag1", 0, COOL_FB1_REFRESH);
    EXPECT_EQ(drawsAfter("刷新倍数"), 1) << "the first draw of the day is free";
}

TEST_F(Challenges, ATrialOpensAtTheNextLevel) {
    for (int64_t level = 1; level <= 7; ++level) give("mInstanceMgr", "Level", 1, 100000 + level);
    open("showSLView", 1);
    EXPECT_TRUE(sees("挑战"));
    EXPECT_TRUE(sees("再战"));
    EXPECT_FALSE(sees("推荐战力:" + getCommaNumberString(Repository.Instance[100001]->Fighting)));
}

TEST_F(Challenges, TheTowersListReachesTheFirstUnclaimedFloor) {
    give("mCooldownMgr", "Flag1", 99, COOL_ENDLESSTOWER_FLOOR);
    give("mCooldownMgr", "Flag2", 3, COOL_ENDLESSTOWER_FLOOR);
    openHub(HUB_TOWER);
    EXPECT_EQ(getTowerFightMenuPoint()->tag, 99);
    tap("可领取");
    EXPECT_TRUE(toasts("请按顺序领取奖励"));

    auto list = openedTab(TAB_CHALLENGES)->child<TableView>("floors");
    ASSERT_EQ(list->count(), 96);
    ASSERT_TRUE(list->shown(96)) << "the list moves to the floor whose turn it is";
    list->shown(96)->child<Button>("enter")->press();
    pass(.5);
    EXPECT_EQ(GetCooldownMgr().GetCoolDownInfoByID(COOL_ENDLESSTOWER_FLOOR)->Flag[TOWER_CLAIMED], 4);
    EXPECT_GT(basic().PVPCoin, 0);
}

TEST_F(Challenges, TheTowersLineUpIsFilledFromGroupsAndKeepsItsGaps) {
    addHero(1001, 50500005, 1);
    addHero(1003, 50500005, 2);
    addHero(1004, 50500005, 2);
    addHero(1005, 50600012);
    EXPECT_EQ(getAllCardsInOrder({true, true, true}), (HeroGroups{{1005}, {1003, 1004}, {1001}}));
    EXPECT_TRUE(getAllCardsInOrder({false, false, false}).empty());

    showTowerView(1, {{"selfCardNum", 3}, {"selfCountry", 0}, {"selfStar", 1}, {"enemyCard", {55100201}}});
    SMGui0509_01();
    pass(.5);
    for (int group : {2, 2, 2}) getSetCardWorkMenuPoint(group)->press();
    EXPECT_TRUE(sees("0/2"));
    EXPECT_TRUE(toasts("该武将已上阵"));
    SMGui0511_01(1001);
    SMGui0511_01(1003);
    EXPECT_TRUE(toasts("没有空位置请先下阵一个武将"));
    SMGui0511_01(2002);
    EXPECT_EQ(getFriendArmy(), TowerSlots{}) << "the line-up is saved only when its window closes";
    SMGui0510_04();
    pass(.5);
    EXPECT_EQ(getFriendArmy(), (TowerSlots{1003, 0, 1005}));
    EXPECT_FALSE(sees("挑战塔布阵"));
}

TEST_F(Challenges, TheWorldBossTakesAStoneAndKeepsHisWounds) {
    setClock(21, 50);
    give("mBasicInfo", "Gold", 90);
    openHub(HUB_TRIALS);
    tap("SMGui0523_01");
    until("0(0%)");
    pass(.5);
    tap("SMGui0515_09");
    pass(.5);
    tap("确定");
    until("钻石不足,还需10钻石");
    pass(.5);
    tap("取消");
    give("mBasicInfo", "Gold", 130);
    const int64_t hp = SMGui0515Table->WorldBossHP;
    ASSERT_LT(hp, WorldBossHPTab);
    tap("SMGui0515_09");
    pass(.5);
    tap("确定");
    ASSERT_TRUE(until([] { return findView<BattleHost>() && findView<BattleHost>()->onScreen(); }));
    EXPECT_EQ(basic().Gold, 30);
    EXPECT_EQ(heldGoods(BOSS_ENTRY_STONE), 0);
    EXPECT_NEAR(double(gWorldData->currentCards[CardGroupEnemy].front()->getHP()), double(hp), 1000);
}

TEST_F(Challenges, FourShardsOpenTheWayToTheWorldBoss) {
    setClock(21, 50);
    give("mBasicInfo", "Gold", 100);
    openHub(HUB_TRIALS);
    tap("SMGui0523_01");
    until("0(0%)");
    give("mPackageMgr", "Count", 3, STONE_SHARD);
    EXPECT_TRUE(sees("1个，拥有0"));
    give("mPackageMgr", "Count", 5, STONE_SHARD);
    EXPECT_TRUE(sees("4个，拥有5"));
    give("mPackageMgr", "Count", 1, BOSS_ENTRY_STONE);
    EXPECT_TRUE(sees("1个，拥有1")) << "a stone is used first";
    give("mPackageMgr", "Count", 0, BOSS_ENTRY_STONE);
    pass(.5);
    tap("SMGui0515_09");
    ASSERT_TRUE(until([] { return findView<BattleHost>() && findView<BattleHost>()->onScreen(); })) << screen();
    EXPECT_TRUE(basic().Gold == 100 && heldGoods(STONE_SHARD) == 1);
}

TEST_F(Challenges, TheWorldBossNamesTheStoneOfADailyTaskBeforeHeSellsOne) {
    setClock(21, 50);
    openHub(HUB_TRIALS);
    tap("SMGui0523_01");
    until("0(0%)");
    tap("SMGui0515_09");
    EXPECT_TRUE(sees("当前穿越石不足，可消耗100钻石进入异界一次，您是否要购买？"));
    tap("取消");
    give("mBasicInfo", "RoleLV", Repository.Task[TaskID(11)]->Level);
    give("mTaskMgr", "Time", gameTime(), TaskID(11));
    give("mTaskMgr", "Have", 1, TaskID(11));
    tap("SMGui0515_09");
    EXPECT_TRUE(sees("每日任务中有穿越石可领，仍要消耗100钻石进入异界一次吗？")) << screen();
}

TEST_F(Challenges, TheBossRankingLoadsPageAfterPage) {
    setClock(22);
    open("SMGui0515_02");
    pass(.5);
    EXPECT_FALSE(sees("战力:0")) << "the player's own row shows their strength, though they have no rank";
    auto list = findView<View>()->child<TableView>("fighters");
    auto pull = [&] {
        list->scrollToRow(list->count());
        driver.drag({160, 140}, {160, 340});
        pass(1);
    };
    const int64_t total = SMGui0515Table->allDamage;
    pull();
    EXPECT_EQ(list->count(), 100);
    EXPECT_EQ(SMGui0515Table->allDamage, total);

    SMGui0515Table->turnPages(20);
    const int64_t first = SMGui0515Table->_begin;
    list->scrollToRow(list->count());
    driver.drag({160, 140}, {160, 340});
    EXPECT_TRUE(toasts("没有更多记录了"));
    EXPECT_EQ(SMGui0515Table->_begin, first);
    EXPECT_FALSE(SMGui0515Table->unionRefreshing);

    driver.back();
    give("mBasicInfo", "HistoryMaxMap", 100301);
    EXPECT_TRUE(sees("开放时间未到"));
    tap("SMGui0515_09");
    EXPECT_TRUE(toasts(BOSS_HOURS_TEXT));
}

TEST_F(Challenges, DamageToTheWorldBossIsPaidOnceAndNotInTheMorning) {
    game.server->player(game.server->lastPlayer())->notes["bossDamage"] = {{"day", 19858}, {"damage", 300000}};
    open("SMGui0515_05");
    pass(.5);
    EXPECT_TRUE(sees("奖励加成:1.1倍"));
    const int64_t coins = basic().Money;
    tap("claimDamage");
    pass(2);
    EXPECT_EQ(basic().Money, coins + 110);
    driver.touch({160, 20});
    pass(1);
    tap("一键领取");
    pass(2);
    EXPECT_EQ(basic().Money, coins + 330);
    driver.touch({160, 20});
    pass(1);
    tap("一键领取");
    EXPECT_TRUE(toasts("当前没有可领取的奖励"));
    setClock(5, 0, 1);
    tap("一键领取");
    EXPECT_TRUE(toasts("世界首领已经关闭"));
}

// The rewards end at 05:00, so they are marked from the first fight on.
TEST_F(Challenges, RedPointsLeadToTheWorldBosssRewards) {
    give("mBasicInfo", "HistoryMaxMap", 100301);
    game.server->player(game.server->lastPlayer())->notes["bossDamage"] = {{"day", 19858}, {"damage", 300000}};
    give("mCooldownMgr", "EndTime", gameTime() + ONE_DAY_SEC, COOL_WORLD_BOSS);
    give("mCooldownMgr", "Flag2", 300000, COOL_WORLD_BOSS);
    give("mCooldownMgr", "Flag2", 1, COOL_WORLD_BOSS_SIGN);  // today's sign-in was claimed
    for (HubTab tab : {HUB_ARENA, HUB_TRIALS, HUB_TOWER}) markHubTabVisited(tab);
    EXPECT_TRUE(GetIsShowRedPoint_SL());
    openHub(HUB_TRIALS);
    EXPECT_TRUE(director().scene()->child("bossPoint")->visible);
    tap("SMGui0523_01");
    until("伤害奖励");
    EXPECT_TRUE(director().scene()->child("damagePoint")->visible);
    tap("SMGui0515_05");
    tap("一键领取");
    pass(2);
    EXPECT_FALSE(director().scene()->child("damagePoint")->visible || GetIsShowRedPoint_SL());
    give("mCooldownMgr", "Flag1", 2, COOL_WORLD_BOSS_SIGN);
    pass(1);
    EXPECT_TRUE(director().scene()->child("signPoint")->visible && GetIsShowRedPoint_SL());
}

TEST_F(Challenges, SignDaysAreClaimedInOrder) {
    give("mCooldownMgr", "Flag1", 3, COOL_WORLD_BOSS_SIGN);
    give("mCooldownMgr", "Flag2", 1, COOL_WORLD_BOSS_SIGN);
    open("SMGui0515_08");
    pass(.5);
    EXPECT_TRUE(sees("5.15—5.22(共8天)"));
    const int64_t coins = basic().Money;
    tap("3天");
    EXPECT_FALSE(findView<View>()->child<Button>("claim")->enabled);
    driver.back();
    tap("2天");
    tap("claimDay");
    pass(.5);
    EXPECT_EQ(basic().Money, coins + 300);
    EXPECT_FALSE(sees("第2天"));
}

TEST_F(Challenges, ArenaRecordsAreShownFromThePlayersSide) {
    const Value own{{"id", GetPlayerBase().GetPlayerId()}, {"score", 40}}, other{{"id", 7}, {"name", "廉颇"}};
    for (auto [attacks, attackerWins, badge] : {std::tuple{true, true, "SMGUI05_73.png"},
                                                {true, false, "SMGUI05_74.png"},
                                                {false, true, "SMGUI05_74.png"},
                                                {false, false, "SMGUI05_73.png"}}) {
        showJJCRecord(Value::array(
            {{{"challenge", attacks ? own : other}, {"challenged", attacks ? other : own}, {"finish", attackerWins}}}));
        EXPECT_EQ(findView<View>()->child<Sprite>("result")->picture, badge);
        EXPECT_TRUE(sees("廉颇") && sees("我的积分 40"));
    }
}

TEST_F(Challenges, TheArenasButtonsAreDisabledWithoutAnOpponent) {
    give("mBasicInfo", "ArenaScore", 60);
    *ownArenaRank = {3, 7};
    showJJCView({});
    EXPECT_TRUE(sees("当前排名: 3(42.9%)"));
    EXPECT_FALSE(getArenaFightMenuPoint()->enabled);
    EXPECT_FALSE(findView<View>()->child<Button>("change")->enabled);
}
