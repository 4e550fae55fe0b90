// Who fights on each side of a combat type.
#pragma once

#include "battle/world.h"

struct Sides {
    SideEntries friends, enemies;
};

// From the player's records, the static tables and the world's `combatData`. Sets what else the kind of fight fixes: the
// stage's mission, the boss, the seed.
Sides resetCombatData(GameScene& world);
