#include "app/theme_window.h"

#include "engine/director.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/widgets.h"

namespace {

// Plays all animations of a figure, one after another. The label shows the name of each.
void perform(Figure& figure, Label& label) {
    auto left = std::make_shared<std::vector<std::string>>(figure.data->animations());
    figure.onEnd = [&figure, &label, left](const std::string&) {
        if (left->empty()) {
            label.set("演武完毕");
            return figure.play("Standby", true);
        }
        label.set(left->back());
        figure.play(left->back());
        left->pop_back();
    };
    figure.play("Standby");
}

}  // namespace

void openThemeWindow() {
    auto layout = loadLayout("ThemeWindow");
    auto tip = layout->child("tip")->child<Label>("text");
    for (int tab = 1; tab <= 5; ++tab)
        layout->child<Button>("tab" + std::to_string(tab))->onTap = [window = layout.get(), tab] {
            for (int one = 1; one <= 5; ++one)
                window->child<Button>("tab" + std::to_string(one))->selected = one == tab;
        };
    for (const char* name : {"refresh", "red", "sand", "gold"}) {
        auto button = layout->child<Button>(name);
        button->onTap = [tip = tip.get(), button = button.get()] { tip->set("点了“" + button->text() + "”"); };
    }
    layout->child<Button>("close")->onTap = [window = layout.get()] { window->remove(); };
    for (const char* name : {"left", "right"}) perform(*layout->child<Figure>(name), *layout->child<Label>("doing"));
    layout->blockTouches();
    director().scene()->add(layout, 100);
}
