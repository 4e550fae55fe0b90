// The town's window of a friend: level and line-up, and what the player can do.
#pragma once

#include "engine/node.h"
#include "host/value.h"

void gui4004Init(const Value& details);  // opens the window of a friend; `details` is the answer to `getFriendDetails`
void QVMenu40_04_01();                   // closes the window of a friend

struct LineUpHero {
    int64_t dataId;
    int quality;
    int64_t level;
};
// Shows up to six heroes on the layout's cards. Empty cards are hidden, and the others are centred.
void showLineUp(Node& window, std::vector<LineUpHero> heroes);
