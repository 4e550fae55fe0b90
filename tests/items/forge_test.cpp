// Tests the forge, the town's bag and the treasures: what they take, give and refuse.
#include "items/older/forge.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/older/hero_page.h"
#include "items/equipment/item_mgr.h"
#include "items/older/older_pieces.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/special_data.h"
#include "profile/vip_tables.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "server/answers/older_equipment.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "tests/server/server_test.h"

namespace {

constexpr int64_t FORGE_IRON = 520010, FORGE_STAR_STONE = 520011, FORGE_ESSENCE = 520012, WASH_STONE = 520001;

struct Forge : GameTest {
    Forge() {
        enterGame();
        give("mBasicInfo", "Money", 500000);
    }
    void winEliteStage() { give("mMapMgr", "honorPve", 3, 2001); }
    const ItemRecord& weapon() { return olderPiece(GetCardMgr().getUnit(1001)->ItemID[0]); }
    void press(const std::string& words) { tap(words), pass(2); }
};

TEST_F(Forge, OpensWithTheFirstEliteStageAndRaisesLevelAndQuality) {
    open("gui09Init");
    EXPECT_TRUE(sees("通关征战精英关1-1开启"));
    const size_t livePieces = GetItemMgr().getAllItemsWithType().size();
    winEliteStage();
    EXPECT_EQ(GetItemMgr().getAllItemsWithType().size(), livePieces);
    open("gui09Init");
    EXPECT_TRUE(sees("等级 1/5")) << screen();
    press("levelUp");
    EXPECT_EQ(basic().Money, 499950);
    press("toCap");
    EXPECT_EQ(basic().Money, 499650) << "75 + 100 + 125";
    give("mPackageMgr", "Count", 2, FORGE_IRON);
    press("qualityUp");
    EXPECT_TRUE(sees("等级 5/10")) << screen();
    EXPECT_EQ(heldGoods(FORGE_IRON), 0);
    EXPECT_EQ(basic().Money, 499625);
}

TEST_F(Forge, NoQualityIsPromisedAboveTheHighest) {
    winEliteStage();
    for (auto [quality, level, advice] : {std::tuple(24, 124, "升到125级后可以升品"),
                                          {25, 129, "升到130级后臻于化境"},
                                          {25, 130, "这件装备已臻化境"}}) {
        give("mItemMgr", "Quality", quality, weapon().UUID);
        give("mItemMgr", "Level", level, weapon().UUID);
        open("gui09Init");
        EXPECT_TRUE(sees(advice)) << screen();
    }
}

TEST_F(Forge, NoRedPointShowsForStarsBeforeTheirLesson) {
    auto calls = [this] {
        open("gui09Init");
        return findView<ForgeView>()->child("tab2_point")->visible;
    };
    winEliteStage();
    give("mPackageMgr", "Count", 99, FORGE_STAR_STONE);
    EXPECT_FALSE(calls()) << "the lesson on the weapon's quality comes first";
    give("mItemMgr", "Quality", 1, weapon().UUID);
    EXPECT_TRUE(calls());
}

TEST_F(Forge, RefinedRowsWaitUntilOneIsKept) {
    winEliteStage();
    give("mPackageMgr", "Count", 12, FORGE_STAR_STONE);
    give("mPackageMgr", "Count", 10, WASH_STONE);
    open("gui10Init");
    EXPECT_TRUE(sees("一键升级")) << "the first hero's weapon takes its quality first";
    give("mItemMgr", "Quality", 1, weapon().UUID);
    open("gui10Init");
    for (int star = 1; star <= 3; ++star) press("starUp");
    ASSERT_EQ(starOfPiece(weapon()), 3);
    press("toWash");
    press("fiveTimes");
    EXPECT_EQ(heldGoods(WASH_STONE), 0);
    const WashRows rows = unpackWashRows(GetSpecialDataMgr().getUnit(weapon().UUID)->Data);
    ASSERT_EQ(rows.size(), 5u);
    press("result4");
    ClickReturnBtn();
    EXPECT_TRUE(sees("您确定要放弃全部洗练结果吗？")) << screen();
    press("取消");
    press("QVMenu13_01");
    EXPECT_EQ(extraOf(weapon(), 1), rows[3][0]);
    EXPECT_FALSE(GetSpecialDataMgr().getUnit(weapon().UUID));
    tap("slot2");
    EXPECT_TRUE(sees("一键升级")) << "a piece below star 3 leads to the first tab";
}

TEST_F(Forge, TheTownsBagUsesPotionsAndSelectsTheNextGoods) {
    give("mPackageMgr", "Count", 1, 540005);
    give("mPackageMgr", "Count", 3, 540006);
    open("gui20Init");
    tap("药品");
    tap("中体力药水");
    give("mPackageMgr", "Count", 5, 500001);  // stands before the others, as the contents of a chest may
    press("quick");
    tap("QVMenu2002_06");
    tap("QVMenu2002_03");
    until("获得体力90点");
    pass(0.5);
    EXPECT_EQ(heldGoods(540006), 0);
    EXPECT_TRUE(sees("拥有 1")) << screen();
}

TEST_F(Forge, TheTownsBagShowsAGiftCodeWithoutAnEmptyListOfRewards) {
    give("mPackageMgr", "Count", 1, 530101);
    open("gui20Init");
    tap("密令");
    press("quick");
    until("前往兑换");
    EXPECT_FALSE(sees("恭喜获得"));
}

TEST_F(Forge, OnlyOneOfTwoEqualTreasuresIsTakenOut) {
    for (int64_t uuid : {900001, 900002}) give("mItemMgr", "DataID", 10012102, uuid);
    for (int64_t goods : {500071, 500072, 500073}) give("mPackageMgr", "Count", 9999, goods);
    const int64_t held = int64_t(GetItemMgr().units.size());
    open("TreasureLayer_init");
    press("选择");
    press("work");
    EXPECT_TRUE(sees("藏宝阁(" + std::to_string(held - 1) + ")")) << screen();
    press("培养");
    press("SMGui0402_03");
    EXPECT_EQ(GetCooldownMgr().GetCoolDownInfoByID(80001)->Flag[TREASURE_LEVEL], 10)
        << "the tenth level waits for a grade";
    tap("SMGui0402_05");
    EXPECT_TRUE(sees("材料不足"));
}

TEST_F(Forge, TheTownsBagLeadsToTheUseOfAMaterial) {
    give("mPackageMgr", "Count", 1, 500071);
    give("mMapMgr", "honorPve", 3, 1002);
    open("gui20Init");
    tap("升品铜符");
    EXPECT_FALSE(driver.tap("use"));
    EXPECT_TRUE(sees("通关征战1-3开启武将升品")) << "in its place";
    give("mMapMgr", "honorPve", 3, 1003);
    give("mPackageMgr", "Count", 1, 520019);
    give("mPackageMgr", "Count", 1, 540001);
    open("gui20Init");
    tap("升品铜符");
    press("use");
    EXPECT_TRUE(sees("数量1/")) << screen();
    open("gui20Init");
    tap("武将宝箱钥匙");
    EXPECT_FALSE(driver.tap("use")) << "the town has no use for this key";
    tap("银锭");
    press("use");
    until("出售宝物");

    give("mPackageMgr", "Count", 1, 520004);
    open("gui20Init");
    tap("武魂碎片");
    EXPECT_TRUE(sees("武将45级开放武魂功能") && !driver.tap("use")) << screen();
    give("mCardMgr", "Level", 45, 1001);
    open("gui20Init");
    tap("武魂碎片");
    press("use");
    EXPECT_TRUE(sees("强化武魂")) << screen();
}

TEST_F(Forge, FragmentsInTheTownsBagLeadToTheirHero) {
    give("mMapMgr", "honorPve", 3, 1020);
    give("mCardMgr", "DataID", 50300004, 1003);
    for (int64_t fragment : {510002, 510003, 510024}) give("mPackageMgr", "Count", 1, fragment);
    open("gui20Init");
    tap("周瑜碎片");
    press("use");
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("gui30Table.gamelayer") && gui30Data->cardUUID == 1003);
    open("gui20Init");
    tap("司马懿碎片");
    EXPECT_TRUE(sees("行军中开启") && !driver.tap("use")) << "the town can't recruit this hero";
    tap("黄忠碎片");
    press("use");
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("gui07Table.gamelayer")) << screen();
}

TEST_F(Forge, TreasureShopSellsTheRowThatWasTapped) {
    give("mBasicInfo", "Recharge", VipLevelCostData[7]);
    open("TreasureLayer_init");
    press("tab3");
    auto sold = [](int64_t place) {
        return GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_2 + place)->Flag[OFFER_SOLD];
    };
    tap("SMGui04_04");
    EXPECT_TRUE(sees("钻石不足"));
    give("mBasicInfo", "Gold", 1000);
    press("buy");
    EXPECT_TRUE(sold(1) && !sold(2));
    press("buy");
    EXPECT_TRUE(sold(2)) << "the second offer has moved up";
    give("mBasicInfo", "Gold", 1);
    press("SMGui04_04");
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_FALSE(sold(1) || sold(2));
}

struct ForgeServer : ServerTest {
    ForgeServer() {
        const int64_t places = player->freeItemPlaces();
        server->give(player->id, "mMapMgr", "honorPve", 3, 2001);
        EXPECT_EQ(player->freeItemPlaces(), places);
        sword = player->cards[1001].ItemID[0];
    }
    int64_t sword;
};

TEST_F(ForgeServer, RefusesWithTheForgesCodes) {
    basic().Money = 49;
    EXPECT_EQ(ask(SYS_ITEM, "LvUp", sword), 3);
    basic().Money = 1000000;
    EXPECT_NE(ask(SYS_ITEM, "QualityUp", sword), 0) << "not at its cap yet";
    EXPECT_EQ(ask(SYS_ITEM, "LvUpToMax", sword), 0);
    EXPECT_EQ(ask(SYS_ITEM, "LvUp", sword), 4);
    EXPECT_EQ(ask(SYS_ITEM, "QualityUp", sword), 9);
    EXPECT_NE(ask(SYS_ITEM, "Wash", sword, 1, Value{true, true, true}), 0) << "below star 3";
    EXPECT_NE(ask(SYS_ITEM, "decompose", Value::array({sword})), 0);
    EXPECT_NE(ask(SYS_BASIC, "setWorkTreasure", 1, 10010100), 0);
    EXPECT_EQ(ask(SYS_BASIC, "setWorkTreasure", 4, 0), 1);

    player->addGoods(FORGE_ESSENCE, 2);
    player->cards[1001].Level = 34;
    EXPECT_NE(ask(SYS_ITEM, "SuitLvUp", sword, 1001, 0), 0);
    player->cards[1001].Level = 35;
    EXPECT_EQ(ask(SYS_ITEM, "SuitLvUp", sword, 1001, 0), 0);
    EXPECT_EQ(player->goodsCount(FORGE_ESSENCE), 0);

    player->items[sword].Quality = 25, player->items[sword].DataID = 10010106, player->items[sword].SuitLV = 6;
    EXPECT_EQ(ask(SYS_ITEM, "QualityUp", sword), 5);
    EXPECT_EQ(ask(SYS_ITEM, "StarUp", sword), 6);
    EXPECT_EQ(ask(SYS_ITEM, "SuitLvUp", sword, 1001, 0), 7);
}

TEST_F(ForgeServer, EachLockDoublesAWashAndWaitingRowsCostNothing) {
    player->items[sword].DataID = 10010105;
    player->items[sword].Refine[0] = "15/400";
    player->addGoods(WASH_STONE, 24);
    basic().Money = 24000;
    EXPECT_EQ(ask(SYS_ITEM, "Wash", sword, 1, Value{false, false, true}), 0);
    EXPECT_EQ(basic().Money + player->goodsCount(WASH_STONE), 0);
    EXPECT_EQ(ask(SYS_ITEM, "Wash", sword, 5, Value{true, true, true}), 0);
    EXPECT_EQ(extra["Num"], 1);
    EXPECT_EQ(player->tasks[AchieveID(17)].Have, 1) << "an achievement counts what was paid";
    EXPECT_NE(ask(SYS_ITEM, "SaveWashResult", sword, 2), 0);
    EXPECT_EQ(ask(SYS_ITEM, "SaveWashResult", sword, 1), 0);
    EXPECT_EQ(player->items[sword].Refine[0], "15/400");
    EXPECT_NE(player->items[sword].Refine[2], "");
}

TEST_F(ForgeServer, TheForgesPiecesComeAndGoWithTheirHero) {
    const size_t before = player->items.all().size();
    const int64_t hero = player->addCard(50300005).UUID;
    outfitHeroes(*player);
    EXPECT_EQ(player->items.all().size(), before + 6);
    player->cards.remove(hero);
    outfitHeroes(*player);
    EXPECT_EQ(player->items.all().size(), before);
}

}  // namespace
