// Tests the fights in the town's dungeons: where the heroes and enemies stand, and how much damage the player's taps
// do.
#include "battle/view/dungeon_scene.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/town.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "tests/game_test.h"

TEST_F(GameTest, HeroesGatherAroundTheirDungeonEnemy) {
    enterGame();
    DungeonRecord& record = *GetDungeon().getUnit(1001);
    record.DungeonStatus = 1, record.OpenTime = 0, record.EnemyKilled = 10, record.EnemyIndex = 0;
    record.CardID[0] = GetCardMgr().units.begin()->first;
    DungeonScene row(1001);
    row.world->watched = true;
    EXPECT_FALSE(row.enemy(2)->hidden);
    EXPECT_TRUE(row.enemy(3)->hidden);
    const Card& hero = *row.world->currentCards[CardGroupFriend].at(0);
    EXPECT_EQ(hero.posX, -165);

    record.EnemyIndex = 2, record.EnemyEndTime = gameTime() + 600;
    row.ChangeStatusInDungeon();
    for (int i = 0; i < 600; ++i) row.update(0.02);
    EXPECT_LE(std::abs(hero.posX - row.enemy(2)->posX), 90);
    EXPECT_TRUE(std::ranges::any_of(row.world->cues,
                                    [&](auto& cue) { return cue.kind == Cue::Number && cue.card == row.enemy(2); }));
    EXPECT_EQ(row.enemy(2)->getHP(), row.enemy(2)->getMaxHP());
}

TEST_F(GameTest, QuickDungeonTapsWeighLessAndAreSeldomCritical) {
    enterGame();
    GetDungeon().getUnit(1001)->Critical = 1;
    gui01_Table->dungeonCritical[1001] = 1;
    DungeonScene row(1001);
    GameScene& world = *row.world;
    world.watched = true;
    Card& enemy = *row.enemy(2);
    enemy.dungeonTapBaseDamage = -100;
    auto strike = [&] {
        world.cues.clear();
        enemy.handleAction({world.tables.skill(22001001), &enemy, &enemy});
        return world.cues.at(0).amount;
    };
    world.time = 5;
    EXPECT_EQ(strike(), -300);
    EXPECT_EQ(strike(), -600);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("criticalTime1001"), 1);
    world.time = 10;
    enemy.EmemyHitedInDungeon(), enemy.EmemyHitedInDungeon();
    EXPECT_EQ(strike(), -100);
    EXPECT_EQ(strike(), -100);

    world.cues.clear();
    for (int i = 0; i < 20; ++i) enemy.EmemyHitedInDungeon();
    EXPECT_EQ(std::ranges::count(world.cues, Cue::TapCoin, &Cue::kind), 19) << "the 22nd in a second throws no coin";
}
