// No screen is a trap. From each one a player taps about at random, loses his connection on the way, and still finds
// home; the fixture looks for errors.
#include "engine/director.h"
#include "engine/fault.h"
#include "host/desktop.h"
#include "server/server.h"
#include "tests/game_test.h"

namespace {

// Openers are known only once a game runs, so each test takes its share of them.
constexpr int SHARES = 32;
// One each of the main screen, the town, the puzzle map and the login scene.
const std::vector<std::string> HOME_BUTTONS{"SMGui0107_03", "QVMenu01_17", "XCmenuhomepageSelector27_200",
                                            "menuhomepageSelector01_01"};

class Wanderer : public GameTest, public testing::WithParamInterface<int> {
protected:
    // A player to whom everything is open, with enough to buy most of it.
    void enterAsVeteran() {
        game.reopenAs(false);
        until("开始游戏");
        tap("开始游戏");
        // A new player takes the proposed name.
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
};

TEST_P(Wanderer, FindsHomeFromEveryScreen) {
    std::vector<std::string> names = openerNames();
    // No screens: a move in a level, and what the test of tours has bound if it ran before.
    for (const char* other : {"followHint", "badScreen"}) std::erase(names, other);
    for (size_t i = size_t(GetParam()); i < names.size(); i += SHARES) {
        const std::string& name = names[i];
        SCOPED_TRACE(name);
        if (openerBelongsTo(name, "puzzle")) enterPuzzle();
        else if (!openerBelongsTo(name, "login")) enterAsVeteran();
        else game.reopenAs(false), until("开始游戏");
        takeFaults();
        // By its name, so that a new screen doesn't change the others' ways.
        const unsigned seed = std::accumulate(name.begin(), name.end(), unsigned(GTEST_FLAG_GET(random_seed)));
        const Ref<Node> scene = director().scene();
        for (unsigned leg = 0; leg < 20 && !exitWanted; ++leg) {
            // Most windows are closed after a few taps.
            if (leg == 0 || (director().scene() == scene.lock() && isHome())) open(name);
            if (leg == 10) game.server->dropConnections();
            driver.wander(10, seed + leg);
        }
        EXPECT_TRUE(driver.findWayTo(HOME_BUTTONS)) << screen();
        EXPECT_EQ(takeFaults(), std::vector<std::string>{});
        for (auto& error : game.takeErrors()) ADD_FAILURE() << error;
    }
}
INSTANTIATE_TEST_SUITE_P(Openers, Wanderer, testing::Range(0, SHARES));

}  // namespace
