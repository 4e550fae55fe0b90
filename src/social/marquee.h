// The notice that scrolls over the screen.
#pragma once

#include "engine/node.h"
#include "runtime/declared.h"
#include "social/notices.h"

struct Marquee {
    Ref<Node> gamelayer;  // while one is shown
    int priLv = 0;        // 1: over every window; 0: only over the bare town
};
inline Marquee gui0120Table;

// Shows the next one, unless one is running.
void refreshMoveNoticeLayer();

void loadMarquee();
