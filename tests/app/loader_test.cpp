// Start-up: steps, percentages, and a module that fails.
#include "app/loader.h"

#include <gtest/gtest.h>

#include "host/desktop.h"
#include "runtime/log.h"
#include "tests/game_test.h"

namespace {

TEST(Loader, StepsThroughItsModulesInEightyFrames) {
    std::vector<int> ran, shown;
    Loader loader({{1, {{"a", [&] { ran.push_back(1); }}}, 9}, {10, {}, 14}, {15, {{"b", [&] { ran.push_back(15); }}}, 23}},
                  [&] { ran.push_back(100); });
    loader.onProgress = [&](int percent) { shown.push_back(percent); };
    int frames = 0;
    for (; !loader.done(); ++frames) loader.frame();
    loader.frame();
    EXPECT_EQ(frames, 80);
    EXPECT_EQ(ran, (std::vector{1, 15, 100}));
    EXPECT_EQ((std::vector(shown.begin(), shown.begin() + 4)), (std::vector{9, 14, 23, 24}));
    EXPECT_EQ(shown.back(), 100);
    EXPECT_EQ(shown.size(), 80u);
}

struct FailedStart : testing::Test {
    FailedStart() {
        logSink = [](const std::string&) {};
    }
    ~FailedStart() override {
        logSink = nullptr;
        LuaExecError = false;
    }
};

TEST_F(FailedStart, AModuleThatFailsDoesNotStopTheOthers) {
    bool later = false;
    Loader loader({{25, {{"bad", [] { throw std::runtime_error("bad table"); }}, {"good", [&] { later = true; }}}}}, [] {});
    while (!loader.done()) loader.frame();
    EXPECT_TRUE(later);
    EXPECT_TRUE(LuaExecError);
}

}  // namespace
