#include "heroes/older/strength_rise.h"

#include "engine/label.h"
#include "runtime/openers.h"
#include "ui/window_stack.h"

static Ref<Layout> popup;

int64_t rolledOn(int64_t number, int digits) {
    if (number <= 0) return 0;
    std::string text = std::to_string(number);
    for (size_t i = text.size() - std::min(text.size(), size_t(digits)); i < text.size(); ++i)
        text[i] = text[i] == '9' ? '0' : char(text[i] + 1);
    if (text[0] == '0') text[0] = '1';
    return std::stoll(text);
}

void gui28Init() {
    constexpr double ROLLS_FROM = 1, ROLLS_TO = 1.5, ENDS = 2.15, STEP = .05;
    Gui28Close();
    auto layer = openWindow("QVGui28", "gui28Table.gamelayer", {}, false);
    popup = layer;
    const int64_t from = gui28Data->oldNum.value_or(0), to = gui28Data->newNum;
    layer->onExit.push_back([to] { gui28Data->oldNum = to; });
    layer->play("Timeline1");
    layer->child<Layout>("finger")->play("Finger2");
    layer->child<Label>("number")->set(from);
    const int digits = int(std::to_string(std::abs(to - from)).size());
    layer->every(STEP, [=, layer = layer.get(), time = 0., shown = from]() mutable {
        time += STEP;
        if (time >= ENDS) return Gui28Close();
        if (time < ROLLS_FROM) return;
        shown = time < ROLLS_TO ? rolledOn(shown, digits) : to;
        layer->child<Label>("number")->set(shown);
    });
}

void Gui28Close() {
    if (auto layer = popup.lock()) layer->remove();
    popup = {};
}

void loadStrengthRise() {
    // Values: the old and the new strength.
    bindOpener("gui28Init", [](const Words& values) {
        *gui28Data = {wordNumber(values, 1, 345), wordNumber(values, 2, 362)};
        gui28Init();
    });
}
