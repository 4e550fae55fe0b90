// Tests the handbook of heroes: its pages change, and owned heroes are marked.
#include "tests/game_test.h"

TEST_F(GameTest, TheHandbookTurnsItsPages) {
    enterGame();
    open("gui74Init", 1, 3);
    EXPECT_TRUE(sees("花木兰"));
    EXPECT_TRUE(sees("已拥有"));
    tap("阵容");
    tap("最强输出");
    EXPECT_TRUE(sees("输出榜：先下手者为强"));
    tap("资源");
    EXPECT_FALSE(sees("输出榜：先下手者为强"));
    EXPECT_TRUE(sees("武魂石"));
    tap("close");
    EXPECT_FALSE(sees("推荐战力"));
}

TEST_F(GameTest, TheHandbookMarksAHeroWhoComesWhileItIsOpen) {
    constexpr int HUANG_ZHONG = 50300005;
    enterGame();
    open("gui74Init", 1, 2);
    EXPECT_FALSE(sees("已拥有"));
    give("mCardMgr", "DataID", HUANG_ZHONG, 1003);
    pass(.1);
    EXPECT_TRUE(sees("已拥有"));
}
