// Tests purchases for money, and payments that wait on the device for the server.
#include "shop/recharge.h"
#include "server/server.h"

#include "engine/director.h"
#include "home/town/dungeon_rules.h"
#include "home/town/dungeon_speed_up.h"
#include "host/clock.h"
#include "login/launcher.h"
#include "net/channels.h"
#include "profile/cooldown.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "server/pocket_money.h"
#include "shop/purchase.h"
#include "shop/receipts.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {
std::string stored() { return LuaUserDefault.getStringForKey("receipt"); }
}  // namespace

TEST_F(GameTest, APaymentIsCreditedAndItsReceiptGoes) {
    enterGame();
    pass(3);  // waits until the messages at the start have gone
    const int64_t gold = basic().Gold;
    open("RechargeOrBuyMontyCard", 3);
    EXPECT_TRUE(sees("¥6.00"));
    tap("cancel");
    EXPECT_TRUE(sees("支付失败"));
    EXPECT_EQ(stored(), "");

    for (int64_t more : {120, 60}) {  // the first purchase of each amount of diamonds gives twice as many
        const int64_t before = basic().Gold;
        open("RechargeOrBuyMontyCard", 3);
        tap("pay");
        pass(.5);
        EXPECT_EQ(basic().Gold - before, more);
        EXPECT_EQ(stored(), "");
    }
    EXPECT_EQ(basic().Recharge, 180);
    EXPECT_EQ(basic().Gold, gold + 180);
    EXPECT_EQ(GetTaskMgr().getUnit(AchieveID(11))->Have, 180) << "the achievement for diamonds counts bought ones";
    EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), 3000 - 2 * 600);
    give("mCooldownMgr", "Flag1", 2 * 6800, COOL_POCKET_MONEY);

    // A new month card has all its days, although the player last used an earlier card 20 days ago.
    give("mBasicInfo", "Card1Time", 1715745600 - 20 * 86400);
    open("RechargeOrBuyMontyCard", 1);
    tap("pay");
    pass(.5);
    EXPECT_EQ(GetMonthCardCount()[0], 30);
    give("mBasicInfo", "Card1Count", 61);
    open("RechargeOrBuyMontyCard", 1);
    EXPECT_TRUE(sees("月卡天数不能超过90天"));
}

TEST_F(GameTest, AHigherVipLevelAddsDungeonSpeedUpsToTheSameDay) {
    enterGame();
    pass(3);                                      // waits until the messages at the start have gone
    give("mBasicInfo", "HistoryMaxMap", 100012);  // gives the player VIP level 1
    give("mDungeonMgr", "DungeonStatus", DUNGEON_OPEN, 1001);
    showSpeedLayer(1001);
    tap("60分钟");
    until("今日剩余 0/60 分钟", 2);
    open("RechargeOrBuyMontyCard", 3);
    tap("pay");
    until("今日剩余 60/120 分钟", 2);
}

TEST_F(GameTest, PocketMoneyGrowsEachDayAndLimitsPurchases) {
    enterGame();
    pass(3);
    EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), 3000);
    for (int days : {1, 5}) {  // the days that pass until the player comes back
        const int64_t before = valueOfEvent(COOL_POCKET_MONEY);
        hostClock.advance(days * ONE_DAY_SEC);
        pass(30);
        EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), before + 600);
    }

    const int64_t gold = basic().Gold;
    open("RechargeOrBuyMontyCard", 5);
    EXPECT_TRUE(sees("零花钱 ¥42.00，不够付")) << screen();
    EXPECT_FALSE(director().overlay()->child<Button>("pay")->enabled);
    hostClock.advance(ONE_DAY_SEC);
    pass(2);
    EXPECT_TRUE(sees("零花钱 ¥48.00，不够付")) << screen();
    tap("cancel");
    EXPECT_TRUE(sees("支付失败"));
    pass(3);

    // Another device has spent the pocket money while the payment sheet was open.
    open("RechargeOrBuyMontyCard", 4);
    EXPECT_TRUE(sees("付后还剩 ¥18.00")) << screen();
    pocketMoney(*game.server->player(g_client.GetPlayerId())) = 2999;
    tap("pay");
    pass(1);
    EXPECT_EQ(basic().Gold, gold);
    EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), 2999);
    EXPECT_EQ(stored(), "") << "such a receipt isn't sent again";
}

TEST_F(GameTest, EachChannelPaysThroughItsOwnServices) {
    enterGame();
    give("mCooldownMgr", "Flag1", 10000, COOL_POCKET_MONEY);
    struct Case {
        int channel;
        const char* picked;  // the payment method to tap; none if the payment starts at once
        PayType service;
    };
    const Device own = device();
    for (auto [channel, picked, service] : {Case{CHANNEL_PACKAGE_OSTREL, nullptr, PAY_OSTREL},
                                            {CHANNEL_PACKAGE_YYB, nullptr, PAY_ALIPAY},
                                            {CHANNEL_PACKAGE_TAPTAP, "支付宝", PAY_ALIPAY},
                                            {CHANNEL_PACKAGE_IOS, nullptr, PAY_APP_STORE},
                                            {CHANNEL_PACKAGE_IOS_PXramu, "爱贝支付", PAY_IPAY},
                                            {CHANNEL_PACKAGE_IOS_PXtivo, "App Store", PAY_APP_STORE}}) {
        SCOPED_TRACE(channel);
        Device other = own;
        other.package = packageOf(channel);
        other.ios = other.package.empty();
        setDevice(other);
        channelPackageID = channel;
        const int64_t gold = basic().Gold;
        open("RechargeOrBuyMontyCard", 3);
        EXPECT_EQ(sees("选择支付方式"), picked != nullptr);
        if (picked) tap(picked);
        int64_t credited = 0;
        handleBuy.fillOnce([&](int64_t, const Value& answer) { credited = integer(field(answer, "payType")); });
        tap("pay");
        pass(.5);
        EXPECT_EQ(credited, service);
        EXPECT_GE(basic().Gold, gold + 60);
    }
    handleBuy.clear();
    setDevice(own);
}

TEST_F(GameTest, APaymentOutlivesALostConnection) {
    enterGame();
    const int64_t gold = basic().Gold;
    open("RechargeOrBuyMontyCard", 3);
    game.server->stop();
    tap("pay");
    pass(3);
    EXPECT_EQ(basic().Gold, gold);
    const std::string waiting = stored();
    EXPECT_NE(waiting, "");

    ASSERT_TRUE(game.server->start());
    pass(60);
    open("RechargeOrBuyMontyCard", 3);
    EXPECT_TRUE(sees("当前存在未交易成功订单"));
    tap("确定");
    pass(1);
    EXPECT_EQ(basic().Gold, gold + 120);
    EXPECT_EQ(stored(), "");

    // A receipt that was already paid changes nothing the second time.
    LuaUserDefault.setStringForKey("receipt", waiting);
    EXPECT_EQ(checkLocalReceipt(), RECEIPT_WAITS);
    pass(.5);
    tap("确定");
    pass(1);
    EXPECT_EQ(basic().Gold, gold + 120);
    EXPECT_EQ(stored(), "");
}

TEST_F(GameTest, AShopClosesDespiteAnUnsettledPayment) {
    enterGame();
    pass(3);  // waits until the messages at the start have gone
    const std::string unsettled = "<<<#<3>#!<1>!-<255>-@<D-100-00000001>@R>>>";
    for (auto [shop, cross] : {std::pair("gui51Init", "QVMenu51_01"), std::pair("gui71Init", "Gui71Close")}) {
        const size_t windows = mGuiMgr.size();
        open(shop, 0);
        LuaUserDefault.setStringForKey("receipt", unsettled);
        tap(cross);
        EXPECT_EQ(mGuiMgr.size(), windows) << shop << "\n" << screen();
        LuaUserDefault.setStringForKey("receipt", "");
    }
}

TEST_F(GameTest, OnlyRecordsThatCanNotBeReadAreDropped) {
    const std::string whole = "<<<#<3>#!<1>!-<255>-@<D-100-00000001>@R>>>", bare = "<<<#<4>#!<6>!@<E>@a-<7>-b>>>";
    struct Case {
        std::string stored;
        ReceiptState state;
        int64_t row, channel;
        std::string left;
    };
    const Case cases[] = {
        {"", RECEIPT_NONE, 0, 0, ""},
        {"rubbish", RECEIPT_DAMAGED, 0, 0, ""},
        {whole, RECEIPT_WAITS, 3, 255, whole},
        {bare + whole, RECEIPT_WAITS, 4, 0, bare + whole},
        {"<<<#<x>#!<1>!@<D>@R>>>" + whole, RECEIPT_WAITS, 3, 255, whole},
        {"<<<@<D>@R>>>", RECEIPT_DAMAGED, 0, 0, ""},
    };
    for (auto& [text, state, row, channel, left] : cases) {
        LuaUserDefault.setStringForKey("receipt", text);
        EXPECT_EQ(checkLocalReceipt(), state) << text;
        auto oldest = oldestReceipt();
        EXPECT_EQ(oldest ? oldest->row : 0, row) << text;
        EXPECT_EQ(oldest ? oldest->channel : 0, channel) << text;
        EXPECT_EQ(stored(), left);
    }
    LuaUserDefault.setStringForKey("receipt", bare + whole);
    resetReceipt(3);
    EXPECT_EQ(stored(), bare + whole);
    resetReceipt(1);
    EXPECT_EQ(stored(), whole);
    EXPECT_EQ(oldestReceipt()->receipt, "R");
}
