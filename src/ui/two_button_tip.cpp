#include "ui/two_button_tip.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/widgets.h"
#include "runtime/log.h"
#include "ui/window_stack.h"

namespace {
constexpr int PRIORITY = MENU_PRIORITY - 1;

void QVTips0201() {
    dlog("关闭");
    std::exchange(TwoButtonTip, {})->remove();
}

// It has gone before the answer's work begins, which may ask the next question.
void QVTips0202(const std::function<void()>& ok) {
    dlog("确定");
    std::exchange(TwoButtonTip, {})->remove();
    if (ok) ok();
}
}  // namespace

void showTip02(const std::string& text, std::function<void()> ok, const NodePtr& parent) {
    TwoButtonTip->remove();
    auto tip = loadLayout("QVTips02");
    TwoButtonTip = tip;
    tip->blockTouches(PRIORITY);
    tip->play("Timeline1");
    if (!text.empty()) writeInWindow(*tip->child<Label>("text"), text);
    tip->child<Button>("cancel")->onTap = QVTips0201;
    tip->child<Button>("ok")->onTap = [ok = std::move(ok)] { QVTips0202(ok); };
    (parent ? parent : director().scene())->add(tip, zOfDialog(PRIORITY));
}
