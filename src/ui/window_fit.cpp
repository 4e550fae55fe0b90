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
