#include "dialogs/strength_change.h"

#include "engine/action.h"
#include "engine/director.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "runtime/chance.h"
#include "ui/view.h"
#include "ui/window_stack.h"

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
        // A tap closes the popup early, and still reaches the node below it.
        onTouch({.began = [this](const Touch&) { return close(), false; }, .swallow = false, .everywhere = true});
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

void ShowTopStrengthUpdateTip() {
    if (std::exchange(topStrength->IsUpdateTopStrength, false))
        ShowFightChangeTip(topStrength->TopStrength_Old, topStrength->TopStrength_New);
}

// Shows the popup once all windows but the first one over the main screen are closed. A change on the equipment tab is
// shown at once if no other window is open.
void loadStrengthChange() {
    topStrengthChanged = [] {
        if (mGuiMgr.size() == 2 && mGuiMgr.windows[1].name == "SMGui08") ShowTopStrengthUpdateTip();
    };
    director().every(0, [lastSize = 0]() mutable {
        const int size = mGuiMgr.size();
        if (std::exchange(lastSize, size) > 2 && size == 2 && GetBasicInfo().unit.RookieStep > STEP_FIRST_TASK)
            ShowTopStrengthUpdateTip();
    });
}
