// Checks that no screen is a trap. From each screen a player taps about at random, loses the connection on the way, and
// must still find home without an error.
#include "engine/fault.h"
#include "host/desktop.h"
#include "server/server.h"
#include "tests/app/veteran.h"

namespace {

// The names of the screens are known only once a game runs, so there can't be a test for each screen. Instead each test
// takes a part of the screens.
constexpr int SHARES = 32;
class Wanderer : public VeteranTest, public testing::WithParamInterface<int> {};

TEST_P(Wanderer, FindsHomeFromEveryScreen) {
    std::vector<std::string> names = openerNames();
    // Two of the names open no screen: "followHint" makes a move in a match-3 level, and "badScreen" belongs to the
    // tests of tours.
    for (const char* other : {"followHint", "badScreen"}) std::erase(names, other);
    for (size_t i = size_t(GetParam()); i < names.size(); i += SHARES) {
        const std::string& name = names[i];
        SCOPED_TRACE(name);
        if (openerBelongsTo(name, "puzzle")) enterPuzzle();
        else if (!openerBelongsTo(name, "login")) enterAsVeteran();
        else game.reopenAs(false), until("开始游戏");
        takeFaults();
        // The random taps depend on the screen's name, so that a new screen doesn't change those on others.
        const unsigned seed = std::accumulate(name.begin(), name.end(), unsigned(GTEST_FLAG_GET(random_seed)));
        const Ref<Node> scene = director().scene();
        for (unsigned leg = 0; leg < 20 && !exitWanted; ++leg) {
            // The tested screen is opened again whenever the random taps have closed it.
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
