// One friend on the older screens: who he is, his line-up, and what the player can do with him.
#pragma once

#include "engine/node.h"
#include "host/value.h"

void gui4004Init(const Value& details);  // the answer to `getFriendDetails`
void QVMenu40_04_01();                   // closes it

// One of the six cells of its layout; hidden where there is no such hero.
void showLineUpHero(Node& cell, int64_t dataId, int quality, int64_t level);
