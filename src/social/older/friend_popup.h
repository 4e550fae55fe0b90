// One friend on the older screens: who he is, his line-up, and what the player can do with him.
#pragma once

#include "engine/node.h"
#include "host/value.h"

void gui4004Init(const Value& details);  // the answer to `getFriendDetails`
void QVMenu40_04_01();                   // closes it

struct LineUpHero {
    int64_t dataId;
    int quality;
    int64_t level;
};
// The six cards of its layout. Those without such a hero are left out, and the others stand in the middle.
void showLineUp(Node& window, std::vector<LineUpHero> heroes);
