// Answers that only a server that means harm would send. The player has joined it as a friend's.
#include "dialogs/purchases.h"
#include "host/data_folder.h"
#include "profile/army_record.h"
#include "tests/game_test.h"

namespace {
struct HostileAnswers : GameTest {
    void SetUp() override { enterGame(); }
    // Sends an answer that changes no records. Units with one record and units with many say so differently.
    void answer(SystemId system, const char* operation, const Value& extra) {
        const Value noChange = system == SYS_BASIC ? Value(true) : Value(0);
        game.server->tell(g_client.GetPlayerId(),
                          Value::array({Value{system, cGetMessageCode(operation), 0, extra, noChange, 0}}));
    }
};
}  // namespace

TEST_F(HostileAnswers, DontFillTheDiskWithStatistics) {
    const std::string log = dataPath("analytics.log");
    const auto bytesAfter = [&](int64_t draws) {
        answer(SYS_INSTANCE, "FBRefresh", {{"tag", draws}});
        pass(.1);
        return std::filesystem::file_size(log);
    };
    EXPECT_LT(bytesAfter(100000), 10000u);
    std::filesystem::resize_file(log, 9 << 20);
    EXPECT_LT(bytesAfter(1), 10000u);
}

TEST_F(HostileAnswers, ShowAPurchaseOnlyOnce) {
    ShowBuyMoneyTip();
    for (int times = 0; times < 2; ++times) answer(SYS_BASIC, "buyMoney", {{"buyData", {{{"cost", 1}, {"get", 2}}}}});
    pass(1);
    EXPECT_TRUE(sees("点金一次"));
}

TEST_F(HostileAnswers, MayNameADungeonWithoutABoss) {
    give("mDungeonMgr", "DungeonID", 5, 1001);
    open("showDungeonBoss");
    EXPECT_TRUE(sees("可挑战 1 次"));
}

TEST_F(HostileAnswers, MayBringAHeroWhomTheGameDoesntKnow) {
    give("mCardMgr", "DataID", 5, 1001);
    open("gui23Init", ArmyType_Normal);
    EXPECT_TRUE(sees("布阵"));
}
