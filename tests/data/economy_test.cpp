// Rules of the game's economy: costs, rewards and stages have to fit together, also after somebody has tuned the
// tables.
#include <gtest/gtest.h>

#include "battle/rules/damage_trial.h"
#include "engine/fault.h"
#include "home/town/dungeon_rules.h"
#include "items/drops.h"
#include "items/equipment/equipment_levels.h"
#include "quests/sign_rewards.h"
#include "quests/task_ids.h"
#include "quests/task_rewards.h"
#include "runtime/coin.h"
#include "runtime/repository.h"
#include "shop/mall.h"
#include "shop/prices.h"

namespace {

class EconomyTest : public testing::Test {
protected:
    void SetUp() override { loadRepository(); }

    static int64_t stageRow(int64_t stage) { return 1000000 + stage; }
    static double idleGold(const std::string& text) { return coinNumber(text); }
    static double levels(int first, int last) {
        double sum = 0;
        for (int level = first; level <= last; ++level) sum += idleGold(Repository.Expend[level]->CardExpend[0]);
        return sum;
    }

    // Returns how much a guide task pays of a currency, or of the goods with the id `id`.
    static int64_t guidePays(int task, RewardKind kind, int64_t id = 0) {
        int64_t sum = 0;
        for (const Reward& reward : taskRewards(*Repository.Guidetask[GuideTaskID(task)]))
            if (reward.kind == kind && reward.id == id) sum += reward.count;
        return sum;
    }
};

TEST_F(EconomyTest, CostsRiseWithoutAGap) {
    for (int level = 1; level <= 3000; ++level) {
        auto row = Repository.Expend[level], before = Repository.Expend[level - 1];
        ASSERT_TRUE(row) << level;
        if (level <= 1200) {
            EXPECT_GT(idleGold(row->CardExpend[0]), level > 1 ? idleGold(before->CardExpend[0]) : 0) << level;
        }
        if (level <= 1200) {
            EXPECT_GE(idleGold(row->CardExpend[1]), idleGold(row->CardExpend[0])) << level;
        }
        for (size_t i : {0u, 1u}) EXPECT_GE(row->MedalExpend[i], level > 1 ? before->MedalExpend[i] : 1) << level;
    }
    for (int track : {1000, 2000, 3000})
        for (int level = 2; Repository.Mine[track + level]; ++level) {
            auto row = Repository.Mine[track + level], before = Repository.Mine[track + level - 1];
            EXPECT_TRUE(row->Gold > before->Gold && row->Diamonds >= before->Diamonds && row->Value > before->Value)
                << track + level;
        }
    EXPECT_GE(Repository.Mine[3001]->Value, 500);
    EXPECT_GT(Repository.Mine[3001]->Value, Repository.Mine[1001]->Value);
    for (int64_t id : Repository.HangUp.ids())
        if (id > 100001) {
            EXPECT_GT(idleGold(Repository.HangUp[id]->OpenConsume), idleGold(Repository.HangUp[id - 1]->OpenConsume))
                << id;
        }
}

// A player of the town wins a stage only if its enemies are little stronger than those of the stage before.
TEST_F(EconomyTest, TheTownsEliteStagesRiseEvenly) {
    constexpr int64_t FIRST = 200201;
    int level = 0, strength = 0;
    for (int64_t id : Repository.Mission.ids()) {
        if (id < FIRST || id >= FIRST + 1000) continue;
        auto stage = Repository.Mission[id];
        EXPECT_GT(stage->BossLv, level) << id;
        EXPECT_GT(stage->Fighting, strength) << id;
        if (id > FIRST) {
            EXPECT_LT(stage->BossLv, level * 1.4) << id;
            EXPECT_LT(stage->Fighting, strength * 1.4) << id;
        }
        level = stage->BossLv, strength = stage->Fighting;
    }
    EXPECT_GT(level, 100);
}

TEST_F(EconomyTest, UpgradesOfADungeonDontSlowDownItsIncome) {
    for (int64_t index = 1; index <= 6; ++index)
        for (int64_t enemy = 1; enemy <= 3; ++enemy) {
            double coins = 0, shards = 0;
            for (int64_t level = 1; level <= TOP_DUNGEON_LEVEL; ++level) {
                const DungeonRecord dungeon{.DungeonIndex = 1000 + index, .DungeonID = level * 10000 + index};
                const double hp = dungeonEnemyHP(dungeon, enemy, false, false);
                const size_t n = size_t(enemy - 1);
                const double gold = double(dataOf(dungeon)->GoldReward[n] - attackPrice(dungeon, enemy));
                EXPECT_GE(gold / hp, coins) << dungeon.DungeonID << " enemy " << enemy;
                EXPECT_GE(dataOf(dungeon)->Number[n] / hp, shards) << dungeon.DungeonID << " enemy " << enemy;
                coins = gold / hp, shards = dataOf(dungeon)->Number[n] / hp;
            }
        }
}

TEST_F(EconomyTest, HarderDamageTrialsPayMoreExperience) {
    double before = 0;
    for (int64_t trial = 100021; trial <= 100026; ++trial) {
        double experience = 0;
        for (const Reward& reward : damageTrialRewards(trial, 1))
            experience += double(reward.count * Repository.Goods[reward.id]->Value);
        EXPECT_GT(experience, before) << trial;
        before = experience;
    }
}

TEST_F(EconomyTest, EveryStageHasEnemiesAndPays) {
    double before = 0;
    for (int stage = 1; stage <= 10000; ++stage) {
        auto row = Repository.Mission[stageRow(stage)];
        ASSERT_TRUE(row) << stage;
        EXPECT_EQ(row->StatsLv, stage);
        EXPECT_NE(row->Monster[0], 0) << stage;
        EXPECT_EQ(row->Monster[10], 0) << stage;
        double kill = idleGold(row->KillCoin);
        EXPECT_GE(kill, before * .995) << stage;  // the table stores three digits of the idle gold that a kill pays
        before = kill;
    }
    auto guards = Repository.Dekaron.ids();
    ASSERT_EQ(guards.size(), 36u);
    for (int n = 1; n <= 36; ++n) {
        auto guard = Repository.Dekaron[100000 + n];
        EXPECT_EQ(guard->Mission, n == 1 ? 30 : 100 * (n - 1));
        EXPECT_EQ(guard->StatsLv, guard->Mission);
        EXPECT_LE(GetAllItemsWithDropID({guard->DisplayID}).flat.size(), 5u) << n << ": a sixth kind has no place";
    }
    for (int stage = 100050; stage <= 110000; stage += 10)
        EXPECT_GT(Repository.Medal[stage]->Number, stage > 100050 ? Repository.Medal[stage - 10]->Number : 0) << stage;
}

TEST_F(EconomyTest, TheFirstStagesPayTheFirstSteps) {
    double earned = 10;  // the idle gold of a new player
    for (int stage = 1; stage <= 5; ++stage) {
        auto row = Repository.Mission[stageRow(stage)];
        earned += idleGold(row->KillCoin) *
                  double(std::count_if(row->Monster.begin(), row->Monster.end(), [](int id) { return id; }));
    }
    auto task = Repository.HangUp[100001];
    EXPECT_LE(idleGold(task->OpenConsume), 10);
    EXPECT_LE(task->Time, 3);
    EXPECT_GE(earned, levels(1, 1) + idleGold(task->OpenConsume) + idleGold(task->AutomaticConsume));
}

// Each reward of the guide must pay for its next task. Otherwise the player couldn't go on.
TEST_F(EconomyTest, GuideRewardsPayTheNextTasks) {
    auto task = Repository.HangUp[100001];
    auto costs = Repository.Expend[1];
    EXPECT_GE(guidePays(0, COIN), levels(1, 3));
    EXPECT_GE(guidePays(1, COIN), idleGold(task->OpenConsume) + idleGold(task->AutomaticConsume));
    EXPECT_GE(guidePays(3, COIN), levels(1, 10));
    EXPECT_GE(guidePays(5, GOODS, costs->GoodsID[6]), 2 * costs->Number[6]);
    EXPECT_GE(guidePays(7, CUP), Repository.Expend[2]->MedalExpend[1] + Repository.Expend[3]->MedalExpend[1] +
                                     Repository.Expend[4]->MedalExpend[1]);
    EXPECT_GE(guidePays(9, GOODS, costs->GoodsID[0]), costs->Number[0]);
    EXPECT_GE(guidePays(9, MONEY), costs->Money[0]);
    EXPECT_GE(guidePays(9, GOODS, costs->GoodsID[1]), costs->Number[1]);
    EXPECT_EQ(costs->Money[1], 0);
    EXPECT_GE(guidePays(13, GOODS, EQUIP_STONE_FIRST) * EquipExpGoodsValue(EQUIP_STONE_FIRST), 3 * EquipExpTab(1));
    std::set<int> slots;
    for (int id : Repository.Guidetask[GuideTaskID(12)]->GoodsID) slots.insert(Repository.Item[id]->Subclass);
    EXPECT_EQ(slots, (std::set<int>{1, 4, 5}));
    EXPECT_EQ(guidePays(12, EQUIP, 10012101), 1);

    int64_t stage = 0, before = 0, diamonds = 0;
    for (int n = 0; n <= 15; ++n) {
        auto row = Repository.Guidetask[GuideTaskID(n)];
        ASSERT_TRUE(row) << n;
        EXPECT_EQ(row->Condition, before);
        EXPECT_GE(row->LastID, stage);
        before = GuideTaskID(n), stage = row->LastID, diamonds += guidePays(n, GOLD);
    }
    EXPECT_GE(diamonds, OpenWorkCardCost[2]);  // the guide's diamonds pay for a fourth hero in the main line-up
    EXPECT_EQ(GuideRewardTab[GuideRewardTab.size()].needs(), 16);
}

// Taking apart the equipment that drops in 300 stages must pay for about 20 levels of one hero's equipment slots. The
// next stages allow that many.
TEST_F(EconomyTest, KillsFeedTheEquipmentSlots) {
    struct Stretch {
        int stage, levels;
    };
    for (auto [stage, levels] : {Stretch{101, 0}, {301, 20}, {1001, 80}, {1801, 120}, {2901, 160}, {3501, 180}}) {
        double asked = 0, found = 0;
        for (int level = levels + 1; level <= levels + 20; ++level) asked += 4 * double(EquipExpTab(level));
        for (int n = stage; n < stage + 300; ++n) {
            auto row = Repository.Mission[stageRow(n)];
            double kills = double(std::count_if(row->Monster.begin(), row->Monster.end(), [](int id) { return id; }));
            for (const ItemPkgRow& line : Repository.ItemPkg[row->Reward]->rows) {
                double chance = kills * row->KillRate / 10000 * line.ItemRate / 100;
                int64_t piece = line.ItemType == 6 ? Repository.ItemPkg[line.ItemID]->rows[0].ItemID : 0;
                auto item = Repository.Item[piece];
                if (item) found += chance * item->DecomposeNumber * double(EquipExpGoodsValue(item->DecomposeGoodsID));
                else found += chance * line.MinCount * double(EquipExpGoodsValue(line.ItemID));
            }
        }
        EXPECT_GT(found / asked, .7) << stage;
        EXPECT_LT(found / asked, 1.5) << stage;
    }
}

TEST_F(EconomyTest, ShopsFillTheirPlaces) {
    for (int shop = 1; shop <= 7; ++shop) {
        auto head = Repository.Shop[shop * 100000 + 1001];
        EXPECT_TRUE(head->Total > 0 && head->Total % 2 == 0 && head->RefreshTime % 3600 == 0) << shop;
        for (int place = 1; place <= head->Total; ++place) {
            int offers = 0;
            for (int offer = 1; offer < 100; ++offer)
                offers += bool(Repository.Shop[shop * 100000 + place * 1000 + offer]);
            EXPECT_GE(offers, 3) << shop << " place " << place;
        }
    }
    for (int id : {101001, 108072, 108073, 108084, 108085, 108094}) EXPECT_TRUE(Repository.Shop[id]) << id;
    for (int64_t id : Repository.Shop.ids()) EXPECT_GT(Repository.Shop[id]->Value, 0) << id;
}

// The list of ways to get a thing may name only places that really have it.
TEST_F(EconomyTest, TheWaysToGetAThingReallyHaveIt) {
    auto sells = [](int shop, int64_t goods) {
        for (int64_t id : Repository.Shop.ids())
            if (id / 100000 == shop && Repository.Shop[id]->GoodsID == goods) return true;
        return false;
    };
    auto gives = [](int64_t drop, int64_t goods) {
        auto package = Repository.ItemPkg[drop];
        return std::any_of(package->rows.begin(), package->rows.end(),
                           [&](const ItemPkgRow& line) { return line.ItemID == goods; });
    };
    for (int64_t id : Repository.Produce.ids()) {
        auto row = Repository.Produce[id];
        for (int shop : {row->ShopID, row->ShopID2})
            if (shop) {
                EXPECT_TRUE(sells(shop, id)) << id << " in shop " << shop;
            }
        if (row->Other == 8) {
            EXPECT_TRUE(gives(Repository.Mirror[501]->Drop, id)) << id;
        }
        if (auto trial = Repository.Instance[row->InstanceID]) {
            EXPECT_TRUE(std::any_of(trial->DropID.begin(), trial->DropID.end(), [&](int drop) {
                return gives(drop, id);
            })) << id;
        }
        for (int stage : row->MissionID) {
            auto mission = Repository.Mission[stage];
            if (stage) {
                EXPECT_TRUE(gives(mission->SpecialID, id) || gives(mission->Reward1, id) || gives(mission->Reward, id))
                    << id;
            }
        }
    }
}

TEST_F(EconomyTest, FriendsCannotEndATreasureHuntAtOnce) {
    for (int64_t id : Repository.Treasurehunt.ids()) {
        auto row = Repository.Treasurehunt[id];
        EXPECT_GT(row->DemandTime, row->AssistNumber * 1800) << id;
        EXPECT_LT(row->DemandTime, 86400) << id;
    }
}

TEST_F(EconomyTest, RandomNamesFitTheirField) {
    ASSERT_EQ(Repository.Robotnames.ids().size(), 221u);
    for (int64_t id : Repository.Robotnames.ids()) {
        auto row = Repository.Robotnames[id];
        for (const std::string& name : {row->surname, row->MenName, row->WomenName})
            // A surname or given name has one or two characters.
            EXPECT_TRUE(name.size() == 3 || name.size() == 6) << id;
    }
}

// All reward lists can be read, and whatever their lines name exists.
TEST_F(EconomyTest, RewardListsNameWhatExists) {
    auto names = rewardTableNames();
    EXPECT_EQ(faultsIn("rewards/"), std::vector<std::string>{});
    EXPECT_GT(names.size(), 50u);
    for (const std::string& name : names)
        for (const RewardTier& tier : RewardTable(name.c_str()))
            for (const Reward& reward : tier.rewards) {
                if (reward.kind == GOODS) {
                    EXPECT_TRUE(Repository.Goods[reward.id]) << name << " " << reward.id;
                }
                if (reward.kind == EQUIP || reward.kind == ITEM) {
                    EXPECT_TRUE(Repository.Item[reward.id]) << name << " " << reward.id;
                }
            }
    for (const MallRow& row : MallConfig) EXPECT_TRUE(getCommonBillingDataWithID(row.ID)) << row.ID;
}

// A task's row may lack the kind, number or goods of a reward by mistake. Players would then get no reward.
TEST_F(EconomyTest, TasksPayWhatTheirRowsName) {
    auto check = [](const auto& table) {
        for (int64_t id : table.ids()) {
            const auto& row = *table[id];
            size_t named = 0;
            for (size_t i = 0; i < row.RewardType.size(); ++i)
                named += row.RewardType[i] || row.Number[i] || row.GoodsID[i];
            const auto rewards = taskRewards(row);
            EXPECT_EQ(rewards.size(), named) << id;
            EXPECT_FALSE(rewards.empty()) << id;
            for (const Reward& reward : rewards) {
                EXPECT_TRUE(reward.kind != GOODS || Repository.Goods[reward.id]) << id;
                EXPECT_TRUE(reward.kind != EQUIP || Repository.Item[reward.id]) << id;
            }
        }
    };
    check(Repository.Task);
    check(Repository.Achieve);
    check(Repository.Guidetask);
}

// A reward can be written as an id alone, because the id tells its kind.
TEST_F(EconomyTest, IdsTellGoodsAndPiecesApart) {
    for (int64_t id : Repository.Goods.ids()) EXPECT_EQ(kindOfId(id), GOODS) << id;
    for (int64_t id : Repository.Item.ids()) EXPECT_EQ(kindOfId(id), id < 11000000 ? EQUIP : ITEM) << id;
}

}  // namespace
