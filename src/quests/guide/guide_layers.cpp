#include "quests/guide/guide_layers.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/painter.h"
#include "home/main_scene.h"
#include "runtime/screen_adapt.h"
#include "runtime/texts.h"
#include "ui/view.h"

namespace {

// ---- The dialogue

class SpeakerBox : public View {
public:
    explicit SpeakerBox(GuideLine line) : View("SMHelp02") {
        const auto& lines = DialogInfo(line.step);
        if (line.index >= 1 && size_t(line.index) <= lines.size())
            child<Label>("line")->set(lines[size_t(line.index - 1)]);
    }
};

class GuideDialog : public SpeakerBox {
public:
    GuideDialog(GuideLine line, std::function<void()> onDone) : SpeakerBox(line) {
        child("shade")->visible = child("goOn")->visible = true;
        blockTouches();
        touch->began = [this, onDone](const Touch&) {
            playEffect("click");
            remove();
            if (onDone) onDone();
            return true;
        };
    }
};

// ---- The finger

// The last node to be drawn that would keep a touch at that place to itself.
void findFrontmost(const NodePtr& node, Vec2 at, const Node& except, NodePtr& found) {
    if (!node->visible || node.get() == &except) return;
    const Vec2 local = node->toLocal(at);
    if (node->touch && node->touch->swallow && (node->touch->everywhere || node->hit(local))) found = node;
    if (!node->showsAt(local)) return;
    for (auto& child : node->children()) findFrontmost(child, at, except, found);
}

// Darkens all but a box, and frames that.
class Spotlight : public Node {
public:
    Rect box;
    bool darkens = true;

    void draw(Painter& painter) override {
        constexpr double FAR = 1000, FRAME = 1.5;
        if (darkens) around(painter, FAR, {20, 14, 10, 64});
        around(painter, FRAME, colourOf("sun"));
    }

private:
    void around(Painter& painter, double width, Colour colour) const {
        painter.fill(Rect{box.x - width, box.y - width, box.w + 2 * width, width}, colour);
        painter.fill(Rect{box.x - width, box.y + box.h, box.w + 2 * width, width}, colour);
        painter.fill(Rect{box.x - width, box.y, width, box.h}, colour);
        painter.fill(Rect{box.x + box.w, box.y, width, box.h}, colour);
    }
};

class FingerView : public View {
public:
    explicit FingerView(GuideFinger given) : View("SMHelp01"), finger(std::move(given)) {
        spotlight->darkens = finger.swallow;
        if (finger.caption.step) caption = pointer->add(make<SpeakerBox>(finger.caption), -1);
        pointer->visible = false;
        priority = MENU_PRIORITY - 1;
        onTouch({.began = [this](const Touch& touch) { return touched(touch.at); }, .everywhere = true});
        onFrame = [this](double seconds) { follow(seconds); };
    }

    std::shared_ptr<Button> button() const {
        if (!onScreen()) return nullptr;
        const Vec2 middle = finger.target();
        NodePtr front;
        findFrontmost(parent()->shared_from_this(), middle, *this, front);
        auto button = std::dynamic_pointer_cast<Button>(front);
        const bool meant = button && (button->boundsInScene().centre() - middle).length() < .5;
        return meant && button->enabled ? button : nullptr;
    }

private:
    static constexpr double GLIDE_SECONDS = 1, MARGIN = 2;

    bool touched(Vec2 at) {
        auto pointed = button();
        if (!pointed) return false;
        const Rect box = pointed->boundsInScene();
        if (at.x < box.x || at.x > box.x + box.w || at.y < box.y || at.y > box.y + box.h) return finger.swallow;
        tap(*pointed);
        return true;  // the button never hears of this touch, so its action runs once
    }

    void tap(Button& pointed) {
        remove();
        finger.onTap(pointed);
    }

    void follow(double seconds) {
        auto pointed = button();
        pointer->visible = bool(pointed);
        if (!pointed) return;
        shownFor += seconds;
        if (finger.patience > 0 && shownFor >= finger.patience) return tap(*pointed);

        const Rect box = getScreenBox(*pointed, *parent());
        const Vec2 to = box.centre(), from = finger.from ? toLocal(*finger.from) : to;
        spotlight->box = {box.x - MARGIN, box.y - MARGIN, box.w + 2 * MARGIN, box.h + 2 * MARGIN};
        hand->position = from + (to - from) * easePart(Ease::Out, std::min(shownFor / GLIDE_SECONDS, 1.));
        // The hand reaches in from the side on which there is room, and the speaker keeps to the other half.
        constexpr double RIGHT_EDGE = 280, LOWER_EDGE = 50, HALFWAY = 215, ABOVE = 312, BELOW = 104;
        hand->scale = {to.x > RIGHT_EDGE ? -1. : 1., to.y < LOWER_EDGE ? -1. : 1.};
        if (caption) caption->child("box")->position.y = to.y < HALFWAY ? ABOVE : BELOW;
    }

    const GuideFinger finger;
    const NodePtr pointer = child("pointer"), hand = child("tip");
    const std::shared_ptr<Spotlight> spotlight = pointer->add(make<Spotlight>(), -2);
    NodePtr caption;
    double shownFor = 0;
};

// ---- What has opened

class NewFunctionsView : public View {
public:
    NewFunctionsView(const std::vector<NewFunction>& entries, std::function<void()> onDone)
        : View("SMHelp04"), onDone(std::move(onDone)) {
        constexpr double SECONDS = 3, APART = 84;
        double x = -APART * (double(entries.size()) - 1) / 2;
        for (auto& entry : entries) {
            auto cell = child("entries")->add(loadLayout("SMHelp05"));
            cell->position.x = std::exchange(x, x + APART);
            cell->child<Plate>("icon")->show(entry.icon);
            cell->child<Label>("name")->set(entry.name);
        }
        blockTouches();
        touch->ended = whileOpen(&View::close);
        after(SECONDS, [this] { close(); });
        playEffect("level_up");
    }

    void close() override {
        remove();
        if (auto call = std::exchange(onDone, nullptr)) call();
    }

private:
    std::function<void()> onDone;
};

}  // namespace

NodePtr guideScene() {
    Node* scene = SMGui01_Table->gameLayer ? SMGui01_Table->gameLayer->parent() : nullptr;
    return scene ? scene->shared_from_this() : nullptr;
}

void showDialogLayer(GuideLine line, std::function<void()> onDone) {
    if (auto scene = guideScene()) scene->add(make<GuideDialog>(line, std::move(onDone)), Z_GUIDE);
}
void closeDialogLayer() { closeView<GuideDialog>(); }
bool guideSpeaks() { return bool(findView<GuideDialog>()); }

void showFingerLayer(GuideFinger finger) {
    closeFingerLayer();
    if (auto scene = guideScene()) scene->add(make<FingerView>(std::move(finger)), Z_GUIDE);
}
void closeFingerLayer() { closeView<FingerView>(); }

std::shared_ptr<Button> fingeredButton() {
    auto finger = findView<FingerView>();
    return finger ? finger->button() : nullptr;
}

void showNewFuncOpen(const std::vector<NewFunction>& entries, std::function<void()> onDone) {
    director().scene()->add(make<NewFunctionsView>(entries, std::move(onDone)), Z_GUIDE);
}
