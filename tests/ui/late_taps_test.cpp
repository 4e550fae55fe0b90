// Tests taps that come just after the screen has changed. The player meant them for what was there before.
#include "dialogs/reward.h"
#include "dialogs/strength_change.h"
#include "engine/director.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "net/network_wait.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace {

NodePtr buttonOf(const std::string& handler, const NodePtr& node) {
    auto* button = dynamic_cast<Button*>(node.get());
    if (button && button->handler == handler) return node;
    for (auto& child : node->children())
        if (auto found = buttonOf(handler, child)) return found;
    return nullptr;
}

struct LateTaps : PuzzleGameTest {
    static NodePtr button(const std::string& handler) { return buttonOf(handler, director().scene()); }

    // Taps a button as soon as `appeared` returns true, which must not change `value`. A tap a second later must.
    // `driver.touch` taps once, while `tap` would repeat the tap until the game accepts it.
    template <class Value>
    void expectOnlyLaterTapWorks(const std::string& handler, const std::function<bool()>& appeared, Value value) {
        ASSERT_TRUE(until(appeared, 60)) << handler << screen();
        const auto before = value();
        const auto touch = [&] {
            const NodePtr found = button(handler);
            ASSERT_TRUE(found) << handler << screen();
            driver.touch(found->boundsInScene().centre());
        };
        touch();
        pass(1);
        EXPECT_EQ(value(), before) << "a late tap on " << handler;
        touch();
        EXPECT_TRUE(until([&] { return value() != before; }, 8)) << "a later tap on " << handler << screen();
    }

    // Taps each button with this handler, `above` its middle, and the same place again a second later. That must not
    // cost diamonds.
    void expectSecondTapsFree(const std::string& handler, double above, const std::function<void()>& openScreen) {
        give("mBasicInfo", "Gold", 9000);
        for (size_t n = 0, count = 1; n < count; ++n) {
            openScreen();
            pass(1);
            std::vector<Vec2> places;
            for (const NodePtr& node : driver.inReach())
                if (buttonOf(handler, node) == node) places.push_back(node->boundsInScene().centre() + Vec2{0, above});
            ASSERT_LT(n, places.size()) << handler << screen();
            count = places.size();
            for (int taps = 0; taps < 2; ++taps) driver.touch(places[n]), pass(1);
            EXPECT_EQ(basic().Gold, 9000) << handler << " " << n + 1;
            for (int windows = 0; windows < 2; ++windows) driver.back();
        }
    }
};

TEST_F(LateTaps, PayForNothingBehindAListOfRewards) {
    enterGame();
    give("mBasicInfo", "Gold", 5000);
    open("gui34Init");
    ShowRewardTip({{"goods", {{520001, 3}}}});
    until("恭喜获得", 1);
    expectOnlyLaterTapWorks(
        "QVMenu34_06", [this] { return !sees("恭喜获得"); }, [this] { return sees("是否花费钻石抽10次黄金宝箱？"); });
}

// Players tap a list of rewards away without counting their taps. The first one often hits a reward.
TEST_F(LateTaps, DrawNothingAfterATapHasClosedAListOfRewards) {
    enterGame();
    give("mBasicInfo", "Gold", 5000);
    tap("商城");
    pass(1);
    const Vec2 draw = director().scene()->find("one2")->boundsInScene().centre();
    for (double gap : {.1, .2, .3, .4}) {
        ShowRewardTip({{"goods", {{520001, 3}}}});
        until("点击任意区域关闭");
        driver.touch(director().scene()->find("cell1")->boundsInScene().centre());
        ASSERT_FALSE(sees("恭喜获得"));
        for (double time = gap; time < .7; time += gap) pass(gap), driver.touch(draw);
        pass(1);
        EXPECT_EQ(basic().Gold, 5000) << gap;
    }
    driver.touch(draw);
    pass(1);
    EXPECT_EQ(basic().Gold, 4800);
}

TEST_F(LateTaps, RecruitNobodyInAShopWithNewOffers) {
    enterGame();
    give("mBasicInfo", "Money", 5000);
    tap("武将");
    tap("tab3");
    pass(1);
    auto renewedAt = [] { return GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1)->OccurTime; };
    give("mCooldownMgr", "OccurTime", renewedAt() - 86400, COOL_EVENT_SHOP_1);
    expectOnlyLaterTapWorks(
        "SMGui0301_03", [&, old = renewedAt()] { return renewedAt() > old; }, GetAllCardCount);
}

TEST_F(LateTaps, PressNothingWhenAnHourBegins) {
    enterGame();
    const int64_t hour = gameTime() / 3600;
    pass(double((hour + 1) * 3600 - gameTime() - 2));
    const auto menu = [] { return std::dynamic_pointer_cast<Button>(button("SMGui01_02")); };
    EXPECT_TRUE(director().isMeantFor(*menu()));
    ASSERT_TRUE(until([&] { return gameTime() / 3600 > hour; }));
    EXPECT_FALSE(director().isMeantFor(*menu()));
    pass(.5);
    EXPECT_TRUE(director().isMeantFor(*menu()));
}

// These buttons open windows with a button that takes many diamonds. It must not stand where the player has tapped.
TEST_F(LateTaps, BuyNothingASecondLater) {
    enterGame();
    give("mBasicInfo", "RoleLV", 60);
    give("mBasicInfo", "HistoryMaxMap", 100301);
    expectSecondTapsFree("SMGui2001_01", 20, [this] { open("OtherShopLayer_init", 1); });
    expectSecondTapsFree("buyPlaces", 0, [this] { tap("装备"), tap("装备库"); });
    enterPuzzle();
    expectSecondTapsFree("XCmenuhomepageSelector27_118", 0, [this] { open("win27_22_init", 2); });
}

// The popup with the new strength lets touches through.
TEST_F(LateTaps, AreNotExpectedBehindAPopupThatBlocksNothing) {
    enterGame();
    pass(1);
    const auto menu = std::dynamic_pointer_cast<Button>(button("SMGui01_02"));
    director().after(.1, [] { ShowFightChangeTip(100, 200); });
    for (int frames = 0; frames < 60; ++frames) {
        pass(.1);
        EXPECT_TRUE(director().isMeantFor(*menu));
    }
}

TEST_F(LateTaps, BuyNoTimeAndBeginNoLevelInTheMatch3Mode) {
    constexpr int64_t TIME_LEVEL = 1032;
    enterPuzzle();
    open("popUpGateWayView", 1001);
    tap("XCmenuhomepageSelector27_05");
    pass(2);
    open("showLevelResult", 5000);
    until("继续");
    tap("继续");
    const auto hasAllEnergy = [this] { return sees("30/30"); };  // a level that begins takes some
    expectOnlyLaterTapWorks(
        "XCmenuhomepageSelector27_05", [] { return button("XCmenuhomepageSelector27_05") && !StopShowCloseTip(); },
        hasAllEnergy);

    pass(3);
    begin(TIME_LEVEL);
    give("mBasicInfo", "Gold", 46);
    director().speed = 5;
    const auto timeIsUp = [this] { return sees("时间到了") && (director().speed = 1); };
    expectOnlyLaterTapWorks("XCmenuhomepageSelector17_16", timeIsUp, [this] { return basic().Gold; });
}

}  // namespace
