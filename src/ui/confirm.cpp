#include "ui/confirm.h"

#include "host/log.h"
#include "ui/view.h"

namespace {
// The parts of the dialog's layout that each mode shows: a timeline, the ok button, and one or two labels.
struct Variant {
    const char *timeline, *ok, *first, *second;
};
// clang-format off
const std::map<EnterTipMode, Variant> VARIANTS{
    {EnterTipMode_Defualt, {"Timeline1",        "ok",  "text",     ""        }},
    {EnterTipMode_DIY,     {"Timeline5",        "ok1", "line1",    "line2"   }},
    {EnterTipMode_Money,   {"Default Timeline", "ok1", "question", ""        }},
    {EnterTipMode_Gold,    {"Default Timeline", "ok1", "question", ""        }},
    {EnterTipMode_Just,    {"Timeline2",        "ok3", "text",     ""        }},
    {EnterTipMode_NoGold,  {"Timeline3",        "ok4", "text",     ""        }},
    {EnterTipMode_NoMoney, {"Timeline4",        "ok1", "text",     ""        }},
};
// clang-format on

class QuestionView : public View {
public:
    QuestionView(const TipText& text, std::function<void()> onCancel, std::function<void()> onOk, EnterTipMode mode,
                 int64_t amount, int touchPriority)
        : View("QVTips02", "EnterTip"), onCancel(std::move(onCancel)), onOk(std::move(onOk)), mode(mode) {
        priority = touchPriority;
        z = zOfDialog(priority);
        auto& variant = VARIANTS.at(mode);
        child<Button>(variant.ok)->onTap = whileOpen(&QuestionView::agree);
        child<Button>("cancel")->onTap = whileOpen(&View::close);
        play(variant.timeline);
        writeInWindow(*child<Label>(variant.first), text.first);
        if (*variant.second) writeInWindow(*child<Label>(variant.second), text.second);
        child<Label>("amount")->set(amount);
        if (mode == EnterTipMode_Money) child<Sprite>("currency")->show("QVUI02_03.png");
    }

    // A notice has only an ok button, so closing it counts as a tap on ok.
    void close() override { mode == EnterTipMode_Just ? agree() : answer(onCancel); }

private:
    // The tutorial is told of the tap on ok first, and may open a newer question. So `answer` must remove only the old
    // question.
    void agree() {
        RunRookieAtferMn();
        answer(onOk);
    }

    void answer(const std::function<void()>& callback) {
        remove();
        if (callback) callback();
    }

    void closed() override {
        if (EnterTip.lock().get() == this) EnterTip = {};
    }

    std::function<void()> onCancel, onOk;
    EnterTipMode mode;
};
}  // namespace

void showEnterTip(const TipText& text, std::function<void()> cancel, std::function<void()> ok, EnterTipMode mode,
                  int64_t amount, int priority) {
    if (!text.second.empty() && mode == EnterTipMode_Defualt) mode = EnterTipMode_DIY;
    dlog("showEnterTip %s", text.first.c_str());
    EnterTip = openView<QuestionView>(text, std::move(cancel), std::move(ok), mode, amount, priority);
}

void ShowJustTip(const std::string& text, std::function<void()> ok, int priority) {
    showEnterTip(text, {}, std::move(ok), EnterTipMode_Just, 0, priority);
}
void ShowGoldCostTip(const std::string& text, int64_t diamonds, std::function<void()> cancel,
                     std::function<void()> ok) {
    showEnterTip(text, std::move(cancel), std::move(ok), EnterTipMode_Gold, diamonds);
}
void ShowMoeyCostTip(const std::string& text, int64_t money, std::function<void()> cancel, std::function<void()> ok) {
    showEnterTip(text, std::move(cancel), std::move(ok), EnterTipMode_Money, money);
}
