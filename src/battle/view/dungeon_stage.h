// The figures of a home dungeon on the screen, with their blows and numbers. Its origin is the middle of their floor.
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
    bool holdsEnemies = false;                             // they keep still, as a lesson talks of them
    bool inEarshot = false;                                // is heard, unless a window is open
    void showTimeLeft(int slot, const std::string& time);  // on the panel over that enemy

protected:
    void tick(double seconds) override;

private:
    void showCue(const Cue& cue);

    std::map<const Card*, std::shared_ptr<CardNode>> figures;
    std::map<uint32_t, std::shared_ptr<SkillNode>> blows;
    std::shared_ptr<FloatingNumbers> numbers;
};
