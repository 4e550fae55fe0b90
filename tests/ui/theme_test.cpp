// Tests the window that shows the theme: its buttons answer, and its figures finish all their animations.
#include "tests/game_test.h"

TEST_F(GameTest, TheThemesWindowAnswersAndItsFiguresPerform) {
    open("ThemeWindow");
    tap("升级");
    EXPECT_TRUE(sees("点了“升级”"));
    until("演武完毕", 300);
    tap("close");
    EXPECT_FALSE(sees("荣誉商店"));
}
