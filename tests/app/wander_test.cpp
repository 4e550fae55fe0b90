// No screen is a trap. From each one a player taps about at random, loses his connection on the way, and still finds
// home; the fixture looks for errors.
#include "engine/fault.h"
#include "host/desktop.h"
#include "server/server.h"
#include "tests/app/veteran.h"

namespace {

// Openers are known only once a game runs, so each test takes its share of them.
constexpr int SHARES = 32;
class Wanderer : public VeteranTest, public testing::WithParamInterface<int> {};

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
