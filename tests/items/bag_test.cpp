// Tests the bag, the boosters of the match-3 mode, and what shops ask about goods.
#include "engine/director.h"
#include "engine/widgets.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/red_points.h"
#include "puzzle/puzzle_player.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/server.h"
#include "shop/older/event_shops.h"
#include "tests/game_test.h"

namespace {

class BagTest : public GameTest {
protected:
    BagTest() { enterGame(); }
    void giveGoods(int64_t goods, int64_t count) { give("mPackageMgr", "Count", count, goods); }
    int64_t onServer(const char* unit, const char* key, int64_t id = 0) {
        pass(0.5);
        return integer(game.server->value(game.server->lastPlayer(), unit, key, id));
    }
};

}  // namespace

TEST_F(BagTest, GoodsAreUsedInTheChosenNumber) {
    giveGoods(500002, 5);
    const int64_t medals = basic().Cup;
    tap("背包");
    tap("中经验丹");
    tap("使用");
    tap("SMGui1302_02");
    EXPECT_TRUE(sees("使用数量必须大于0"));
    pass(2);
    for (int n = 0; n < 6; ++n) tap("SMGui1302_04");
    EXPECT_TRUE(sees("使用数量不能超过最大值"));
    tap("SMGui1302_02");
    until("恭喜获得");
    pass(0.5);
    EXPECT_EQ(basic().Cup, medals + 100);
    EXPECT_FALSE(sees("中经验丹"));
}

TEST_F(BagTest, RedPointsLeadToWhatIsWorthUsing) {
    constexpr int64_t FRAGMENT = 510005, PILL = 500001, SILVER = 540001, TALLY = 500074, BOX = 530024, CODE = 530108;
    const auto isMarked = [this](int64_t goods, int64_t count) {
        giveGoods(goods, count);
        pass(.2);
        const bool marked = isWorthUsing(goods) && GetIsShowRedPoint_Bag();
        if (count > 0) giveGoods(goods, 0);
        return marked;
    };
    give("mBasicInfo", "ReviveCount", 1);
    EXPECT_TRUE(!isMarked(FRAGMENT, 9) && isMarked(FRAGMENT, 10));
    give("mCardMgr", "DataID", 50100010, 1003);
    give("mCardMgr", "isWork", 1, 1003);
    EXPECT_FALSE(isMarked(FRAGMENT, 10)) << "another copy of a resting hero serves nothing";
    give("mCardMgr", "isWork", 0, 1003);
    EXPECT_TRUE(isMarked(FRAGMENT, 10)) << "copies pay for the advancement of a marching hero";
    EXPECT_TRUE(!isMarked(PILL, 1) && isMarked(PILL, 100));
    EXPECT_TRUE(!isMarked(SILVER, 9) && isMarked(SILVER, 10)) << "ten silver bars bring 500 coins";
    EXPECT_FALSE(isMarked(TALLY, 100)) << "the town needs these materials";
    EXPECT_FALSE(isMarked(STONE_SHARD, 4)) << "the world boss takes them as they are";
    EXPECT_FALSE(isMarked(CODE, 1)) << "its condition asks for two returns to the city";
    give("mBasicInfo", "ReviveCount", 2);
    EXPECT_TRUE(isMarked(CODE, 1));
    EXPECT_TRUE(isMarked(BOX, 1));
    give("mBasicInfo", "ItemPackageNum", 0);
    EXPECT_FALSE(isMarked(BOX, 1)) << "the equipment inside needs a free place";
    give("mBasicInfo", "RookieStepNew", 9991150);
    EXPECT_FALSE(isMarked(FRAGMENT, 10) || isMarked(PILL, 100)) << "players of the town save them for its heroes";
}

TEST_F(BagTest, TheBagOpensAtTheFragmentsThatAreEnoughForAHero) {
    constexpr int64_t LAST_FRAGMENT = 510062;
    for (int64_t id : Repository.Goods.ids())
        if (Repository.Goods[id]->Subclass == HERO_FRAGMENT) giveGoods(id, 1);
    giveGoods(LAST_FRAGMENT, 65);
    pass(1.5);
    EXPECT_TRUE(SMGui01_Table->gameLayer->child("ways")->child("bagPoint")->visible);
    tap("背包");
    tap(Repository.Goods[LAST_FRAGMENT]->Name);
    EXPECT_TRUE(sees("拥有 65/60")) << screen();
    tap("使用"), tap("全部"), tap("SMGui1302_02");
    until("使用成功");
    pass(1.5);
    EXPECT_FALSE(SMGui01_Table->gameLayer->child("ways")->child("bagPoint")->visible);
}

TEST_F(BagTest, TheBagShowsThreeRows) {
    auto& all = Repository.Goods.ids();
    for (size_t n = 0; GetPackageMgr().getAllPackageData().size() < 11; ++n) giveGoods(all.at(n), 1);
    tap("背包");
    auto cells = director().scene()->child<TableView>("cells");
    EXPECT_GE(cells->size.h, cells->content()->size.h);
}

TEST_F(BagTest, AnEmptyTabSaysWhatFillsIt) {
    tap("背包");
    EXPECT_TRUE(sees("征战和签到都能得到道具"));
    tap("SMGui13_02");
    EXPECT_TRUE(sees("征战100关以后会掉落") && !sees("签到")) << screen();
}

TEST_F(BagTest, FourShardsMakeACrossingStone) {
    giveGoods(530026, 3);
    const int64_t stones = heldGoods(530023);
    tap("背包");
    tap("穿越石碎片");
    tap("使用");
    tap("确定");
    EXPECT_TRUE(sees("穿越石碎片不足"));
    giveGoods(530026, 4);
    pass(2);
    tap("使用");
    tap("确定");
    until("合成成功，获得一个穿越石");
    EXPECT_EQ(heldGoods(530023), stones + 1);
    EXPECT_EQ(heldGoods(530026), 0);
}

TEST_F(BagTest, AGiftCodeWaitsForItsCondition) {
    open("ShowCodeTip", 530121);
    EXPECT_TRUE(sees("密令数据有误，ID:530121"));
    give("mBasicInfo", "ReviveCount", 1);
    open("ShowCodeTip", 530108);
    tap("前往兑换");
    EXPECT_TRUE(sees("前往兑换"));
    give("mBasicInfo", "ReviveCount", 2);
    tap("前往兑换");
    EXPECT_FALSE(sees("前往兑换"));
}

TEST_F(BagTest, TemporaryBoostersAreUsedFirstAndNoneOnCredit) {
    give("mBasicInfo", "PlayerFlag", puzzle::PF_Puzzle);
    constexpr int64_t CUBE = 110000011;
    packageMgr& bag = GetPackageMgr();
    giveGoods(CUBE, 2);
    bag.addTempItem(CUBE + 100, 1);
    EXPECT_EQ(bag.getItemCount(CUBE), 3);
    EXPECT_TRUE(bag.UseItem(CUBE, 1, 10001));
    EXPECT_EQ(onServer("mPackageMgr", "Count", CUBE), 2);
    EXPECT_TRUE(bag.UseItem(CUBE, 1, 10001) && bag.UseItem(CUBE, 1, 10001));
    EXPECT_FALSE(bag.UseItem(CUBE, 1, 10001));
    EXPECT_EQ(onServer("mPackageMgr", "Count", CUBE), 0);
    EXPECT_EQ(onServer("mCooldownMgr", "Flag1", COOL_ITEM_USE_NUM), 4);
    EXPECT_EQ(onServer("mCooldownMgr", "EndTime", COOL_ITEM_USE_NUM), timeOf({2024, 5, 20, 0, 30}));
    bag.useItemEnergy();
    EXPECT_EQ(onServer("mCooldownMgr", "Flag1", COOL_ITEM_USE_NUM), 0);
}

TEST_F(BagTest, BoostersAreSoldAtTheServersPrice) {
    give("mBasicInfo", "PlayerFlag", puzzle::PF_Puzzle);
    constexpr int64_t SHUFFLE = 110000002;  // a booster for 33 diamonds
    give("mBasicInfo", "Gold", 70);
    EXPECT_FALSE(GetPackageMgr().buyItemInGame(SHUFFLE, 3, 1001));
    EXPECT_TRUE(GetPackageMgr().buyItemInGame(SHUFFLE, 2, 1001));
    EXPECT_EQ(onServer("mBasicInfo", "Gold"), 4);

    GetBasicInfo().addGold(100);
    EXPECT_TRUE(GetPackageMgr().buyItemInGame(SHUFFLE, 1, 1001));
    EXPECT_EQ(onServer("mPackageMgr", "Count", SHUFFLE), 2);
    EXPECT_EQ(heldGoods(SHUFFLE), 2) << "the client is put right";
    EXPECT_EQ(basic().Gold, 4);
}

TEST_F(BagTest, ShopsKnowHowManyPiecesAreLeft) {
    auto note = [](int64_t event, int64_t purchases) {
        GetCooldownMgr().AddCoolDownInfo(event, COOLDOWN_SEC, 60).second->value() = purchases;
    };
    note(COOL_DISCOUNT_SHOP + DiscountShopData[0].index, 2);
    note(COOL_FEST_SHOP + 1, 2);
    EXPECT_EQ(GetDiscountShopBuyCountByIndex(DiscountShopData[0].index), (Purchases{9999, 3}));
    EXPECT_EQ(GetFestShopBuyCountByIndex(1), (Purchases{FestShopData[0].maxCount - 2, 3}));

    constexpr int64_t LIMITED = 140000001;  // goods in row 14 of the mall, which each player can buy once
    EXPECT_EQ(getRemainLimitCount(520001), NO_LIMIT);
    EXPECT_EQ(getRemainLimitCount(LIMITED), 1);
    EXPECT_EQ(getRemainLimitTime(LIMITED), -1);
    GetPackageMgr().addItem(LIMITED, 1);
    note(30114, 1), note(30214, 0);
    EXPECT_EQ(getRemainLimitCount(LIMITED), SOLD_OUT);
    EXPECT_EQ(getRemainLimitTime(LIMITED), 60);

    CooldownRecord& place = *GetCooldownMgr().getUnit(COOL_EVENT_SHOP_6 + 1);
    EXPECT_TRUE(CheckShopIsHaveGoodsID(6, Repository.Shop[place.Flag[OFFER_ROW]]->GoodsID));
    EXPECT_FALSE(CheckShopIsHaveGoodsID(6, 530101));
}
