// Every level of the puzzle mode can be played: a board, a goal, stars in rising order, targets that stand on it.
#include <gtest/gtest.h>

#include "engine/fault.h"
#include "puzzle/map_constants.h"
#include "puzzle/rules/map_condition.h"
#include "runtime/repository.h"

namespace puzzle {

TEST(PuzzleLevels, CanBePlayed) {
    loadRepository();
    auto& levels = puzzleLevels();
    EXPECT_EQ(faultsIn("levels.txt"), std::vector<std::string>{});
    for (int64_t level = MIN_MAPID; level <= MAX_MAPID; ++level) EXPECT_TRUE(levels.contains(level)) << level;
    for (auto& [number, level] : levels) {
        SCOPED_TRACE(number);
        EXPECT_TRUE(level.contains("gateStep") != level.contains("gateTime"));
        EXPECT_EQ(level["passCondition"].size(), 1u);
        auto& stars = level["starCondition"];
        EXPECT_TRUE(0 < stars["1"] && stars["1"] < stars["2"] && stars["2"] < stars["3"]);
        EXPECT_EQ(level["awards"].size(), 3u);
        EXPECT_GE(level["eliminatElements"]["randomNum"], 4);
        for (const Value& item : level["items"]) EXPECT_TRUE(Repository.Item[item["itemID"].get<int64_t>()]);

        std::map<int, int> things;  // by kind; several layers count each
        int open = 0;
        for (int row = 1; row <= 8; ++row)
            for (int column = 1; column <= 8; ++column) {
                auto cell = level["pBuffData"].find(std::to_string(row * 10 + column));
                bool closed = false;
                if (cell != level["pBuffData"].end())
                    for (const Value& thing : *cell) {
                        const int kind = thing.is_object() ? thing["type"].get<int>() : thing.get<int>();
                        ++things[kind];
                        closed |= kind < 0;
                    }
                open += !closed;
            }
        EXPECT_GE(open, 24);
        for (int kind : {41, 42, 45, 46, 47, 56, 59, 64}) {  // what doesn't grow again
            auto targets = level["passCondition"].find("5");
            if (targets == level["passCondition"].end()) break;
            for (const Value& target : *targets)
                if (target["type"] == kind) EXPECT_EQ(target["num"], things[kind]) << "of kind " << kind;
        }
    }
    EXPECT_TRUE(MapCondition(1061).is_null());
    EXPECT_EQ(MapCondition(1001)["passCondition"]["5"][0],
              (Value{{"type", 1}, {"num", 12}, {"icon", "Demand_23.png"}}));
    EXPECT_EQ(MapCondition(1001)["gateStep"], 14);
}

TEST(PuzzleLevels, GatesAndKeysAreKnown) {
    EXPECT_EQ(MapLockConf(1040)->star, 100);
    EXPECT_EQ(MapLockConf(1041), nullptr);
    EXPECT_EQ(planetKeyTitle(MapRewardWithKey[0]), "成功获得土星钥匙,奖励您8蓝钻");
    for (const RescueMission& mission : RESCUE_MISSIONS) EXPECT_TRUE(puzzleLevels().contains(mission.target));
    EXPECT_EQ(RescueRewards.size(), 7);
}

}  // namespace puzzle
