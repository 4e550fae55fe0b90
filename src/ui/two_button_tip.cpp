#include "ui/two_button_tip.h"

#include "engine/director.h"
#include "host/log.h"
#include "ui/view.h"

namespace {
constexpr int PRIORITY = MENU_PRIORITY - 1;

class TwoButtonView : public View {
public:
    TwoButtonView(const std::string& text, std::function<void()> ok) : View("QVTips02"), ok(std::move(ok)) {
        blockTouches(PRIORITY);
        child<Button>("cancel")->onTap = whileOpen(&TwoButtonView::QVTips0201);
        child<Button>("ok")->onTap = whileOpen(&TwoButtonView::QVTips0202);
        play("Timeline1");
        if (!text.empty()) writeInWindow(*child<Label>("text"), text);
    }

private:
    void QVTips0201() {
        dlog("关闭");
        close();
    }

    // The question closes before `ok` runs, because `ok` may ask the next question.
    void QVTips0202() {
        dlog("确定");
        close();
        if (ok) ok();
    }

    void closed() override {
        if (TwoButtonTip.lock().get() == this) TwoButtonTip = {};
    }

    std::function<void()> ok;
};
}  // namespace

void showTip02(const std::string& text, std::function<void()> ok, const NodePtr& parent) {
    closeView<TwoButtonView>();
    TwoButtonTip =
        (parent ? parent : director().scene())->add(make<TwoButtonView>(text, std::move(ok)), zOfDialog(PRIORITY));
}
