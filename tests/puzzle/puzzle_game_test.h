// The fixture of tests that play the match-3 mode.
#pragma once

#include "puzzle/level/level_screen.h"
#include "tests/game_test.h"

class PuzzleGameTest : public GameTest {
protected:
    using GameTest::GameTest;

    void takeProposedName() {
        game.reopenAs(true);
        until("开始游戏");
        tap("开始游戏");
        until([this] { return driver.tap("Login11_01"); });
    }
    // Enters the mode as a new player, who then stands on the map.
    void enterPuzzle() {
        takeProposedName();
        until("每日签到");
        closeSignIn();
    }
    // Closes the sign-in window of the match-3 mode, once its opening animation has ended.
    void closeSignIn() {
        until([this] { return !driver.tap("XCmenuhomepageSelector23_02"); });
        pass(0.5);
    }

    static puzzle::LevelScreen& level() { return *findView<puzzle::LevelScreen>(); }
    void begin(int64_t wayPoint, uint64_t seed = 1, const std::vector<int64_t>& tools = {}) {
        puzzle::openLevel(wayPoint, tools, seed);
        pass(.2);
        driver.touch(puzzle::BOARD_MIDDLE);  // a tap cuts the level's intro short
        ASSERT_TRUE(until([] { return level().isAtRest(); }));
    }
};
