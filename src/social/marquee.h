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

// The notices that wait for it; the first is the one that runs.
struct MovingNotice {
    Notice strTab;
    int priLv = 0;
    std::optional<double> endTime;  // once it has begun: after a change of scene it goes on where it would be
};
inline Declared<std::deque<MovingNotice>> moveNoticeTable;

// Shows the next one, unless one is running.
void refreshMoveNoticeLayer();

void loadMarquee();
