// The first days of the month that `balance` plays: the guide leads on, and they hold the curve of the climbs.
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

// It is a program of its own, since it takes the place of the whole client.
TEST(MonthOfPlay, TheFirstDaysMeetTheGoals) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("balance");
    FILE* run = popen(("'" + program.string() + "' days=2 2>&1").c_str(), "r");
    ASSERT_TRUE(run);
    std::string printed;
    for (char line[512]; fgets(line, sizeof line, run);) printed += line;
    EXPECT_EQ(pclose(run), 0) << printed;
    EXPECT_NE(printed.find("\nclimbs: "), printed.npos) << printed;
}
