// The fixture of tests that play the game: a client without a window, its server in the same process, one clock for
// both.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "app/driver.h"
#include "app/game.h"
#include "home/main_scene.h"
#include "host/device.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/openers.h"
#include "server/server.h"

class GameTest : public testing::Test {
protected:
    // The game begins on a Wednesday at noon, 2024-05-15 in UTC+8.
    explicit GameTest(Size pixels = {640, 960})
        : game({.data = folder.string(), .time = 1715745600, .pixels = pixels}), driver(game) {
        EXPECT_TRUE(driver.until("开始游戏")) << driver.trouble;
    }
    ~GameTest() override {
        for (auto& error : game.takeErrors()) ADD_FAILURE() << "the game raised an error: " << error;
        std::error_code left;
        std::filesystem::remove_all(folder, left);
    }

    // Enters the game from the title screen, as a new player who takes the proposed name.
    void enterGame() {
        tap("开始游戏");
        until("进入游戏");
        tap("进入游戏");
        EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << screen();
        EXPECT_NE(GetPlayerBase().GetPlayerName(), "");
    }

    // Opens a screen by the name under which the game has registered it. `values` are arguments for the screen.
    template <class... Values>
    void open(const std::string& name, const Values&... values) {
        EXPECT_TRUE(openScreen(name, {word(values)...})) << "no screen opens as " << name;
        pass(0.5);
    }
    void tap(const std::string& words, int n = 1) { EXPECT_TRUE(driver.tap(words, n)) << driver.trouble << screen(); }
    bool sees(const std::string& words) const { return driver.sees(words); }
    void until(const std::string& words, double seconds = 30) {
        EXPECT_TRUE(driver.until(words, seconds)) << driver.trouble << screen();
    }
    bool until(const std::function<bool()>& holds, double seconds = 30) {
        for (double passed = 0; passed < seconds && !holds(); passed += 0.1) pass(0.1);
        return holds();
    }
    void pass(double seconds) { driver.pass(seconds); }

    // Changes a value in the player's records on the server, which sends it to the client, such as give("mBasicInfo",
    // "Gold", 500). `id` names the record in units that hold many.
    void give(const std::string& unit, const std::string& key, const Value& value, int64_t id = 0);
    // Sends an operation as a second real player, `game.server->standIn()`, and returns the result's code.
    int64_t other(SystemId system, const std::string& operation, const Value& arguments = Value::array());
    const BasicRecord& basic() const { return GetBasicInfo().unit; }

    std::string screen() const {
        std::string all = "\nOn the screen:";
        for (auto& text : driver.texts()) all += "\n  " + text;
        return all;
    }

private:
    static std::string word(const std::string& text) { return text; }
    static std::string word(int64_t number) { return std::to_string(number); }

    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();

protected:
    Game game;
    Driver driver;
};
