#include "guild/war/war_windows.h"

#include "engine/director.h"

WarWindow::WarWindow(const std::string& layout) : View(layout) {
    blockTouches();
    auto before = std::make_shared<bool>();
    onEnter.push_back([before] { *before = std::exchange(director().multiTouch, false); });
    onExit.push_back([before] { director().multiTouch = *before; });
}
