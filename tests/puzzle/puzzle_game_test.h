// The fixture of tests that play the match-3 mode.
#pragma once

#include "tests/game_test.h"

class PuzzleGameTest : public GameTest {
protected:
    // A new player takes the proposed name, and stands on the map.
    void enterPuzzle() {
        game.reopenAs(true);
        until("开始游戏");
        tap("开始游戏");
        until([this] { return driver.tap("Login11_01"); });
        until("每日签到");
        closeSignIn();
    }
    // Its showcase has to end first.
    void closeSignIn() {
        until([this] { return !driver.tap("XCmenuhomepageSelector23_02"); });
        pass(0.5);
    }
};
