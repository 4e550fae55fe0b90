// The label above the endless fight: which stage is under way, and how far it is to the next guard boss, or behind the
// last one to the end. To whom a stage has beaten twice it offers what would help most. During a fight with a guard
// boss it names him by his number.
#pragma once

#include "battle/rules/world.h"
#include "engine/layout.h"

class RoundLabel : public Node {
public:
    explicit RoundLabel(std::shared_ptr<GameScene> world = gWorldData);

protected:
    void tick(double seconds) override;

private:
    void refreshRoundTTF();
    std::shared_ptr<GameScene> world;
    std::shared_ptr<Layout> layout;
    int round = -1;
};

// What would help most against a stage that is too hard, and the way there.
struct Advice {
    const char* words;
    void (*follow)();
};
Advice adviceForStage();
