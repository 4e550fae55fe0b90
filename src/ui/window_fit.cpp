#include "ui/window_fit.h"

#include "ui/window_stack.h"

void fitWindowToRows(Node& window, TableView& list) {
    const double needed = list.content()->size.h, spare = list.size.h - needed;
    if (needed <= 0 || spare <= 0) return;
    stretchWindow(window, list.position.y + list.size.h * (1 - list.anchor.y), -spare);
    list.position.y -= spare * list.anchor.y;
    list.size.h = needed;
    list.reload();
}

void fitToTab(Node& window, const Node& shown, double tallest) {
    constexpr double LEAST = .55;
    std::vector<TableView*> lists;
    for (auto& member : window.children())
        if (auto* list = dynamic_cast<TableView*>(member.get())) lists.push_back(list);
    auto* list = dynamic_cast<const TableView*>(&shown);
    const double height =
        list ? std::clamp(list->content()->size.h, tallest * LEAST, tallest) : std::min(shown.size.h, tallest);
    const TableView& first = *lists.at(0);
    const double more = height - first.size.h;
    if (more == 0) return;
    stretchWindow(window, first.position.y + first.size.h * (1 - first.anchor.y), more);
    window.position.y -= more * (1 - window.anchor.y);
    for (auto* each : lists) {
        each->size.h = height;
        each->position.y += more * each->anchor.y;
        each->reload();
    }
}

void showBehind(Node& scene, const TableView& list) {
    constexpr double MOST_COVERED = .6;
    scene.visible = list.content()->size.h < MOST_COVERED * list.size.h;
}

double closeUp(Node& lines) {
    double height = 0;
    for (auto& line : lines.children())
        if (line->visible) line->position.y = -(height += line->size.h);
    return height;
}

// Members of a window that lie lower than this many points keep their distance to its lower edge.
constexpr double WINDOW_FOOT = 45;

void fitLines(Node& window) {
    constexpr double FRAME = 34;
    stretchWindow(window, WINDOW_FOOT, closeUp(*window.child("lines")) + FRAME - window.size.h);
}

void fitTable(Node& window, TableView& table, double height) {
    stretchWindow(window, WINDOW_FOOT, height - std::exchange(table.size.h, height));
}
