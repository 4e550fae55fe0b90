// The windows over the match-3 map, and paying for what they sell.
#include "puzzle/windows/windows.h"

#include "engine/director.h"
#include "engine/files.h"
#include "host/clock.h"
#include "host/data_folder.h"
#include "host/settings.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "net/connection.h"
#include "net/remote_config.h"
#include "profile/cooldown.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/sign_in_requests.h"
#include "puzzle/windows/slide_control.h"
#include "runtime/user_default.h"
#include "server/answers/mails.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/mall.h"
#include "shop/pocket_money.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace puzzle {

class PuzzleWindows : public PuzzleGameTest {
protected:
    PuzzleWindows() {
        enterPuzzle();
        give("mBasicInfo", "Gold", 0);
        give("mCooldownMgr", "Flag1", 100000, COOL_POCKET_MONEY);
    }
    void holdPhone(bool ios, int simState) {
        Device phone = device();
        phone.ios = ios;
        phone.simState = simState;
        setDevice(phone);
    }
    void confirmPayment() {
        tap("pay");
        pass(3);
    }
    void buyByPhone(int product, const std::string& tag = "") {
        open("buyTheDiamond", product, tag);
        tap("话费支付");
        confirmPayment();
    }
    void write(const std::string& field, const std::string& words) {
        director().scene()->child<TextField>(field)->text = words;
    }
    void expectTip(const std::string& button, const std::string& words) {
        tap(button);
        until(words, 3);
        pass(1.5);
    }
    void winLastWeek() {
        give("mBasicInfo", "MaxMap", 1031);
        const int64_t end = endOfSeason(serverNow()) - 7 * ONE_DAY_SEC;
        game.server->player(g_client.GetPlayerId())->notes["roadWeeks"][std::to_string(end)] = 9000000;
    }
    static int64_t held(int64_t item) { return GetPackageMgr().getItemCount(item); }
};

TEST(PuzzlePayment, ChannelSimCardAndPriceChooseWhoCollects) {
    const std::vector<std::tuple<const char*, int, int, Biller, const char*, const char*>> cases{
        {"", -1, 3, BILLER_PLATFORM, "1003", "30000000000003"},
        {"", -1, 5, BILLER_UNICOM, "-3", "005"},
        {"Single3Net", 1, 3, BILLER_PLATFORM, "1003", "30000000000003"},
        {"Single3Net", 1, 6, BILLER_UNICOM, "-3", "006"},
        {"Single3Net", 3, 3, BILLER_TELECOM, "-2", "TOOL03"},
        {"Single3Net", 2, 3, BILLER_UNICOM, "-3", "003"},
        {"Single2Net", 3, 3, BILLER_UNICOM, "-3", "003"},
        {"Unicom3Net", 1, 28, BILLER_UNICOM, "1028", "028"},
    };
    for (auto [channel, sim, product, biller, payId, code] : cases) {
        const CarrierBill bill = billFor(product, channel, sim);
        EXPECT_EQ(std::tuple(bill.biller, bill.payId, bill.payCode), std::tuple(biller, payId, code))
            << channel << " " << sim << " " << product;
    }
}

TEST_F(PuzzleWindows, FriendsApplicationsAreAcceptedOrRefused) {
    ServerPlayer& player = *game.server->player(g_client.GetPlayerId());
    const size_t friends = player.friends.all().size();
    for (int place : {30, 31}) sendMailFrom(*game.server->population.simulated(place), player, MAIL_TYPE_FRIEND);
    game.server->keep();
    open("PuzzleWin06_init");
    until("想和您成为好友", 1);
    tap("拒绝");
    until([&] { return player.mails.all().size() == 1; });
    tap("同意");
    until("没有新邮件", 1);
    EXPECT_EQ(player.friends.all().size(), friends + 1);
}

TEST_F(PuzzleWindows, ACarriersPaymentBringsItsProductAndCountsAgainstThePhoneBill) {
    settings().set("Channel", "Single3Net");
    for (int sim : {3, 2}) {
        holdPhone(false, sim);
        open("buyTheDiamond", 4);
        confirmPayment();
    }
    EXPECT_EQ(basic().Gold, 3 * 270);
    EXPECT_EQ(flagOfEvent(COOL_PUZZLE_VALUES, PayCount), 50);

    settings().remove("Channel");
    open("buyTheDiamond", 3);
    EXPECT_TRUE(sees("超出话费支付限额")) << "50 of the day's 60 yuan are spent";
}

TEST_F(PuzzleWindows, APaymentWithoutAConnectionBringsItsProductOnceThereIsOne) {
    open("buyTheDiamond", 4);
    tap("话费支付");
    game.server->stop();
    confirmPayment();
    EXPECT_EQ(basic().Gold, 0);
    game.server->start();
    until([this] { return basic().Gold > 0; }, 60);
    pass(5);
    EXPECT_EQ(basic().Gold, 2 * 270) << "the first purchase counts double";
}

TEST_F(PuzzleWindows, EveryProductBringsSomethingOrIsNotSold) {
    for (int unsold : {8, 16, 17, 20, 30, 31, 32, 40}) {
        open("buyTheDiamond", unsold);
        EXPECT_TRUE(sees("购买失败！") && !sees("支付方式")) << unsold;
        pass(1.5);
    }
    give("mBasicInfo", "Stamina", 1);
    buyByPhone(26, "BuyStamina");
    EXPECT_EQ(std::tuple(currentEnergy(), basic().Gold), std::tuple(30, 0));
    buyByPhone(36, "WeekendAct");
    EXPECT_EQ(flagOfEvent(COOL_STARWAR, 1), 2);
    buyByPhone(34);
    EXPECT_EQ(std::tuple(highestPass(), basic().Gold), std::tuple(1, 0));
    for (int product : {31, 34}) {
        open("buyTheDiamond", product, "3");
        EXPECT_FALSE(sees("支付方式")) << product << " would bring nothing";
    }
}

TEST_F(PuzzleWindows, TheSecondPassBringsANoticeAndStartsTheOneDayOffer) {
    open("win08_init", 3);
    EXPECT_TRUE(sees("见面礼") && !sees("剩余时间")) << screen();
    buyByPhone(23);
    EXPECT_TRUE(sees("开通成功")) << screen();
    tap("确定");
    until("剩余时间：23:59:5", 2);
    open("buyTheDiamond", 23);
    EXPECT_FALSE(sees("支付方式")) << "a member would pay for nothing";
}

TEST_F(PuzzleWindows, TheSignInStaysOpenDuringItsShowcase) {
    open("win23_init");
    bigrewardani();
    tap("XCmenuhomepageSelector23_02");
    driver.back();
    until("再签到28天可领取", 4);
    driver.back();
    EXPECT_FALSE(sees("每日签到"));
}

TEST_F(PuzzleWindows, TapsInOnePlaceSignInAndCloseTheWindowWithoutAPrice) {
    give("mBasicInfo", "Gold", 100);
    give("mCooldownMgr", "Flag" + std::to_string(DailyMask + 1), 1, COOL_PUZZLE_VALUES);
    give("mCooldownMgr", "Flag" + std::to_string(DailyWeek + 1), dayNumber(gameTime()) - 3, COOL_PUZZLE_VALUES);
    open("win23_init");
    const Vec2 place = director().scene()->child("sign")->boundsInScene().centre();
    driver.touch(place);
    pass(2);
    EXPECT_TRUE(isSignedToday() && sees("补签")) << screen();
    driver.touch(place);
    pass(.5);
    EXPECT_FALSE(sees("每日签到"));
    EXPECT_EQ(basic().Gold, 100);
}

TEST_F(PuzzleWindows, TheMapShowsASignInsOfferUnlessAWindowIsOpen) {
    constexpr int64_t PACK = 140000006;
    give("mBasicInfo", "MaxMap", 1031);
    GetCooldownMgr().AddCoolDownInfo(joinedId(COOL_EVENT_ITEM_TIME_SALE, getIDWithDataId(PACK)), COOLDOWN_SEC, 3600);
    LuaUserDefault.setIntegerForKey("isOpenVIPgiftNEW", 0);  // the map hasn't shown today's offer yet
    open("win23_init");
    dailyCallback(0, {{"1", 1}, {"offer", PACK}});
    pass(2);
    refrshVIPgift(false);
    EXPECT_FALSE(sees("步数单品包"));
    tap("XCmenuhomepageSelector23_02");
    refrshVIPgift(false);
    EXPECT_TRUE(sees("步数单品包")) << screen();
}

TEST_F(PuzzleWindows, ATipDisappearsHoweverItsWindowWasOpened) {
    give("mBasicInfo", "MaxMap", 1031);
    give("mBasicInfo", "Stamina", 1);
    until("亲,领福利啦", 2);
    open("joinVip2");
    tap("XCmenu08_01");
    EXPECT_TRUE(!sees("亲,领福利啦") && sees("亲,签到有礼")) << screen();
    open("win23_init");
    tap("XCmenuhomepageSelector23_02");
    EXPECT_FALSE(sees("亲,签到有礼"));
}

TEST_F(PuzzleWindows, OnIosGiftsAndSinglePropsCostDiamondsButTheFirstGiftStillMoney) {
    holdPhone(true, -1);
    give("mBasicInfo", "Gold", 300);
    open("PuzzleGui04_1Init");
    expectTip("XCMenu04_02", "购买成功");
    EXPECT_EQ(std::tuple(basic().Gold, basic().MaxStamina), std::tuple(50, 50));
    open("win17_11_init", 110000003, kBuyItem, 1);
    expectTip("XCmenuhomepageSelector17_12", "购买成功");
    EXPECT_EQ(std::tuple(basic().Gold, held(110000003)), std::tuple(10, 3));
    open("gui04_3Init");
    tap("XCMenu04_06");
    pass(0.5);
    EXPECT_EQ(basic().Gold, 10);
    confirmPayment();
    EXPECT_EQ(basic().Gold, 40);
}

TEST_F(PuzzleWindows, DiamondsPaidForTooLateForTheirOfferAreKept) {
    const auto payLater = [this](double seconds) {
        hostClock.advance(seconds);
        pass(2);
        until([] { return CheckNetConnected(); });
        const int64_t before = basic().Gold;
        tap("XCmenuhomepageSelector07_10");
        tap("话费支付");
        confirmPayment();
        EXPECT_GE(basic().Gold, before + 126) << screen();
    };
    give("mBasicInfo", "Stamina", 29);
    open("win27_25_init");
    tap("XCmenuhomepageSelector27_127");
    payLater(301);  // the last point of energy has come by itself

    const Calendar wednesday = calendarOf(gameTime());
    const int64_t midnight = timeOf({wednesday.year, wednesday.month, wednesday.day + 5, 0});
    hostClock.advance(double(midnight - 30 - gameTime()));
    pass(2);
    until([] { return CheckNetConnected(); });
    give("mBasicInfo", "Gold", 0);
    open("gui04_6Init");
    tap("XCMenu04_09");
    payLater(60);
    EXPECT_EQ(held(ENERGY_CUBE), 0) << "it would bring no endless energy on Monday";
}

TEST_F(PuzzleWindows, ClosingAGiftShowsTheOneBelowAndOpensNoOther) {
    open("gui04_6Init");
    openGift(VIP_GIFT);
    pass(0.5);
    tap("XCMenu04_01");
    pass(1);
    EXPECT_TRUE(sees("狂欢倒计时") && !sees("VIP礼包") && !sees("永久开通")) << screen();
}

TEST_F(PuzzleWindows, ASignInWithoutTheServerIsPaidAtOnceAndOnlyOnce) {
    const int64_t coins = basic().Money;
    open("win23_init");
    game.server->stop();
    until([] { return !CheckNetConnected(); });
    director().scene()->child<Button>("sign")->press();
    EXPECT_TRUE(until(isSignedToday, 10)) << screen();
    EXPECT_EQ(basic().Money, coins + 1000);

    game.server->start();
    EXPECT_TRUE(until([] { return g_client.GetLoginStatus() == NET_OK; }, 60));
    pass(1);
    EXPECT_EQ(std::tuple(isSignedToday(), basic().Money), std::tuple(true, coins + 1000));
    game.reopen(60);
    until("开始游戏");
    tap("开始游戏");
    until(isMapOpen);
    pass(1);
    EXPECT_EQ(std::tuple(isSignedToday(), basic().Money), std::tuple(true, coins + 1000));
}

TEST_F(PuzzleWindows, PurchasesTheServerNeverGotAreUndoneByAReconnection) {
    constexpr int64_t HAMMER = 110000003;
    give("mBasicInfo", "Gold", 43);
    GetPackageMgr().addTempItem(HAMMER + 100, 2);
    game.server->stop();
    until([] { return !CheckNetConnected(); });
    EXPECT_TRUE(GetPackageMgr().buyItemInGame(HAMMER, 1, 1007));
    GetCooldownMgr().AddCoolDownInfo(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, 3600);
    game.server->start();
    EXPECT_TRUE(until([] { return CheckNetConnected(); }, 60));
    pass(2);
    EXPECT_EQ(std::tuple(basic().Gold, held(HAMMER)), std::tuple(43, 2)) << "a level's temporary pieces stay";
    EXPECT_FALSE(runningEvent(COOL_EVENT_STAMINA_BUY_INFINITE));
}

TEST_F(PuzzleWindows, TheChampionsWordsAreCheckedAndKept) {
    winLastWeek();
    open("showLastWeekActResult");
    EXPECT_FALSE(sees("献花"));
    expectTip("发表感言", "您还未输入获奖感言哦！");
    write("ownWords", "1+1=2");
    expectTip("发表感言", "您的感言中有非法字符！");
    write("ownWords", "承让了");
    expectTip("发表感言", "提交成功");
    open("showLastWeekActResult");
    EXPECT_TRUE(sees("承让了") && sees("(累计获1次此殊荣)")) << screen();
}

TEST_F(PuzzleWindows, TheChampionIsShownOnceTheWeekHasEnded) {
    winLastWeek();
    const Calendar wednesday = calendarOf(gameTime());
    for (int hour : {4, 5}) {
        hostClock.advance(double(timeOf({wednesday.year, wednesday.month, wednesday.day + 5, hour, 30}) - gameTime()));
        pass(1);
        until([] { return CheckNetConnected(); });
        refreshLWAR();
        EXPECT_EQ(bool(director().scene()->find("champion")), hour == 5);
    }
}

TEST_F(PuzzleWindows, TheMonthlyActivityHasARankingWithoutPhoneCredit) {
    const auto comeBackAfter = [this](int days) {
        game.reopen(days * double(ONE_DAY_SEC));
        until("开始游戏");
        tap("开始游戏");
        until(isMapOpen);
        winLastWeek();
        offerLimitActivity();
        pass(0.5);
    };
    comeBackAfter(22);  // the player comes back on the 6th of June, while the monthly activity runs
    EXPECT_TRUE(sees("星际排名赛") && !sees("活动排名")) << screen();
    comeBackAfter(3);
    until("榜上留名");
    EXPECT_TRUE(sees("不发放话费") && !director().scene()->find("phone")) << screen();
}

TEST_F(PuzzleWindows, ARankingWithoutAnAnswerIsGivenUpAfterAWhile) {
    // The server has no ranking for levels of activities, so it won't answer.
    director().scene()->add(win29_init(ENERGY_LEVEL));
    pass(1);
    EXPECT_TRUE(sees("正在获取排名…"));
    pass(4.2);
    EXPECT_TRUE(sees("暂时无法获取排名")) << screen();
}

TEST_F(PuzzleWindows, AnInvitationCarriesThePlayersId) {
    open("win0503_init");
    tap("发出邀请");
    EXPECT_EQ(Value::parse(readFile(dataPath("shares/message.json")).value())["extension"],
              R"({"ver":"1","id":")" + std::to_string(g_client.GetPlayerId()) + R"("})");
}

TEST_F(PuzzleWindows, AFoundPlayerCanOnlyBeAskedOnce) {
    open("win0503_init");
    tap("查找玩家");
    tap("id");
    driver.type("80000007");
    tap("查找");
    pass(0.5);
    const auto ask = director().scene()->child("found")->child<Button>("add");
    EXPECT_TRUE(ask->enabled);
    ask->press();
    EXPECT_FALSE(ask->enabled);
}

TEST_F(PuzzleWindows, ASlidersThumbStaysBetweenItsEnds) {
    const auto layer = director().scene()->add(make<Node>(), 9000);
    const auto thumb = layer->add(at(make<Node>(), {0, 240}));
    thumb->size = {20, 20};
    Button left, right;
    handleSlippingControl(*layer, left, right, *thumb, 100, 60);
    driver.drag({100, 240}, {130, 240});
    EXPECT_NEAR(thumb->position.x, 130, .5);
    driver.drag({130, 240}, {300, 240});
    EXPECT_EQ(thumb->position.x, 160);
    left.onTap();
    EXPECT_EQ(thumb->position.x, 100);
}

}  // namespace puzzle
