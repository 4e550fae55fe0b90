// The portraits of the player's heroes in a fight: each shows how far his stunt has recharged, and starts it with a tap.
#pragma once

#include "battle/world.h"
#include "engine/node.h"

// Its width is what its slots take, 32 points each; the host places its middle. It follows the fight from round to round.
class HeroBar : public Node {
public:
    explicit HeroBar(std::shared_ptr<GameScene> world = gWorldData);

    // Screens that open over a running fight switch the slots off and on again. New slots take it over.
    static void setAllMenuEnable(bool enabled);

protected:
    void tick(double seconds) override;

private:
    struct Slot;
    void build();
    std::shared_ptr<GameScene> world;
    std::vector<std::shared_ptr<Slot>> slots;
    int round = -1;
};

// Starts the stunt of slot 1 to 6, if it has recharged.
void SMGui10001_01(int slot);

void loadHeroBar();
