#include "tests/game_test.h"

#include "server/server.h"

void GameTest::give(const std::string& unit, const std::string& key, const Value& value, int64_t id) {
    EXPECT_TRUE(game.server->give(game.server->lastPlayer(), unit, key, value, id)) << unit << " has no " << key;
    driver.hearOfGift();
}

int64_t GameTest::other(SystemId system, const std::string& operation, const Value& arguments) {
    const int64_t code = game.server->actFor(game.server->standIn(), system, operation, arguments).code;
    pass(0.1);
    return code;
}
