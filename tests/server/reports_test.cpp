// Tests the reports that players can send to the server's web address: their size and number are limited.
#include "engine/files.h"
#include "host/data_folder.h"
#include "host/main_thread.h"
#include "host/upload.h"
#include "server/server.h"
#include "tests/game_test.h"

TEST_F(GameTest, ReportsAreLimitedInSizeAndNumber) {
    auto arrives = [&](size_t size) {
        bool arrived = false;
        auto call = uploadForm(game.server->web.url() + REPORT_PATH, {.fields = {{"detail", std::string(size, 'x')}}},
                               [&](bool done) { arrived = done; });
        finishBackgroundWork();
        return arrived;
    };
    EXPECT_FALSE(arrives(5 << 20));
    std::filesystem::remove(dataPath("reports"));
    writeFile(dataPath("reports"), "");
    EXPECT_FALSE(arrives(10)) << "the report can't be stored";
    std::filesystem::remove(dataPath("reports"));
    for (int report = 1; report <= 22; ++report) EXPECT_TRUE(arrives(10));
    EXPECT_FALSE(std::filesystem::exists(dataPath("reports/2.txt")));
    EXPECT_TRUE(std::filesystem::exists(dataPath("reports/3.txt")));
    EXPECT_TRUE(std::filesystem::exists(dataPath("reports/22.txt")));
}
