// What the player is shown when he has received something.
#include "ui/reward.h"

#include "engine/director.h"
#include "engine/widgets.h"
#include "tests/game_test.h"
#include "ui/stat_lists.h"

namespace {

struct Rewards : GameTest {
    int closed = 0;
    void show(const Value& rewards, int style = REWARD_PLAIN) {
        showBattleRewardLayerHorizon({}, {}, rewards, [this] { ++closed; }, style);
        pass(.1);
    }
    void touch(double y) { driver.touch({160, y}); }
    TableView& list() { return *director().scene()->child<TableView>("list"); }
};

TEST_F(Rewards, CloseByATapBesideTheListOnceSeen) {
    show({{"goods", {{520001, 3}}}});
    touch(100);
    EXPECT_EQ(closed, 0);  // too early
    pass(1.5);
    touch(200);
    EXPECT_EQ(closed, 0);  // on the list
    touch(100);
    EXPECT_EQ(closed, 1);
}

TEST_F(Rewards, CloseByThemselvesAfterSixSeconds) {
    show(Value::object());
    pass(5.7);
    EXPECT_EQ(closed, 0);
    EXPECT_TRUE(sees("点击任意区域关闭(1)"));
    pass(.5);
    EXPECT_EQ(closed, 1);
}

TEST_F(Rewards, ThirtyThingsRollByAndThenScroll) {
    Value goods = Value::array();
    for (int i = 0; i < 30; ++i) goods.push_back({520001 + i, i + 1});
    show({{"goods", goods}, {"money", {{0, 987654321}}}});
    pass(.6);
    EXPECT_FALSE(list().enabled);
    pass(4);
    EXPECT_TRUE(list().enabled);
    EXPECT_TRUE(sees("9.88亿"));  // the last
    driver.drag({160, 200}, {160, 290});
    driver.drag({160, 200}, {160, 100});
    pass(4);  // who scrolls has time to look
    EXPECT_EQ(closed, 0);
}

TEST_F(Rewards, ASingleHeroStepsForwardOnTheMainScreen) {
    enterGame();
    const int64_t hero = 50200024;  // whom every player begins with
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
