// Runs the balance program (tools/balance), which fails if the tables miss one of its goals. It plays the first days, a
// month of a player who lives in the town as well, two weeks of one who only takes the town's best, and a month of one
// who never leaves the town.
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

#include "engine/files.h"
#include "server/server.h"

#ifdef __SANITIZE_ADDRESS__  // the sanitizer makes the program ten times as slow
constexpr std::array MONTHS{"days=2"};
#else
constexpr std::array MONTHS{"days=2", "days=4 worlds=4", "town", "raid days=14", "townsman"};
#endif

// Runs balance and returns what it prints. It is a program of its own, since it takes the place of the whole client.
static std::string play(const std::string& options) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("balance");
    FILE* run = popen(("'" + program.string() + "' " + options + " 2>&1").c_str(), "r");
    if (!run) return ADD_FAILURE() << "balance doesn't start", "";
    std::string printed;
    for (char line[512]; fgets(line, sizeof line, run);) printed += line;
    EXPECT_EQ(pclose(run), 0) << printed;
    return printed;
}

class MonthOfPlay : public testing::TestWithParam<const char*> {};

TEST_P(MonthOfPlay, MeetsTheGoals) {
    const std::string printed = play(GetParam());
    const bool several = std::string(GetParam()).find("worlds=") != std::string::npos;
    const char* atItsEnd = several ? "Of 4 worlds" : "\nstar ";
    EXPECT_NE(printed.find(atItsEnd), printed.npos) << printed;
}

INSTANTIATE_TEST_SUITE_P(Balance, MonthOfPlay, testing::ValuesIn(MONTHS));

TEST(KeptWorld, KnowsTheDeviceOfItsFolder) {
    const std::string folder = testing::TempDir() + "kept_world";
    std::filesystem::remove_all(folder);
    play("days=1 keep='" + folder + "'");
    Server server(ServerConfig{.world = folder + "/world.db"});
    EXPECT_TRUE(server.knowsDevice(readFile(folder + "/device").value_or("")));
    std::filesystem::remove_all(folder);
}
