// The portraits of the player's heroes during a fight. Each shows how far the hero's special skill has recharged, and a
// tap starts it.
#pragma once

#include "battle/rules/world.h"
#include "engine/node.h"

// The bar. It is as wide as its slots: 32 points each, or 42 in the country war. In the town's modes the slots are
// cards with the hero's hit points. The caller places the middle of the bar. It is updated in each round.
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

// Starts the special skill of the hero in slot 1 to 6, if it is ready.
void SMGui10001_01(int slot);

void loadHeroBar();
