#include "social/marquee.h"

#include "engine/action.h"
#include "engine/director.h"
#include "engine/frame_room.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "home/town/town.h"
#include "runtime/game_clock.h"
#include "ui/window_stack.h"

static void showMarqueeByPriority() {
    auto layer = gui0120Table.gamelayer.lock();
    if (!layer) return;
    if (gui0120Table.priLv == 1) layer->visible = true;
    if (gui0120Table.priLv == 0) layer->visible = mGuiMgr.size() == 1 && gui01_Table->gameLayer;
}

static void gui0120Init(MovingNotice& notice) {
    constexpr double SPEED = 60, FONT = 11, TO_LOWER_CAVE = 242;
    auto layer = director().scene()->add(loadLayout("QVGui01.20"), Z_MESSAGES - 1);
    gui0120Table = {layer, notice.priLv};
    showMarqueeByPriority();
    // The notice is placed below the upper bars. While the town shows its dungeons, it is placed lower, so that the
    // first dungeon's buttons can be reached.
    layer->every(
        0, [layer = layer.get()] { layer->position.y = gui01_Table->chestFlag ? -TO_LOWER_CAVE : frameRoom().above; });

    auto strip = layer->child("strip");
    auto line = strip->add(make<Node>());
    for (const NoticeRun& run : notice.strTab)
        line->size.w += line->add(at(make<Label>(run.text, FONT, run.colour), {line->size.w, 0}, {0, .5}))->measure().w;
    if (!notice.endTime) notice.endTime = preciseGameTime() + (strip->size.w + line->size.w) / SPEED;
    const double left = *notice.endTime - preciseGameTime();
    line->position = {left * SPEED - line->size.w, strip->size.h / 2};
    line->run(moveBy(left, {-left * SPEED, 0}));
    layer->after(left, [] {
        if (!moveNoticeTable->empty()) moveNoticeTable->pop_front();
        std::exchange(gui0120Table.gamelayer, {})->remove();
        refreshMoveNoticeLayer();
    });
}

void refreshMoveNoticeLayer() {
    if (gui0120Table.gamelayer && gui0120Table.gamelayer->onScreen()) return;
    auto& waiting = *moveNoticeTable;
    while (!waiting.empty() && waiting.front().endTime.value_or(INFINITY) <= preciseGameTime()) waiting.pop_front();
    if (!waiting.empty()) gui0120Init(waiting.front());
}

void loadMarquee() { mGuiMgr.onChange.push_back(showMarqueeByPriority); }
