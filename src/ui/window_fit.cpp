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

double closeUp(Node& lines) {
    double height = 0;
    for (auto& line : lines.children())
        if (line->visible) line->position.y = -(height += line->size.h);
    return height;
}

// What stands lower than this belongs to a window's lower edge.
constexpr double WINDOW_FOOT = 45;

void fitLines(Node& window) {
    constexpr double FRAME = 34;
    stretchWindow(window, WINDOW_FOOT, closeUp(*window.child("lines")) + FRAME - window.size.h);
}

void fitTable(Node& window, TableView& table, double height) {
    stretchWindow(window, WINDOW_FOOT, height - std::exchange(table.size.h, height));
}
