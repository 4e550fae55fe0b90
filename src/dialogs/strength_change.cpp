#include "dialogs/strength_change.h"

#include "engine/action.h"
#include "engine/label.h"
#include "runtime/chance.h"
#include "ui/window_stack.h"

namespace {
constexpr double ROLL_FROM = 1. / 3, ROLL_TO = 4. / 3;

std::string randomDigits(size_t count) {
    std::string digits(count, '0');
    for (char& digit : digits) digit = char('0' + anyOf(0, 9));
    return digits;
}
}  // namespace

void ShowFightChangeTip(int64_t before, int64_t after) {
    if (before == after) return;
    auto popup = openWindow("SMGui09", "SMGui09");
    auto value = popup->child<Label>("value"), change = popup->child<Label>(after > before ? "gain" : "loss");
    value->set(before);
    change->set((after > before ? "+" : "-") + std::to_string(std::abs(after - before)));
    popup->play("Timeline1");
    const double end = popup->seconds("Timeline1");
    const size_t digits = std::to_string(after).size();
    popup->run(sequence({during(end,
                                [=](Node&, double part) {
                                    const double time = part * end;
                                    if (time >= ROLL_TO) value->set(after);
                                    else if (time >= ROLL_FROM) value->set(randomDigits(digits));
                                    change->parent()->visible = change->visible = time >= ROLL_TO;
                                }),
                         removeSelf()}));
}
