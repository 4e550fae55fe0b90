// The fixture for tests that open all screens one after the other. Its player has unlocked everything.
#pragma once

#include "engine/director.h"
#include "tests/game_test.h"

class VeteranTest : public GameTest {
protected:
    // Enters the game of heroes, not the match-3 mode, with a player who can buy most of what there is.
    void enterAsVeteran() {
        game.reopenAs(false);
        until("开始游戏");
        tap("开始游戏");
        // The game proposes a name to a new player, who takes it.
        ASSERT_TRUE(until([this] { return driver.tap("进入游戏"), driver.sees("挂机"); })) << screen();
        int64_t uuid = 1003;
        for (int hero : {50400005, 50400012, 50400023, 50400033}) {
            give("mCardMgr", "DataID", hero, uuid);
            give("mCardMgr", "Level", 40, uuid++);
        }
        for (int stage : {1030, 2001}) give("mMapMgr", "honorPve", 3, stage);
        give("mBasicInfo", "HistoryMaxMap", 100301);
        give("mBasicInfo", "RoleLV", 60);
        give("mCoinInfo", "coin", "5a,000");
        fillPurses();
    }
    void enterPuzzle() {
        game.reopenAs(true);
        until("开始游戏");
        tap("开始游戏");
        pass(3);
        driver.tap("Login11_01");  // a new player takes the proposed name
        ASSERT_TRUE(driver.findWayTo(HOME_BUTTONS)) << screen();
        give("mBasicInfo", "MaxMap", 1030);
        give("mBasicInfo", "Stamina", 30);
        fillPurses();
    }
    void fillPurses() {
        give("mBasicInfo", "Gold", 50000);
        give("mBasicInfo", "Money", 900000);
    }

    bool isHome() {
        return std::ranges::any_of(HOME_BUTTONS, [this](auto& button) { return driver.reaches(button); });
    }

    // The player is home where one of these buttons stands: on the main screen, in the town, on the puzzle map or in
    // the login scene.
    const std::vector<std::string> HOME_BUTTONS{"SMGui0107_03", "QVMenu01_17", "XCmenuhomepageSelector27_200",
                                                "menuhomepageSelector01_01"};
};
