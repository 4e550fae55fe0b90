// The notice that scrolls over the screen.
#pragma once

#include "engine/node.h"

struct Marquee {
    Ref<Node> gamelayer;  // while one is shown
    int priLv = 0;        // 1: over every window; 0: only over the bare town
};
inline Marquee gui0120Table;

// Called whenever a window opens or closes. `windows` is how many are open.
void showMarqueeByPriority(int windows);
