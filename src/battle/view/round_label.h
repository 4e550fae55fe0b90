// The label above the main screen's fight. It shows the current stage and the distance to the next guard boss, or to
// the last stage after the last boss. If a stage has beaten the player twice, it offers advice. During a fight against
// a guard boss it shows the boss's number.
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
    void showAdvice();
    std::shared_ptr<GameScene> world;
    std::shared_ptr<Layout> layout;
    int round = -1;
};

// The best way to become strong enough for a stage, and a function that opens it.
struct Advice {
    const char* words;
    void (*follow)();
};
Advice adviceForStage();
