// The notice that scrolls over the town.
#pragma once

#include "engine/node.h"
#include "runtime/declared.h"
#include "social/notices.h"

struct Marquee {
    Ref<Node> gamelayer;  // the notice's layer, while one is shown
    int priLv = 0;        // 1 shows the notice over every window, 0 only while no window is open
};
inline Marquee gui0120Table;

// Shows the next notice, unless one is running.
void refreshMoveNoticeLayer();

void loadMarquee();
