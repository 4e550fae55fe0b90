#include "dialogs/strength_change.h"

#include "engine/action.h"
#include "runtime/chance.h"
#include "ui/view.h"

namespace {
constexpr double ROLL_FROM = 1. / 3, ROLL_TO = 4. / 3;

std::string randomDigits(size_t count) {
    std::string digits(count, '0');
    for (char& digit : digits) digit = char('0' + anyOf(0, 9));
    return digits;
}

class StrengthChangeView : public View {
public:
    StrengthChangeView(int64_t before, int64_t now) : View("SMGui09", "SMGui09") {
        auto value = child<Label>("value"), change = child<Label>(now > before ? "gain" : "loss");
        value->set(before);
        change->set((now > before ? "+" : "-") + std::to_string(std::abs(now - before)));
        play("Timeline1");
        const double end = seconds("Timeline1");
        auto roll = [=](Node&, double part) {
            const double time = part * end;
            if (time >= ROLL_TO) value->set(now);
            else if (time >= ROLL_FROM) value->set(randomDigits(std::to_string(now).size()));
            change->parent()->visible = change->visible = time >= ROLL_TO;
        };
        run(sequence({during(end, roll), removeSelf()}));
    }
};
}  // namespace

void ShowFightChangeTip(int64_t before, int64_t after) {
    if (before != after) showView(make<StrengthChangeView>(before, after));
}
