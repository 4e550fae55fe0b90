// A window over the main screen whose content depends on the time of day. It redraws itself every hour.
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
    // Only one finger is allowed while the window is open, because a second one could claim a reward twice.
    void opened() override { director().multiTouch = false; }
    void closed() override { director().multiTouch = SMGui01_Table->isOpenMultiTouch; }

private:
    int64_t hour = gameTime() / 3600;
};
