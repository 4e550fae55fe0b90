#include "ui/two_button_tip.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/widgets.h"

static constexpr int ABOVE_ALL = 3000;

void showTip02(const std::string& text, std::function<void()> ok) {
    TwoButtonTip->remove();
    auto tip = loadLayout("QVTips02");
    TwoButtonTip = tip;
    tip->blockTouches(MENU_PRIORITY - 1);
    tip->play("Timeline1");
    if (!text.empty()) tip->child<Label>("text")->set(text);
    // It has gone before the answer's work begins, which may ask the next question.
    tip->child<Button>("cancel")->onTap = [] { TwoButtonTip->remove(); };
    tip->child<Button>("ok")->onTap = [ok = std::move(ok)] {
        auto answered = ok;
        TwoButtonTip->remove();
        if (answered) answered();
    };
    director().scene()->add(tip, ABOVE_ALL);
}
