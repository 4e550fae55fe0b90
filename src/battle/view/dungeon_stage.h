// Draws the figures of one of the town's dungeons, with their hits and numbers. The node's origin is the middle of the
// dungeon's floor.
#pragma once

#include "battle/view/dungeon_scene.h"
#include "engine/node.h"

class CardNode;
class FloatingNumbers;
class SkillNode;

class DungeonStage : public Node {
public:
    explicit DungeonStage(int64_t dungeonIndex);

    DungeonScene scene;
    // True while the enemies stand still during a lesson of the tutorial.
    bool holdsEnemies = false;
    bool inEarshot = false;                                // whether the dungeon can be heard; windows mute it
    void showTimeLeft(int slot, const std::string& time);  // shows the remaining time above an enemy

protected:
    void tick(double seconds) override;

private:
    void showCue(const Cue& cue);

    std::map<const Card*, std::shared_ptr<CardNode>> figures;
    std::map<uint32_t, std::shared_ptr<SkillNode>> blows;
    std::shared_ptr<FloatingNumbers> numbers;
};
