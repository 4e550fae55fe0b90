#include "heroes/older/strength_rise.h"

#include "runtime/openers.h"
#include "ui/view.h"

int64_t rolledOn(int64_t number, int digits) {
    if (number <= 0) return 0;
    std::string text = std::to_string(number);
    for (size_t i = text.size() - std::min(text.size(), size_t(digits)); i < text.size(); ++i)
        text[i] = text[i] == '9' ? '0' : char(text[i] + 1);
    if (text[0] == '0') text[0] = '1';
    return std::stoll(text);
}

namespace {
class StrengthRiseView : public View {
public:
    StrengthRiseView() : View("QVGui28", "gui28Table.gamelayer", false) {
        play("Timeline1");
        child<Layout>("finger")->play("Finger2");
        child<Label>("number")->set(from);
        every(ROLL_SECONDS, [this] { roll(); });
    }

private:
    static constexpr double ROLLS_FROM = 1, ROLLS_TO = 1.5, ENDS = 2.15, ROLL_SECONDS = .05;

    void roll() {
        time += ROLL_SECONDS;
        if (time >= ENDS) return Gui28Close();
        if (time < ROLLS_FROM) return;
        shown = time < ROLLS_TO ? rolledOn(shown, int(std::to_string(std::abs(to - from)).size())) : to;
        child<Label>("number")->set(shown);
    }

    void closed() override { gui28Data->oldNum = to; }

    const int64_t from = gui28Data->oldNum.value_or(0), to = gui28Data->newNum;
    int64_t shown = from;
    double time = 0;
};
}  // namespace

void gui28Init() { openView<StrengthRiseView>(); }
void Gui28Close() { closeView<StrengthRiseView>(); }

void loadStrengthRise() {
    // Opens the popup. The arguments are the army's old and new strength.
    bindOpener("gui28Init", [](const Words& values) {
        *gui28Data = {wordNumber(values, 1, 345), wordNumber(values, 2, 362)};
        gui28Init();
    });
}
