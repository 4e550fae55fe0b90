// Tests the dialogs that sell gold coins, stamina and skill points for diamonds, and the server's own prices.
#include "dialogs/purchases.h"

#include "home/town/dungeon_mgr.h"
#include "profile/vip_tables.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_requests.h"
#include "shop/prices.h"
#include "tests/game_test.h"
#include "ui/confirm.h"

namespace {

struct Purchases : GameTest {
    void SetUp() override { enterGame(); }
    void buyCoins(const char* button) { tap(button), tap("确定"); }
    void closeAndOpen() {
        tap("close");
        ShowBuyMoneyTip();
        pass(.2);
    }
};

TEST_F(Purchases, BuyGoldCoinsAsFarAsDiamondsAndTheDayReach) {
    give("mBasicInfo", "Gold", 2500);
    ShowBuyMoneyTip();
    pass(.1);
    EXPECT_TRUE(sees("点金一次") && !sees("点金1次"));
    give("mBasicInfo", "Gold", 7505);
    const int64_t before = basic().Money, one = moneyForGold(basic().RoleLV);
    tap("many");
    EXPECT_TRUE(sees("是否花费钻石点金3次？") && sees("7500"));
    EXPECT_EQ(basic().Gold, 7505);
    tap("确定");
    pass(2);
    EXPECT_EQ(basic().Gold, 5);
    const int64_t gained = basic().Money - before;
    EXPECT_GE(gained, 3 * one);
    EXPECT_EQ(gained % one, 0);  // some purchases of gold coins bring twice or three times as much
    EXPECT_TRUE(sees("2/5"));
    tap("点金一次");
    EXPECT_TRUE(sees("钻石不足,还需2495钻石"));
    tap("取消");
    give("mBasicInfo", "Gold", 20000);
    buyCoins("many");
    pass(2);
    EXPECT_TRUE(sees("0/5"));
    tap("点金一次");
    EXPECT_TRUE(sees("VIP1可增加次数"));
}

// Players who lack coins tap 确定, and 点金手 opens. Further taps in the same place must buy nothing.
TEST(PurchasesOnAnyScreen, TakeNoDiamondsWhereTheQuestionBeforeWasAnswered) {
    struct Player : GameTest {
        explicit Player(Size pixels) : GameTest(pixels) {}
        void TestBody() override {
            enterGame();
            give("mBasicInfo", "Gold", 9000);
            ShowNoMoneyTip(1);
            pass(.5);
            const Vec2 answer = EnterTip->child("ok1")->boundsInScene().centre();
            for (int taps = 0; taps < 4; ++taps) driver.touch(answer), pass(1);
            EXPECT_TRUE(sees("点金手"));
            EXPECT_EQ(basic().Gold, 9000);
        }
    };
    for (Size pixels : {Size{640, 960}, {640, 1136}}) Player(pixels).TestBody();
}

TEST_F(Purchases, KeepTheHistoryWhenTheDialogClosesAtOnce) {
    give("mBasicInfo", "Gold", 20000);
    ShowBuyMoneyTip();
    buyCoins("many");
    pass(.1);
    closeAndOpen();
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("buyMoneyRecordEndIndex"), 5);
    EXPECT_FALSE(sees("今日尚未点金"));
}

TEST_F(Purchases, KeepTheLastTenOfADay) {
    give("mBasicInfo", "Gold", 100000);
    give("mBasicInfo", "Recharge", 10000000);
    ShowBuyMoneyTip();
    for (int turn = 0; turn < 2; ++turn) {
        buyCoins(turn == 0 ? "many" : "点金一次");
        pass(4);
    }
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("buyMoneyRecordStartIndex"), 2);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("buyMoneyRecordEndIndex"), 1);
}

TEST_F(Purchases, CostWhatTheServerSays) {
    give("mBasicInfo", "Gold", 1000);
    const BasicRecord before = basic();
    GetBasicInfo().BuyMoneyWithGold({{{"cost", 1}, {"get", 900000}, {"flag", 1}}});
    GetBasicInfo().BuyStaminaWithGold(500, 1);
    GetBasicInfo().BuySkillPointWithGold(20, 0);
    GetBasicInfo().UseStaminaBottle(1);
    pass(1);
    EXPECT_EQ(basic().Gold, before.Gold);
    EXPECT_EQ(basic().Money, before.Money);
    EXPECT_EQ(basic().Stamina, before.Stamina);
    EXPECT_EQ(basic().SkillPoint, before.SkillPoint);
}

TEST_F(Purchases, GiveStaminaOnTopOfAFullCountAndFromBottles) {
    give("mBasicInfo", "Gold", 1000);
    give("mPackageMgr", "Count", 2, 540005);
    const int64_t full = basic().Stamina;
    ShowBuyStaminaTip();
    tap("购买");
    EXPECT_TRUE(sees("活动中有免费体力可领，仍要购买吗？")) << "at noon, a meal gives as much";
    EXPECT_EQ(basic().Gold, 1000);
    tap("确定");
    pass(1.2);
    EXPECT_EQ(basic().Gold, 975);  // the first purchase of a day costs half
    EXPECT_EQ(basic().Stamina, full + 60);
    tap("使用");
    pass(.2);
    EXPECT_EQ(basic().Stamina, full + 70);
    EXPECT_TRUE(sees("X1"));
    pass(1);
    tap("购买");
    EXPECT_TRUE(sees("VIP1可增加次数"));
}

TEST_F(Purchases, AReachedLimitNamesTheVipLevelThatRaisesIt) {
    give("mBasicInfo", "Gold", 1000);
    GetDailyStamina(1);
    pass(.2);
    ShowBuyStaminaTip();
    tap("购买");
    pass(1.2);
    tap("购买");
    EXPECT_TRUE(sees("通关第11关"));
    tap("go");
    EXPECT_TRUE(sees("0/1")) << "a stage can't be recharged";
    give("mBasicInfo", "Recharge", VipLevelCostData[2]);
    EXPECT_TRUE(sees("2/3"));
    give("mBasicInfo", "Recharge", 0);
    driver.back();
    for (int n = 0; n < 2; ++n) {
        ShowBuySkillPointTip();
        tap("购买");
        pass(.3);
    }
    EXPECT_TRUE(sees("VIP2可增加次数") && sees("还需充值钻石 60"));
}

TEST_F(Purchases, APurchaseAndTheReturnKeyCloseTheSkillPointWindow) {
    give("mBasicInfo", "Gold", 70);
    const int64_t before = basic().SkillPoint;
    ShowBuySkillPointTip();
    driver.back();
    EXPECT_FALSE(sees("需要花费"));
    ShowBuySkillPointTip();
    EXPECT_TRUE(sees("需要花费：50钻石"));
    tap("购买");
    pass(.2);
    EXPECT_FALSE(sees("需要花费"));
    EXPECT_EQ(basic().Gold, 20);
    EXPECT_GE(basic().SkillPoint, before + 20);
}

TEST_F(Purchases, ShortenADungeonsKillOnceADay) {
    give("mBasicInfo", "Gold", 120);
    give("mBasicInfo", "RookieStepNew", 9991109);
    give("mDungeonMgr", "EnemyIndex", 1, 1004);
    give("mDungeonMgr", "EnemyEndTime", gameTime() + 600, 1004);
    for (int64_t left : {20, 20}) {
        showCutTimeTip(1004);
        pass(.3);
        tap("确定");
        pass(.3);
        EXPECT_EQ(basic().Gold, left);
    }
    EXPECT_TRUE(sees("钻石不足,还需80钻石"));
    EXPECT_LE(GetDungeon().getUnit(1004)->EnemyEndTime, gameTime());
}

}  // namespace
