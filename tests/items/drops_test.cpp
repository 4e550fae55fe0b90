// Tests drops: previews are merged and sorted, and random drops keep to their chances and amounts.
#include "items/drops.h"

#include <gtest/gtest.h>

namespace {

// Ids that no data file uses.
constexpr int FIRST = 1999500001, SECOND = 1999500002, HIDDEN = 1999500003, POOL = 1999500004;

class DropsTest : public testing::Test {
protected:
    void SetUp() override {
        static bool written = false;
        if (std::exchange(written, true)) return;
        Repository.Drop.read("ID\tItemPkgID\n1999500001..1999500003\t1999500001 +1\n", "Test.dat");
        Repository.ItemPkg.read(
            "ID\tItemType\tItemID\tMinCount\tMaxCount\tItemRate\tSort\n"
            "1999500001\t3\t520009\t2\t\t\t3\n"
            "1999500001\t4\t\t100\t\t\t1\n"
            "1999500001\t6\t1999500004\t1\t\t\t2\n"
            "1999500002\t3\t520009\t3\t5\t50\t1\n"
            "1999500003\t3\t520009\t3\t\t\t-1\n"
            "1999500004\t3\t520001\t7\t\t1\n"
            "1999500004\t3\t520002\t7\t\t0\n",
            "Test.dat");
    }
};

TEST_F(DropsTest, PreviewsSortAndMerge) {
    auto preview = GetAllItemsWithDropID({FIRST, SECOND, 42});
    EXPECT_EQ(preview.flat, (std::vector<DropItem>{{4, 0, 100}, {3, 520001, 7}, {3, 520009, 2}, {3, 520009, 3}}));
    EXPECT_EQ(preview.byType[DROP_GOODS], (std::vector<DropItem>{{3, 520001, 7}, {3, 520009, 5}}));

    auto nothing = GetAllItemsWithDropID({HIDDEN});
    EXPECT_TRUE(nothing.flat.empty());
    EXPECT_EQ(nothing.byType.size(), 1u);
    EXPECT_TRUE(nothing.byType[DROP_GOODS].empty());
}

TEST_F(DropsTest, RollsKeepToChancesAndAmounts) {
    std::mt19937 random(1);
    EXPECT_EQ(rollDrop(FIRST, random), (std::vector<Reward>{{520009, 2}, {MONEY, 100}, {520001, 7}}));
    int given = 0;
    std::set<int64_t> counts;
    for (int i = 0; i < 2000; ++i)
        for (const Reward& reward : rollDrop(SECOND, random)) ++given, counts.insert(reward.count);
    EXPECT_NEAR(given, 1000, 100);
    EXPECT_EQ(counts, (std::set<int64_t>{3, 4, 5}));
    EXPECT_TRUE(rollDrop(42, random).empty());
    EXPECT_FALSE(rollChest(42, random));
}

}  // namespace
