#include "social/marquee.h"

#include "home/town/town.h"

void showMarqueeByPriority(int windows) {
    auto layer = gui0120Table.gamelayer.lock();
    if (!layer) return;
    if (gui0120Table.priLv == 1) layer->visible = true;
    if (gui0120Table.priLv == 0) layer->visible = windows == 1 && gui01_Table->gameLayer;
}
