// A window over the main screen that shows what holds for one game day: it redraws itself at 05:00.
#pragma once

#include "engine/director.h"
#include "home/main_scene.h"
#include "runtime/game_clock.h"
#include "ui/view.h"

class DayWindow : public View {
public:
    explicit DayWindow(const std::string& layout) : View(layout, layout) {
        repeatEvery(1, [this] {
            if (const int64_t today = gameDayOf(gameTime()); std::exchange(day, today) != today) refresh();
        });
    }

protected:
    // A second finger would claim twice.
    void opened() override { director().multiTouch = false; }
    void closed() override { director().multiTouch = SMGui01_Table->isOpenMultiTouch; }

private:
    int64_t day = gameDayOf(gameTime());
};
