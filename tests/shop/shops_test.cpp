// Tests the recharge screen with its gifts, the chests, the shops for each currency, and gift codes.
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "host/clock.h"
#include "host/desktop.h"
#include "items/code_words.h"
#include "items/package_mgr.h"
#include "profile/red_points.h"
#include "runtime/user_default.h"
#include "shop/older/town_shop.h"
#include "shop/pay_methods.h"
#include "shop/receipts.h"
#include "shop/recharge.h"
#include "shop/stock.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {
class ShopsTest : public GameTest {
protected:
    ShopsTest() {
        enterGame();
        pass(3);  // waits until the messages at the start have gone
    }
    // Waits until the last toast has gone, taps a button, and waits for the answer.
    void press(const std::string& words, int n = 1) {
        pass(2);
        tap(words, n);
        pass(.5);
    }
    void awaitRewards() {
        until("点击任意区域关闭");
        pass(7);
    }
};
}  // namespace

TEST_F(ShopsTest, ARechargeRaisesTheVipLevelAndItsGiftsPayOnce) {
    give("mBasicInfo", "Gold", 0);
    press("buyGold");
    EXPECT_FALSE(sees("3280钻石"));
    press("60钻石");
    press("pay");
    EXPECT_EQ(basic().Gold, 120);
    EXPECT_TRUE(sees("120/300"));

    const int64_t heroes = int64_t(GetCardMgr().units.size());
    press("QVMenu70_03");
    pass(2);
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("QVGui31.04")) << "the new hero steps forward";
    driver.back();
    awaitRewards();
    press("QVMenu70_03");
    EXPECT_EQ(int64_t(GetCardMgr().units.size()), heroes + 1);
    EXPECT_EQ(heldGoods(520013), 20);
    press("QVMenu70_01");

    press("VIP特权");
    press("QVMenu51_06");
    EXPECT_EQ(basic().Gold, 120);
    press("确定");
    EXPECT_EQ(basic().Gold, 120 - 60 + 20);
    EXPECT_EQ(heldGoods(510003), 20);
    awaitRewards();
    EXPECT_TRUE(sees("VIP2 特权") && sees("VIP1超值礼包")) << screen();
    press("QVMenu51_05");
    press("QVMenu51_06");
    EXPECT_TRUE(sees("VIP3才能购买")) << screen();
}

TEST_F(ShopsTest, TheVipWindowFollowsAMarchThatReachesTheFirstLevel) {
    open("gui51Init", 2);
    EXPECT_FALSE(sees("领取")) << screen();
    give("mBasicInfo", "HistoryMaxMap", 100012);
    pass(.1);
    EXPECT_TRUE(sees("领取")) << screen();
}

TEST_F(ShopsTest, AnAnswerRemovesOnlyItsOwnReceipt) {
    keepReceipt({3, PAY_APP_STORE, 0, "older", "waiting"});
    buyIAPCallback("forged", "diamonds.30", PAY_APP_STORE);
    pass(.5);
    ASSERT_TRUE(oldestReceipt());
    EXPECT_EQ(oldestReceipt()->receipt, "waiting");
    EXPECT_EQ(positionOfReceipt(receiptDigest("forged")), 0);

    open("gui51Init", 3);
    press("QVMenu51_01");
    EXPECT_FALSE(sees("VIP特权"));
    EXPECT_FALSE(oldestReceipt()) << "the receipt was sent when the screen closed";
}

TEST_F(ShopsTest, ThePickerShowsADiscountOnAlipayAlone) {
    zfbinit(PICK_DISCOUNT_OR_STORE, "60钻石", 6, 75);
    EXPECT_TRUE(sees("75折") && sees("¥4.50") && sees("App Store")) << screen();
    zfbinit(PICK_DISCOUNT_OR_WECHAT, "60钻石", 6, 80);
    EXPECT_TRUE(sees("8折") && sees("微信支付") && !sees("App Store")) << screen();
}

TEST_F(ShopsTest, ADrawTakesAKeyOrElseDiamonds) {
    give("mBasicInfo", "Gold", 279);
    press("商城");
    press("one1");
    EXPECT_TRUE(sees("所需钥匙或钻石不足"));

    give("mPackageMgr", "Count", 1, 520020);
    EXPECT_TRUE(sees("1/1") && GetIsShowRedPoint_Shop());
    press("one2");
    EXPECT_EQ(heldGoods(520020), 0);
    EXPECT_EQ(basic().Gold, 279);
    EXPECT_FALSE(GetIsShowRedPoint_Shop());
    awaitRewards();

    give("mBasicInfo", "ItemPackageNum", 1);
    press("one2");
    EXPECT_TRUE(sees("装备库已满")) << screen();
    EXPECT_FALSE(sees("点击任意区域关闭"));
    EXPECT_EQ(basic().Gold, 279);
    press("取消");

    give("mBasicInfo", "Gold", 280);
    press("one1");
    EXPECT_EQ(basic().Gold, 0);
}

TEST_F(ShopsTest, OffersSellOnceAndRenewForCoinsOrAtTheirHour) {
    give("mBasicInfo", "Money", 700);
    open("OtherShopLayer_init", 4);
    EXPECT_TRUE(sees("军团商店") && sees("下次刷新时间:18:00:00")) << screen();
    press("SMGui2001_01");
    press("SMGui2002_01");
    EXPECT_TRUE(sees("军团币不足"));
    give("mBasicInfo", "unionPoint", 100000);
    auto buy = [&] {
        press("SMGui2002_01");
        awaitRewards();
        EXPECT_TRUE(sees("已售罄"));
    };
    buy();
    EXPECT_LT(basic().unionPoint, 100000);

    for (auto [cost, shown] : {std::pair(200, "刷新成功"), {400, "刷新成功"}, {800, "金币不足"}}) {
        give("mBasicInfo", "Money", cost == 800 ? 0 : cost);
        press("立即刷新");
        EXPECT_TRUE(sees("本次刷新需消耗" + std::to_string(cost) + "金币"));
        press("确定");
        EXPECT_TRUE(sees(shown)) << screen();
        EXPECT_LT(basic().Money, 100);  // the player has paid; won fights still earn a few coins
        EXPECT_FALSE(sees("已售罄"));
    }

    press("SMGui2001_01");
    buy();
    give("mBasicInfo", "Money", 2000);
    press("立即刷新");
    hostClock.advance(6 * 3600);
    until("下次刷新时间:00:00:00", 90);
    EXPECT_TRUE(until([&] { return !sees("已售罄"); }, 1));
    press("确定");
    EXPECT_TRUE(sees("自动刷新") && basic().Money >= 2000) << "nobody pays for what the hour has just brought";
}

TEST_F(ShopsTest, AnOfferClosesWhenOtherGoodsTakeItsPlace) {
    struct Case {
        const char *shop, *goods;
        int number, stock;
    };
    for (const Case& one :
         {Case{"OtherShopLayer_init", "SMGui2001_01", 1, 3}, {"gui43Init", "QVMenu43_Click_CelllBtn", 3, 5}}) {
        open(one.shop, one.number);
        press(one.goods);
        EXPECT_TRUE(sees("拥有")) << screen();
        const auto offers = offersOf(one.stock);
        give("mCooldownMgr", "Flag1", offers[1].row.ID, offers[0].place);
        pass(.1);
        EXPECT_FALSE(sees("拥有")) << "the button would buy the new goods";
    }
}

TEST_F(ShopsTest, TheTownAsksBeforeItSellsAHeroWhoseFragmentsAreComplete) {
    constexpr int64_t ZHUGE_LIANG = 107002, FRAGMENTS = 510020;
    give("mBasicInfo", "Gold", 320);
    give("mPackageMgr", "Count", 100, FRAGMENTS);
    give("mCooldownMgr", "Flag1", ZHUGE_LIANG, stockEventOf(1) + 1);
    gui43Init();
    press("QVMenu43_Click_CelllBtn");
    press("QVMenu43_22");
    EXPECT_EQ(basic().Gold, 320);
    press("确定");
    EXPECT_EQ(basic().Gold, 0);
}

TEST_F(ShopsTest, TheTownsBlackShopNamesItsNextChange) {
    constexpr int JUNIOR_BLACK_SHOP = 7;
    gui43Init(JUNIOR_BLACK_SHOP);
    EXPECT_TRUE(sees("下次刷新 18:00")) << screen();
    hostClock.advance(13 * 3600);
    until("下次刷新 05:00", 90);
}

TEST_F(ShopsTest, ACodeIsCheckedPastedAndRedeemedOnce) {
    const std::string word(CODE_WORDS[0]);
    open("SMGui0129Init");
    press("SMGui0129_04");
    EXPECT_TRUE(sees("请输入兑换码"));
    for (auto [code, answer] : {std::pair("一二三四五六七八九", "兑换码最多24个字符"), {"nonsense", "兑换码有误"}}) {
        copyText(code);
        press("粘贴");
        press("SMGui0129_04");
        EXPECT_TRUE(sees(answer)) << screen();
    }
    copyText(" " + word + "\n");  // a gift code that was copied from a letter with the space around it
    press("粘贴");
    EXPECT_TRUE(sees(word)) << screen();
    give("mPackageMgr", "Count", 1, FIRST_CODE_GOODS);
    for (const char* answer : {"恭喜获得", "您已使用过该密令"}) {
        open("SMGui0129Init", word);
        press("粘贴");
        press("SMGui0129_04");
        EXPECT_TRUE(sees(answer)) << screen();
        pass(7);
    }
    copyText("");
}
