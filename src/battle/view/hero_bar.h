// The portraits of the player's heroes in a fight: each shows how far his stunt has recharged, and starts it with a
// tap.
#pragma once

#include "battle/rules/world.h"
#include "engine/node.h"

// Its width is what its slots take, 32 points each, 42 in the country war; in the older modes they are cards with the
// hero's health. The host places its middle. It follows the fight from round to round.
class HeroBar : public Node {
public:
    explicit HeroBar(std::shared_ptr<GameScene> world = gWorldData);

protected:
    void tick(double seconds) override;

private:
    struct Slot;
    void createMyCardsBar();
    std::shared_ptr<GameScene> world;
    std::vector<std::shared_ptr<Slot>> myCardsBar;
    int round = -1;
};

// Starts the stunt of slot 1 to 6, if it has recharged.
void SMGui10001_01(int slot);

void loadHeroBar();
