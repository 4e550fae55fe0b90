// A home dungeon as it is seen: three enemies in a line, the heroes sent there around the one they fight, a summoned
// boss. Nobody wins or falls here: the figures act out the dungeon's record.
#pragma once

#include "battle/rules/world.h"
#include "home/town/dungeon_record.h"

class DungeonScene {
public:
    // Dungeon 1001 to 1006. The row's middle is at 0, 0 of its world's field.
    explicit DungeonScene(int64_t dungeonIndex);

    const int64_t index;
    const std::shared_ptr<GameScene> world = std::make_shared<GameScene>(CombatTypeMap, DungeonMode);
    Card* enemy(int slot) const;  // 1 to 3
    Card* boss() const;           // none if none is summoned
    // Not so the enemies whom nobody can attack just now: another one is fought, or no hero is there.
    bool isInPlay(const Card& card) const;

    void refresh();  // all figures anew, after the record's heroes or boss have changed
    // After each change of what else the record says: who can be seen, and whom the heroes fight.
    void ChangeStatusInDungeon();
    void EmemyHitedInDungeon(int slot);  // a tap: everyone strikes at once
    void EmemySpeedUpInDungeon();
    void update(double seconds);  // once a frame, while the row is on the screen

private:
    const DungeonRecord& record() const;
    void takePlaces(bool walk);
};
