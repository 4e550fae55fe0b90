// Tests the windows that show received rewards and new heroes.
#include "dialogs/reward.h"

#include "dialogs/hero_reveal.h"
#include "dialogs/stat_lists.h"
#include "engine/director.h"
#include "engine/widgets.h"
#include "tests/game_test.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {

struct Rewards : GameTest {
    int closed = 0;
    void show(const Value& rewards, int style = REWARD_PLAIN) {
        showBattleRewardLayerHorizon(
            {}, {}, rewards, [this] { ++closed; }, style);
        pass(.1);
    }
    void touch(double y) { driver.touch({160, y}); }
    TableView& list() { return *director().scene()->child<TableView>("list"); }
};

TEST_F(Rewards, CloseByATapAnywhereOnceSeen) {
    show({{"goods", {{520001, 3}}}});
    touch(100);
    driver.back();
    EXPECT_EQ(closed, 0);  // a tap closes the list of rewards only after a while
    pass(1.5);
    driver.touch({160, 235}, 8);
    EXPECT_EQ(closed, 0);      // a finger that rests on a reward shows its description, and the list waits for it
    constexpr int FINGER = 1;  // the driver uses touch 0, the mouse
    director().touchBegan(FINGER, {160, 235});
    pass(8);
    EXPECT_EQ(closed, 0);
    director().touchEnded(FINGER, {160, 235});
    pass(.1);
    touch(235);
    EXPECT_EQ(closed, 1);
    show({{"goods", {{520001, 3}}}});
    pass(1.5);
    touch(200);
    EXPECT_EQ(closed, 2);
}

TEST_F(Rewards, TenNewHeroesCanBeSkippedToTheList) {
    enterGame();
    Value heroes = Value::array();
    for (int64_t id : {50300001, 50300004, 50200012}) heroes.push_back({id, 0, 1});
    for (int64_t id = 1050; auto& hero : heroes) give("mCardMgr", "DataID", at(hero, 1), id++);
    showRewardsAndNewHeroes({{"card", heroes}});
    pass(2);
    EXPECT_TRUE(sees("获得新武将"));
    driver.back();
    pass(1);
    EXPECT_TRUE(sees("获得新武将")) << "the next one";
    tap("跳过");
    pass(.5);
    EXPECT_FALSE(sees("获得新武将"));
    EXPECT_TRUE(sees("恭喜获得"));
}

TEST_F(Rewards, PresentANewHeroWhoComesTwiceWithDifferentStars) {
    enterGame();
    const std::vector<int64_t> both{50300017, 50400017};
    for (int64_t id = 1050; int64_t hero : both) give("mCardMgr", "DataID", hero, id++);
    showRewardsAndNewHeroes({{"card", {{both[0], 0, 1}, {both[1], 0, 1}}}});
    pass(2);
    EXPECT_TRUE(sees("获得新武将") && sees("薛仁贵")) << screen();
    driver.back();
    pass(1);
    EXPECT_EQ(std::ranges::count(driver.texts(), "重复 薛仁贵"), 1) << screen();
}

TEST_F(Rewards, CallAHeroACopyOnlyIfThePlayerHasOneAsGood) {
    enterGame();
    struct Case {
        int64_t hero;
        const char *inList, *alone;
    };
    int64_t uuid = 1050;
    give("mCardMgr", "DataID", 50200017, uuid++);
    for (auto& [hero, inList, alone] :
         {Case{50500017, "薛仁贵", "获得武将"}, Case{50400017, "重复 薛仁贵", "获得重复武将"},
          Case{50500017, "重复 薛仁贵", "获得重复武将"}}) {
        give("mCardMgr", "DataID", hero, uuid++);
        show({{"card", {{hero, 0, 1}}}});
        pass(2);
        EXPECT_EQ(std::ranges::count(driver.texts(), inList), 1) << hero << screen();
        EXPECT_EQ(sees("重复武将可作进阶材料"), sees("重复 ")) << hero;
        driver.back();
        ShowGettingNewCard(hero);
        pass(2);
        EXPECT_EQ(std::ranges::count(driver.texts(), alone), 1) << hero << screen();
        driver.back();
        pass(1);
    }
}

TEST_F(Rewards, CloseByThemselvesAfterSixSeconds) {
    show(Value::object());
    pass(1);
    EXPECT_FALSE(sees("点击任意区域关闭")) << "a tap doesn't close the list yet";
    pass(4.7);
    EXPECT_EQ(closed, 0);
    EXPECT_TRUE(sees("点击任意区域关闭(1)"));
    pass(.5);
    EXPECT_EQ(closed, 1);
}

TEST_F(Rewards, ThirtyThingsRollByAndThenScroll) {
    Value goods = Value::array();
    for (int i = 0; i < 30; ++i) goods.push_back({520001 + i, i + 1});
    show({{"goods", goods}, {"money", {{0, 987654321}}}});
    const double row = list().size.h / 2;
    pass(4);
    EXPECT_NEAR(list().offset().y, row, 1);
    pass(12);
    EXPECT_TRUE(sees("9.8亿"));  // the list of rewards has scrolled to its last one
    driver.drag({160, 200}, {160, 100});
    const double place = list().offset().y;
    EXPECT_LT(place, 5 * row - 10);
    pass(4);
    EXPECT_EQ(closed, 0);  // the list stays open and in place if the player scrolls it
    EXPECT_NEAR(list().offset().y, place, 30);
    pass(6);
    EXPECT_EQ(closed, 1);
}

TEST_F(Rewards, ASecondListWaitsForTheFirst) {
    show({{"gold", {{0, 111}}}});
    show({{"gold", {{0, 222}}}}, REWARD_EQUIP_CHEST);
    pass(6.2);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(sees("222"));  // the chest that shows the second list of rewards is still closed
    pass(2);
    EXPECT_TRUE(sees("222"));
    touch(100);
    EXPECT_EQ(closed, 1);
    pass(1.5);
    touch(100);
    EXPECT_EQ(closed, 2);
}

TEST_F(Rewards, ASuggestionClosesTheListAndOpensItsScreen) {
    enterGame();
    // Hides the main screen's rolling hints, one of which has the same words as the suggestion.
    SMGui01_Table->gameLayer->child("rolling")->visible = false;
    showBattleRewardLayerHorizon({}, false, {3, 1}, [this] { ++closed; });
    pass(.6);
    EXPECT_FALSE(sees("武将强化"));
    tap("宝物强化");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(sees("需通关第100关后方可进入"));
}

TEST_F(Rewards, AHeroIsNewOnlyInTheAnswerThatFirstBringsHim) {
    enterGame();
    auto badge = [&] {
        ShowRewardTip({{"card", {{50200024, 0, 1}}}, {"goods", Value::array()}});
        const std::string picture = director().scene()->child("card")->child<Sprite>("badge")->picture;
        pass(12);
        return picture;
    };
    EXPECT_EQ(badge(), "TXGUI10_02.png");  // the badge for a new hero, because the player got this hero a moment ago
    EXPECT_EQ(badge(), "TXGUI10_01.png");
}

TEST_F(Rewards, ANewHeroStaysUntilSeenAndLeavesWithHisScene) {
    enterGame();
    ShowGettingNewCard(50500012);
    pass(1);
    touch(100);
    driver.back();
    EXPECT_TRUE(sees("赵云"));
    pass(1);
    driver.back();
    EXPECT_FALSE(sees("赵云"));
    give("mCardMgr", "DataID", 50100039, 1050);  // gives the player a hero who shares a fate with the new one
    ShowGettingNewCard(50200024);
    pass(1.2);
    EXPECT_TRUE(sees("缘分激活"));
    switchScene("loadScene");
    pass(5);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("QVGui31.04"));
}

TEST_F(Rewards, ASingleNewHeroIsShownOnTheMainScreen) {
    enterGame();
    const int64_t hero = 50200024;  // the hero with whom every player begins
    ShowRewardTip({{"card", {{hero, 0, 1}}}}, {}, [this] { ++closed; });
    pass(1);
    EXPECT_FALSE(sees("恭喜获得"));
    pass(1);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(sees("获得武将"));
    ShowRewardTip({{"card", {{hero, 0, 1}}}, {"gold", {{0, 5}}}});
    pass(.2);
    EXPECT_TRUE(sees("恭喜获得"));
}

TEST(StatLists, WriteRatesInPerCentAndLeaveOutWhatIsNone) {
    StatValues stats;
    stats.Magic = 300;
    stats.CriticalRdm = 1550;
    stats.MaxHP = 1500;
    auto lines = GetStatsTabWithCardStats(stats);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].name + lines[0].val, "最大生命1.5a");
    EXPECT_EQ(lines[1].name + lines[1].val, "暴击率15.5%");
    EXPECT_TRUE(GetStatsValTab(-5).empty());
}

}  // namespace
