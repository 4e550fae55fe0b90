#include "quests/older/lesson_finger.h"

#include "engine/director.h"
#include "engine/label.h"
#include "quests/guide/pointing_finger.h"
#include "ui/confirm.h"
#include "ui/window_stack.h"

namespace {

using Buttons = std::vector<std::shared_ptr<Button>>;

void collectButtons(const NodePtr& node, const LessonControl& control, bool inside, Buttons& found) {
    if (!node->visible) return;
    auto button = std::dynamic_pointer_cast<Button>(node);
    if (inside && button && (button->name == control.button || button->handler == control.button))
        found.push_back(button);
    auto* layout = dynamic_cast<const Layout*>(node.get());
    inside = inside || node->name == control.within || (layout && layout->file == control.within);
    for (auto& child : node->children()) collectButtons(child, control, inside, found);
}

// Returns the matching buttons, sorted from the top left.
Buttons controlsOf(const LessonControl& control) {
    Buttons found;
    collectButtons(director().scene(), control, false, found);
    if (control.tag) std::erase_if(found, [tag = control.tag()](auto& button) { return button->tag != tag; });
    std::ranges::stable_sort(found, {}, [](auto& button) {
        const Vec2 middle = button->boundsInScene().centre();
        return std::pair(-std::round(middle.y), middle.x);
    });
    return found;
}

class LessonFingerView : public PointingFinger {
public:
    LessonFingerView(LessonFinger given, std::function<void()> done)
        : PointingFinger(given.shields, {}), finger(std::move(given)), done(std::move(done)) {
        fill(RunRookieAtferMn, &LessonFingerView::accepted);
        child("hint")->visible = !finger.hint.empty();
        child<Label>("hintWords")->set(finger.hint);
    }

    std::shared_ptr<Button> button() const override {
        if (!onScreen()) return nullptr;
        for (auto& button : controlsOf(finger.control))
            if (reaches(button) && button->enabled) return button;
        return nullptr;
    }

private:
    bool touched(Button& pointed, bool onButton) override {
        if (!onButton && !finger.shields) remove();
        if (!onButton) return finger.shields;
        // The control may close the windows above its own, so the finger must leave the window stack first.
        standOnStack(false);
        isPressing = true;
        pointed.press();
        isPressing = false;
        if (currTouch == 0 && !finger.persists) remove();
        return true;
    }

    // Counts a tap only if the finger's own control has accepted it, and only while the finger exists.
    void accepted() {
        if (isPressing && ++currTouch == finger.needTouch) finish();
    }

    void finish() {
        remove();
        if (done) done();
    }

    void followed(Button* pointed, double) override {
        constexpr double HALF_HINT = 70, CLEARANCE = 18, HIGH = 380, BELOW_HAND = 52;
        standOnStack(pointed && finger.shields);
        if (!pointed) return;
        const double rise = aim.y > HIGH ? -BELOW_HAND : pointed->size.h / 2 + CLEARANCE;
        child("hint")->position = {std::clamp(aim.x, HALF_HINT, size.w - HALF_HINT), aim.y + rise};
    }

    // Puts the finger on top of the window stack while it is shown, so that the return key can't close the control's
    // window.
    void standOnStack(bool wanted) {
        constexpr auto NAME = "fingerTable.gameLayer";
        if (std::exchange(isOnStack, wanted) == wanted) return;
        if (wanted) mGuiMgr.push(NAME, shared_from_this());
        else mGuiMgr.pop(NAME, this);
    }
    void closed() override { standOnStack(false); }

    const LessonFinger finger;
    const std::function<void()> done;
    int currTouch = 0;
    bool isPressing = false, isOnStack = false;
};

}  // namespace

void ShowFingerTips(const LessonFinger& finger, std::function<void()> done) {
    CloseFingerLayer();
    if (finger.control.bringIntoSight) finger.control.bringIntoSight();
    director().scene()->add(make<LessonFingerView>(finger, std::move(done)), Z_GUIDE);
}

void CloseFingerLayer() { closeView<LessonFingerView>(); }
bool lessonPoints() { return bool(findView<LessonFingerView>()); }

void watchUnderFinger(std::function<bool()> holds, std::function<void()> then) {
    if (auto finger = findView<LessonFingerView>())
        finger->every(0, [=] {
            if (holds()) then();
        });
}

bool isControlShown(const LessonControl& control) { return !controlsOf(control).empty(); }
bool isControlInSight(const LessonControl& control) {
    return std::ranges::any_of(controlsOf(control),
                               [](auto& button) { return isInSight(*button, button->boundsInScene().centre()); });
}
