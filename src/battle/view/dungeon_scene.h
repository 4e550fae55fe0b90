// The figures in one of the town's dungeons: three enemies in a line, the heroes around the enemy that they fight, and
// a summoned boss. Nobody can win or die here; the figures only show the dungeon's record.
#pragma once

#include "battle/rules/world.h"
#include "home/town/dungeon_record.h"

class DungeonScene {
public:
    // Creates the scene of dungeon 1001 to 1006. The middle of the line of enemies is at 0, 0 of the field.
    explicit DungeonScene(int64_t dungeonIndex);

    const int64_t index;
    const std::shared_ptr<GameScene> world = std::make_shared<GameScene>(CombatTypeMap, DungeonMode);
    Card* enemy(int slot) const;  // the enemy in slot 1 to 3
    Card* boss() const;           // the summoned boss; null if there is none
    // False for enemies that can't be attacked now, because the heroes fight another one or there are no heroes.
    bool isInPlay(const Card& card) const;

    void refresh();  // creates all figures again, after the heroes or the boss have changed
    // Called after any other change of the record. Updates which figures are visible, and whom the heroes fight.
    void ChangeStatusInDungeon();
    void EmemyHitedInDungeon(int slot);  // called after a tap on an enemy: all heroes strike at once
    void EmemySpeedUpInDungeon();
    void update(double seconds);  // called in each frame while the dungeon can be seen

private:
    const DungeonRecord& record() const;
    void takePlaces(bool walk);
};
