// A puzzle result that waits on the device for the server.
#include "puzzle/level_record.h"

#include "net/player.h"
#include "runtime/local_data.h"
#include "tests/game_test.h"

namespace puzzle {

TEST_F(GameTest, APuzzleResultIsSentByItsOwnPlayerUntilTheServerHasIt) {
    enterGame();
    auto kept = [] { return !Lua_ReadData("LevelRecord.d").is_null(); };
    levelInfoWriteIntoFile({{"wayPoint", 1001}, {"PVEScore", 9000}});

    int64_t self = g_client.status.playerId;
    g_client.status.playerId = self + 1;
    uploadLevelRecord();
    levelRecordAnswered(0);
    EXPECT_TRUE(kept());

    g_client.status.playerId = self;
    uploadLevelRecord();
    levelRecordAnswered(500);
    EXPECT_TRUE(kept()) << "a refusal keeps it";
    uploadLevelRecord();
    levelRecordAnswered(0);
    EXPECT_FALSE(kept());
}

}  // namespace puzzle
