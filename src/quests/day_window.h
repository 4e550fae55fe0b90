// A window over the main screen that shows what holds for a game day and its hours: it redraws itself at each full one.
#pragma once

#include "engine/director.h"
#include "home/main_scene.h"
#include "runtime/game_clock.h"
#include "ui/view.h"

class DayWindow : public View {
public:
    explicit DayWindow(const std::string& layout) : View(layout, layout) {
        repeatEvery(1, [this] {
            if (const int64_t now = gameTime() / 3600; std::exchange(hour, now) != now) refresh();
        });
    }

protected:
    // A second finger would claim twice.
    void opened() override { director().multiTouch = false; }
    void closed() override { director().multiTouch = SMGui01_Table->isOpenMultiTouch; }

private:
    int64_t hour = gameTime() / 3600;
};
