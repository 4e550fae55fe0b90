// Tests how the files of the data tables are read: lines that stand for many rows, values that grow from row to row,
// texts with computed numbers, tables in several blocks, reward packages and damaged lines.
#include "runtime/repository.h"

#include <gtest/gtest.h>

#include "engine/fault.h"

namespace {

// Ids that no data file uses.
constexpr int64_t FIRST = 1999000001;

std::vector<std::string> faultsOf(TableBase& table, const std::string& content) {
    takeFaults();
    table.read(content, "Test.dat");
    return takeFaults();
}

TEST(RepositoryTest, RowsOfARunAreComputed) {
    auto faults = faultsOf(Repository.Stats,
                           "ID\tMaxHP\tAttack\tAttackInterval\tNote\tMagic=7\n"
                           "1999000001..1999000101 step 10\t100 +12\t1000 *1.03\t1.5\t生命{MaxHP}，攻击{Attack}\n"
                           "1999000002..1999000012 step 10\t5 -2\t10 +1.5^0.5\t\t{Attack%}\t8\n");
    EXPECT_EQ(faults, std::vector<std::string>{});
    auto row = Repository.Stats[FIRST + 20];
    ASSERT_TRUE(row);
    EXPECT_EQ(row->MaxHP, 124);
    EXPECT_EQ(row->Attack, 1060);  // the growth gives 1060.9, which is rounded down
    EXPECT_EQ(row->AttackInterval, 1.5);
    EXPECT_EQ(row->Magic, 7);
    EXPECT_EQ(row->Note, "生命124，攻击1060.9");
    EXPECT_EQ(Repository.Stats[FIRST + 11]->MaxHP, 3);
    EXPECT_EQ(Repository.Stats[FIRST + 11]->Attack, 11);
    EXPECT_EQ(Repository.Stats[FIRST + 11]->Magic, 8);
    EXPECT_FALSE(Repository.Stats[FIRST + 5]);
    EXPECT_EQ(Repository.Stats[FIRST + 5]->MaxHP, 0);
    EXPECT_FALSE(Repository.Stats[FIRST + 110]);
}

TEST(RepositoryTest, KeysFillCellsAndBlocksJoin) {
    auto faults = faultsOf(Repository.Card,
                           "ID=1999<NNN><S>01\tModel=Card<NNN>.json\tStarID\n"
                           "1999123401\t\t70<NNN>500<S>\n"
                           "ID\tName\n"
                           "1999123401\t旧名\n"
                           "1999123401\t新名\n");
    EXPECT_EQ(faults, std::vector<std::string>{});
    auto row = Repository.Card[1999123401];
    EXPECT_EQ(row->Model, "Card123.json");
    EXPECT_EQ(row->StarID, 701235004);
    EXPECT_EQ(row->Name, "新名");
}

TEST(RepositoryTest, TextsFollowIds) {
    faultsOf(Repository.Stats, "ID\tAttackPct\n1999200001\t-2500\n");
    faultsOf(Repository.Buff, "ID\tStatsID\tDuration\n1999200001\t1999200001\t4500\n");
    faultsOf(
        Repository.Skill,
        "ID\tNote\tBuffID1\n1999200001\t降{BuffID1.StatsID.AttackPct%}，{BuffID1.Duration/1000}秒，{No}\t1999200001\n");
    EXPECT_EQ(Repository.Skill[1999200001]->Note, "降25%，4.5秒，{No}");
}

TEST(RepositoryTest, DamagedLinesAreNamedAndTheRestLoads) {
    auto faults = faultsOf(Repository.Goods,
                           "ID\tName\tQuality\tColour\n"
                           "1999300001\t甲\t3x\n"
                           "\t乙\t2\n"
                           "1999300003\t丙\t4\n");
    ASSERT_EQ(faults.size(), 3u);
    EXPECT_EQ(faults[0], "Test.dat:1: unknown column Colour");
    EXPECT_EQ(faults[1], "Test.dat:2: column Quality: bad number \"3x\"");
    EXPECT_EQ(faults[2], "Test.dat:3: invalid data, repName:Goods, ID \"\"");
    EXPECT_EQ(Repository.Goods[1999300001]->Name, "甲");
    EXPECT_EQ(Repository.Goods[1999300003]->Quality, 4);
}

TEST(RepositoryTest, PackagesKeepTheirLinesInFileOrder) {
    faultsOf(Repository.ItemPkg,
             "ID\tItemType\tItemID\tMinCount\tItemRate\n"
             "1999400001..1999400009\t3\t520005\t1 +1\t30\n"
             "1999400001..1999400009\t4\t\t500\t70\n");
    auto package = Repository.ItemPkg[1999400003];
    ASSERT_EQ(package->rows.size(), 2u);
    EXPECT_EQ(package->totalRate, 100);
    EXPECT_EQ(package->rows[0].MinCount, 3);
    EXPECT_EQ(package->rows[1].ItemType, 4);
    EXPECT_FALSE(Repository.ItemPkg[1999400010]);
}

TEST(RepositoryTest, LevelsAreKeysAndIdleGoldGrows) {
    faultsOf(Repository.Expend, "Level\tCardExpend1\tMoney1\n900001..900003\t1.5b *1000\t4000000000 +1\n");
    EXPECT_EQ(Repository.Expend[900001]->CardExpend[0], "1.5b");
    EXPECT_EQ(Repository.Expend[900002]->CardExpend[0], "1.5c");
    EXPECT_EQ(Repository.Expend[900003]->Money[0], 4000000002);
}

}  // namespace
