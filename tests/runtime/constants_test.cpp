// Tests the constants that client and server share: when features open, and what tables answer at their limits.
#include <gtest/gtest.h>

#include "engine/fault.h"
#include "home/town/buildings.h"
#include "modes/mode_rewards.h"
#include "profile/feature_gates.h"
#include "profile/role_level.h"
#include "profile/vip_tables.h"
#include "runtime/repository.h"
#include "runtime/texts.h"
#include "shop/mall.h"
#include "shop/prices.h"
#include "shop/recharge_table.h"
#include "social/friend_limits.h"

namespace {

BasicRecord player(int64_t rookieStep, int64_t historyMaxMap) {
    BasicRecord record;
    record.RookieStep = rookieStep;
    record.HistoryMaxMap = historyMaxMap;
    return record;
}

TEST(GateTest, OpenWithStageGuideAndHour) {
    EXPECT_FALSE(CheckOpenCard(player(1047, 100004)));
    EXPECT_TRUE(CheckOpenCard(player(0, 100005)));
    EXPECT_FALSE(checkOpenHangUp(player(1005, 100300)));
    EXPECT_TRUE(checkOpenHangUp(player(1006, 100005)));
    EXPECT_FALSE(CheckOpenItem(player(1047, 100100)));
    EXPECT_TRUE(CheckOpenItem(player(1047, 100101)));
    EXPECT_FALSE(CheckOpenSocial(player(1047, 100100)));
    EXPECT_TRUE(CheckOpenSocial(player(1047, 100101)));
    EXPECT_FALSE(CheckOpenEnsign(player(1027, 100300)));
    EXPECT_TRUE(CheckOpenEnsign(player(1028, 100300)));
    EXPECT_FALSE(CheckOpenJK(player(1034, 100090)));
    EXPECT_TRUE(CheckOpenJK(player(1034, 100091)));

    struct Case {
        int64_t step;
        bool accepted;
        int hour;
        bool hub, arena;
    };
    for (const Case& c : std::vector<Case>{{1024, true, 12, false, false},
                                           {1025, false, 12, false, false},
                                           {1025, true, 6, true, true},
                                           {1025, true, 5, true, true},
                                           {1026, true, 5, true, false},
                                           {1026, false, 20, true, true},
                                           {1026, false, 21, true, false}}) {
        EXPECT_EQ(CheckOpenSLT(player(c.step, 100051), c.accepted), c.hub) << c.step << c.accepted;
        EXPECT_EQ(CheckOpenJJC(player(c.step, 100051), c.accepted, c.hour), c.arena) << c.step << c.accepted << c.hour;
    }
    EXPECT_FALSE(CheckOpenTower(player(1047, 100300), true));
    EXPECT_FALSE(CheckOpenTower(player(1044, 100301), false));
    EXPECT_TRUE(CheckOpenTower(player(1044, 100301), true));
}

TEST(GateTest, BuildingsOpenPastTheirStage) {
    ReachedStages stages{{1004, {1004}}, {2001, {2001}}};
    EXPECT_FALSE(isBuildingOpen(Building_LHQH, 1, stages));
    stages[1004].honorPve = 1;
    EXPECT_TRUE(isBuildingOpen(Building_LHQH, 1, stages));
    EXPECT_FALSE(isBuildingOpen(Building_YZ, 24, stages));
    EXPECT_TRUE(isBuildingOpen(Building_YZ, 25, stages));
    EXPECT_FALSE(isBuildingOpen(Building_ZBQG, 1, stages));
    stages[2002] = {2002};
    EXPECT_TRUE(isBuildingOpen(Building_ZBQG, 1, stages));
    EXPECT_FALSE(isBuildingOpen(99, 1, stages));
}

TEST(ConstantsTest, PricesGiftsAndRewardsHaveTheirLimits) {
    for (auto [friends, gifts] :
         std::vector<std::pair<int, int>>{{-1, 0}, {0, 20}, {20, 20}, {21, 20}, {61, 20}, {500, 20}})
        EXPECT_EQ(GetGiftCountWith(friends), gifts) << friends;

    EXPECT_EQ(HeroShopRefreshCost[1], 100);
    EXPECT_EQ(HeroShopRefreshCost[6], 200);
    EXPECT_EQ(RefreshShopCost(3, 1, 10), 200);
    EXPECT_EQ(RefreshShopCost(3, 9, 100), 200 << 7);
    EXPECT_LE(RefreshShopCost(7, 1, 30), 500);  // the price of one mine key

    EXPECT_EQ(PVPTable_Day_Reward.forRank(11).needs(), 50);
    EXPECT_EQ(PVPTable_Day_Reward.forRank(1).rewards[0].count, 1200);
    EXPECT_TRUE(PVPTable_Day_Reward.forRank(30001).rewards.empty());
    EXPECT_EQ(WorldBossRankTab.forRank(5000).rewards[0], (Reward{INSTANCE_COIN, 50}));

    for (auto [rank, tier] :
         std::vector<std::pair<int, int>>{{1, 1}, {3, 2}, {10, 3}, {20, 4}, {21, 5}, {100, 6}, {140, 7}, {200, 8}})
        EXPECT_EQ(arenaTier(rank, 200), tier) << rank;
    EXPECT_EQ(worldBossStep(30), 1);
    EXPECT_EQ(worldBossStep(79), 10);
    EXPECT_EQ(worldBossStep(999), 13);

    EXPECT_EQ(RoleLvUpExpend(1).experience, 0);
    loadLevels();
    EXPECT_EQ(Repository.Exp[1]->FightupExp, 0);
    EXPECT_EQ(Repository.Exp[99]->LevelupExp, RoleLvUpExpend(100).experience);
    EXPECT_EQ(Repository.Exp[99]->FightupExp, SuggestSword(99));
    EXPECT_EQ(RoleLvUpExpend(100).stamina, 120);
    EXPECT_EQ(RechargeInfo(11), nullptr);
    EXPECT_EQ(rechargeRowOf("diamonds.198.first"), 8);
    EXPECT_EQ(rechargeRowOf(""), -1);
}

TEST(ConstantsTest, VipLevelComesFromRechargeOrStage11) {
    struct Case {
        int64_t recharge, historyMaxMap;
        int level;
    };
    for (const Case& c : std::vector<Case>{
             {0, 100011, 0}, {0, 100012, 1}, {59, 100011, 0}, {60, 100001, 2}, {999, 100300, 4}, {9999999, 0, 14}}) {
        BasicRecord record = player(0, c.historyMaxMap);
        record.Recharge = c.recharge;
        EXPECT_EQ(GetVipLevel(record), c.level) << c.recharge << " " << c.historyMaxMap;
    }
}

TEST(ConstantsTest, RewardsAreReadOrRefused) {
    auto rewards = readRewards("money*500 520002*3 50400008");
    ASSERT_TRUE(rewards);
    EXPECT_EQ(*rewards, (std::vector<Reward>{{MONEY, 500}, {520002, 3}, {50400008, 1}}));
    EXPECT_EQ((std::tuple{rewards->at(1).kind, rewards->at(2).kind}), (std::tuple{GOODS, CARD}));
    for (const char* bad : {"monney*5", "goods*5", "520002*", "520002*0", "42*3", "money*-1"})
        EXPECT_FALSE(readRewards(bad)) << bad;
}

TEST(ConstantsTest, KindsOfRewardsTravelAsWords) {
    EXPECT_EQ((Value{MONEY, HONOR_COIN, ITEM}), (Value{"money", "honorCoin", "item"}));
    EXPECT_EQ(readReward("honorCoin", 3), Reward(HONOR_COIN, 3));
    EXPECT_EQ(readReward(520002, 3), Reward(520002, 3));
    takeFaults();
    EXPECT_EQ(readReward("monney", 3).kind, NOTHING);
    EXPECT_EQ(takeFaults().size(), 1u);
}

TEST(ConstantsTest, RulesAndGuideHaveTheirTexts) {
    for (int rule = 1; rule <= 11; ++rule) EXPECT_NE(ruleText(rule).find("\n1. "), std::string::npos) << rule;
    EXPECT_EQ(ruleText(99), "");
    EXPECT_EQ(DialogInfo(1001).size(), 2u);
    EXPECT_TRUE(DialogInfo(1003).empty());
}

TEST(MallTest, RowsJoinTheirItems) {
    loadRepository();
    for (size_t i = 0; i < MallConfig.size(); ++i) EXPECT_EQ(MallConfig[i].ID, int(i) + 1);
    EXPECT_EQ(getIDWithDataId(110000011), 19);
    EXPECT_EQ(getIDWithDataId(42), 0);
    EXPECT_FALSE(getCommonBillingDataWithID(0));
    EXPECT_EQ(getCommonBillingDataWithID(2)->Name, "刷新");
    EXPECT_EQ(getCommonBillingDataWithID(4)->Pos, -1);
    for (const BillingData& row : getAllBillingData()) EXPECT_NE(row.ID, 4);
    EXPECT_EQ(getAllBillingPackageData().size(), 3u);
    EXPECT_EQ(getAllBillingLimitTimeDiscountPackageData([](int id) { return id == 14 ? 60 : 0; }).size(), 1u);
    std::vector<MallRow> unknown{MallConfig[0]};
    unknown[0].ItemId = 42;
    EXPECT_FALSE(getCommonBillingDataWithID(1, unknown));
}

}  // namespace
