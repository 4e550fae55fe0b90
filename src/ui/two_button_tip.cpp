#include "ui/two_button_tip.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/widgets.h"

namespace {
constexpr int ABOVE_ALL = 3000;
Ref<Layout> open;
}  // namespace

void showTip02(const std::string& text, std::function<void()> ok) {
    open->remove();
    auto tip = loadLayout("QVTips02");
    open = tip;
    tip->blockTouches(MENU_PRIORITY - 1);
    tip->play("Timeline1");
    if (!text.empty()) tip->child<Label>("text")->set(text);
    // It has gone before the answer's work begins, which may ask the next question.
    tip->child<Button>("cancel")->onTap = [] { open->remove(); };
    tip->child<Button>("ok")->onTap = [ok = std::move(ok)] {
        auto answered = ok;
        open->remove();
        if (answered) answered();
    };
    director().scene()->add(tip, ABOVE_ALL);
}
