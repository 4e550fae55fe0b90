// Tests tours, which are text files with commands that play the game: every command, and the message for a line that
// fails.
#include "app/tour.h"

#include <fstream>

#include "battle/rules/world.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/files.h"
#include "tests/game_test.h"

struct TourTest : GameTest {
    Tour tour{game};
};

TEST_F(TourTest, CommandsWorkOrSayWhatIsWrong) {
    struct Line {
        const char *line, *trouble;
    };
    const Line lines[] = {
        {"", ""},
        {"# a comment", ""},
        {"fly", "unknown command"},
        {"see 开始", ""},
        {"see 结束", "it can't be read"},
        {"not 开始", "it can be read"},
        {"not 结束", ""},
        {"until 结束 0.5", "waited in vain for 结束"},
        {"until \"结束 2\" 1", "waited in vain for 结束 2"},
        {"tap 结束", "nothing to tap says or is called 结束"},
        {"tap 开始游戏 #2", "only 1 of 开始游戏"},
        {"give mBasicInfo Money 5", "no player has logged in yet"},
        {"tap menuhomepageSelector01_01", ""},
        {"until 进入游戏", ""},
        {"give mBasicInfo Money 500", ""},
        {"print mBasicInfo Money", ""},
        {"print mBasicInfo Riches", "mBasicInfo has no such value"},
        {"print mNothing Money", "the player's data has no unit mNothing"},
        {"give mBasicInfo Money", "a value is missing; it is written: give UNIT [ID] KEY VALUE"},
        {"give mBasicInfo Money much", "the server has no such value, or one of another kind"},
        {"touch 10", "a number is missing; it is written: touch X Y"},
        {"touch ten 10", "ten is no number"},
        {"drag 100 100 100 200", ""},
        {"pinch 160 240 2", ""},
        {"hold 160 0.1", "nothing to tap says or is called 160"},
        {"type 你好", "no text field was tapped"},
        {"back", ""},
        {"at noon", "a day from mon to sun and an hour"},
        {"at mon 24", "a day from mon to sun and an hour"},
        {"speed 0", "time runs forward only"},
        {"open nothing", "no screen opens by that name"},
        {"server pause", "it can stop or start"},
        {"wander 5", "a number is missing; it is written: wander STEPS SEED"},
    };
    for (auto& [line, trouble] : lines) {
        std::string said = tour.run(line);
        EXPECT_TRUE(*trouble ? said.starts_with(trouble) : said.empty()) << line << ": " << said;
    }
    EXPECT_EQ(basic().Money, 500);
}

TEST_F(TourTest, WindowsOfAFightOpenOnlyAfterOne) {
    gWorldData.reset();
    for (const char* name :
         {"gui26Init", "showEnsignGuider", "BattleResultLayer_init", "pveCheckView", "displayBossInfomation"})
        EXPECT_EQ(tour.run(std::string("open ") + name), "there has been no fight yet");
}

TEST_F(TourTest, AnErrorOfTheGameFailsTheLine) {
    bindOpener("badScreen", [](const Words& values) {  // other tests open this screen too, without a value
        if (wordNumber(values, 1)) director().after(0, [] { throw std::runtime_error("bad screen"); });
    });
    EXPECT_EQ(tour.run("open badScreen 1"), "the game raised an error: bad screen");
}

TEST_F(TourTest, TheGameReconnectsAfterTheServerOrTheNetworkFailed) {
    enterGame();
    for (auto* line :
         {"net cut", "wait 20", "server stop", "wait 60", "server start", "wait 40", "give mBasicInfo Money 7"})
        EXPECT_EQ(tour.run(line), "") << line;
    EXPECT_EQ(basic().Money, 7);
}

// Follows each tour in tours/ as a test of its own, on a device of the design's proportions and on a tall one. The
// pictures are checked, not drawn.
using TourOnDevice = std::tuple<std::filesystem::path, const char*>;
struct ShippedTour : GameTest, testing::WithParamInterface<TourOnDevice> {
    ShippedTour() : GameTest(std::get<1>(GetParam()) == std::string("tall") ? Size{1170, 2532} : Size{640, 960}) {}
};

TEST_P(ShippedTour, ReachesItsEndWithoutFaults) {
    Tour tour(game);
    tour.takesPictures = false;
    takeFaults();
    std::ifstream lines(std::get<0>(GetParam()));
    for (std::string line; std::getline(lines, line);) ASSERT_EQ(tour.run(line), "") << line << screen();
    for (auto& flaw : tour.flaws) ADD_FAILURE() << flaw;
    EXPECT_EQ(takeFaults(), std::vector<std::string>{});
}

static std::set<std::filesystem::path> shippedTours() {
    return {std::filesystem::directory_iterator(assetPath("../tours")), std::filesystem::directory_iterator()};
}
INSTANTIATE_TEST_SUITE_P(Tours, ShippedTour,
                         testing::Combine(testing::ValuesIn(shippedTours()), testing::Values("usual", "tall")),
                         [](auto& tour) {
                             return std::get<0>(tour.param).stem().string() + "_" + std::get<1>(tour.param);
                         });
