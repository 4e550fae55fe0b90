// Tests the main screen's tab of heroes: their temporary levels, which heroes are in the main line-up, and how many
// places it has.
#include "heroes/hero_layer.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct HeroLayer : GameTest {
    HeroLayer() { enterGame(); }
    void addHero(int64_t uuid, int64_t dataId, int64_t rests, int64_t advanced = 0) {
        give("mCardMgr", "DataID", dataId, uuid);
        give("mCardMgr", "isWork", rests, uuid);
        give("mCardMgr", "Advanced", advanced, uuid);
    }
    int64_t tempLevel() { return GetCardMgr().getUnit(1001)->TempLevel; }
};

TEST_F(GameTest, TemporaryLevelsCostTheRowOfTheNextLevel) {
    const auto& row = *Repository.Expend[8];
    coin three = coin::create(row.CardExpend[0], 3), four = coin::create(row.CardExpend[1], 3);
    EXPECT_LT(three.compareCoin(four), 0);
    EXPECT_EQ(getTempLevelupCost(3, 7, 1), three);
    EXPECT_EQ(getTempLevelupCost(4, 7, 1), four);
    coin two = three;
    two.addCoin(coin::create(Repository.Expend[9]->CardExpend[0], 3));
    EXPECT_EQ(getTempLevelupCost(1, 7, 2), two);
}

TEST_F(HeroLayer, NewIdleGoldEnablesTheLevelButton) {
    give("mCoinInfo", "coin", "0");
    tap("武将");
    EXPECT_FALSE(getLevelupMenuPoint()->enabled);
    give("mCoinInfo", "coin", "500");
    EXPECT_TRUE(getLevelupMenuPoint()->enabled);
    tap("等级＋1");
    pass(0.5);
    EXPECT_EQ(tempLevel(), 1);
    EXPECT_TRUE(sees("Lv.1"));
}

TEST_F(HeroLayer, ARedPointMarksAHeroWhomSkillBooksOrMedalsCanRaise) {
    give("mBasicInfo", "ReviveCount", 1);
    tap("武将");
    auto expectMarked = [this](bool marked) {
        pass(.2);
        EXPECT_EQ(getCardDetailMenuPoint()->parent()->find("point")->visible, marked);
    };
    for (int64_t held : {0, 1000, 0}) give("mPackageMgr", "Count", held, SKILL_BOOK), expectMarked(held > 0);
    for (int64_t held : {0, 1000}) give("mBasicInfo", "Cup", held), expectMarked(held > 0);
    addHero(1003, 50100010, 1);
    tap("休息(1)");
    expectMarked(false);
}

TEST_F(HeroLayer, ThreeTapsInARowOfferLargerSteps) {
    give("mCoinInfo", "coin", "9z,0");
    give("mCardMgr", "TempLevel", 1193, 1001);
    tap("武将");
    auto levelUp = getLevelupMenuPoint();
    for (int taps = 0; taps < 2; ++taps) levelUp->press(), pass(0.3);
    EXPECT_FALSE(sees("等级＋5"));
    levelUp->press(), pass(0.3);
    EXPECT_FALSE(sees("等级＋10"));
    tap("等级＋4");
    pass(0.3);
    EXPECT_EQ(tempLevel(), CardMaxTempLevel);
    EXPECT_TRUE(sees("已满级"));
}

TEST_F(HeroLayer, NewHeroesStandLastUntilTheTabIsShownAnew) {
    give("mCoinInfo", "coin", "9z");
    tap("武将");
    EXPECT_FALSE(sees("上阵(2/3)"));
    addHero(1003, 50400005, 0);
    EXPECT_TRUE(sees("上阵(2/3)"));
    for (int taps = 0; taps < 2; ++taps) getLevelupMenuPoint()->press(), pass(0.3);
    EXPECT_EQ(tempLevel(), 2) << "the first hero stays first, though the new one has more stars";
    tap("上阵(2/3)");
    getLevelupMenuPoint()->press(), pass(0.3);
    EXPECT_EQ(GetCardMgr().getUnit(1003)->TempLevel, 1);
}

TEST_F(HeroLayer, AHeldButtonOffersLargerStepsAndLocksTheDetails) {
    give("mCoinInfo", "coin", "9z");
    tap("武将");
    driver.hold("等级＋1", 2.2);
    EXPECT_FALSE(getCardDetailMenuPoint()->enabled);
    tap("等级＋100");
    EXPECT_EQ(tempLevel(), 101);
    pass(5.2);
    EXPECT_FALSE(sees("等级＋10"));
    EXPECT_TRUE(getCardDetailMenuPoint()->enabled);
}

TEST_F(HeroLayer, OnlyADifferentHeroCanTakeAFreePlace) {
    addHero(1003, 50300024, 1), addHero(1004, 50300005, 1), addHero(1005, 50300005, 1), addHero(1006, 50300005, 1, 1);
    tap("武将");
    tap("休息(4)");
    EXPECT_TRUE(sees("(X2)"));
    tap("上阵", 2);
    EXPECT_TRUE(sees("不能上阵相同名字的武将"));
    tap("上阵");
    pass(1.5);
    EXPECT_EQ(GetCardMgr().getUnit(1006)->isWork, 0);
    EXPECT_TRUE(sees("上阵(2/3)"));

    give("mBasicInfo", "MaxWorkCard", 2);
    tap("上阵", 2);
    EXPECT_TRUE(sees("上阵位已满，请增加上阵位"));
}

TEST_F(HeroLayer, TheReturnKeyLeadsBackToTheIdleTasks) {
    tap("武将");
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("CardLayer"));
    driver.back();
    pass(0.3);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("CardLayer"));
    EXPECT_TRUE(sees("自动收获"));
}

TEST_F(HeroLayer, TheNextPlaceInTheMarchIsForSale) {
    addHero(1003, 50300005, 0), addHero(1004, 50300033, 0), addHero(1005, 50300017, 0);
    give("mBasicInfo", "Gold", 1000);
    tap("武将");
    EXPECT_EQ(getAddWorkCountPoint(), nullptr);
    give("mBasicInfo", "MaxWorkCard", 4);
    CardLayerRefreshView();
    driver.drag({160, 60}, {160, 280});
    pass(1);
    tap("增加");
    tap("确定");
    pass(0.5);
    EXPECT_EQ(basic().MaxWorkCard, 5);
    EXPECT_EQ(basic().Gold, 600) << "the second price of the list";

    buyTreasurePlace();
    tap("确定");
    pass(0.5);
    EXPECT_EQ(basic().MaxWorkTreasure, 4);
    EXPECT_EQ(basic().MaxWorkCard, 5);
}

}  // namespace
