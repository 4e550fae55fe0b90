// The figures of a home dungeon act out what its record says.
#include "battle/dungeon_scene.h"

#include "heroes/card_mgr.h"
#include "home/dungeon_mgr.h"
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
    EXPECT_EQ(hero.posX, -400);

    record.EnemyIndex = 2;
    row.ChangeStatusInDungeon();
    for (int i = 0; i < 600; ++i) row.update(0.02);
    EXPECT_LE(std::abs(hero.posX - row.enemy(2)->posX), 90);
    EXPECT_TRUE(std::ranges::any_of(row.world->cues, [&](auto& cue) { return cue.kind == Cue::Number && cue.card == row.enemy(2); }));
    EXPECT_EQ(row.enemy(2)->getHP(), row.enemy(2)->getMaxHP());
}
