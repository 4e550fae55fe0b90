#include "quests/guide/guide_layers.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/painter.h"
#include "home/main_scene.h"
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
        stayOffStack();
        blockTouches();
        touch->ended = [this, onDone](const Touch&) {
            playEffect("click");
            remove();
            if (onDone) onDone();
        };
    }
};

// ---- The finger

// A ring around the finger that shows how much time is left.
class Countdown : public Node {
public:
    double left = 1;  // the part of the time that is left, from 1 to 0

    void draw(Painter& painter) override {
        constexpr double RADIUS = 19, WIDTH = 3;
        constexpr int PIECES = 60;
        auto edge = [](int piece, double radius) {
            const double angle = 2 * M_PI * piece / PIECES;
            return Vec2{std::sin(angle) * radius, std::cos(angle) * radius};
        };
        for (int n = 0; n < int(std::ceil(left * PIECES)); ++n)
            painter.fill({edge(n, RADIUS), edge(n + 1, RADIUS), edge(n + 1, RADIUS + WIDTH), edge(n, RADIUS + WIDTH)},
                         colourOf("red"));
    }
};

class FingerView : public PointingFinger {
public:
    explicit FingerView(GuideFinger given) : PointingFinger(given.swallow, given.from), finger(std::move(given)) {
        if (finger.patience > 0) countdown = pointer->add(make<Countdown>());
        if (finger.caption.step) caption = pointer->add(make<SpeakerBox>(finger.caption), -1);
        if (finger.shut.step) {
            explanation = add(make<SpeakerBox>(finger.shut));
            explanation->visible = false;  // says why the button is disabled; hidden until that is needed
        }
    }

    std::shared_ptr<Button> button() const override {
        auto button = finger.target();
        return reaches(button) && button->enabled ? button : nullptr;
    }

private:
    bool touched(Button& pointed, bool onButton) override {
        if (!onButton) return finger.swallow;
        tap(pointed);
        return true;  // the button itself doesn't receive this touch, so its action runs only once
    }

    void tap(Button& pointed) {
        remove();
        finger.onTap(pointed);
    }

    void followed(Button* pointed, double shownFor) override {
        if (explanation) {
            const auto button = finger.target();
            explanation->visible = !pointed && reaches(button) && !button->enabled;
            if (explanation->visible) speakBeside(*explanation, toLocal(button->boundsInScene().centre()));
        }
        if (!pointed) return;
        if (finger.patience > 0 && shownFor >= finger.patience) return tap(*pointed);
        if (countdown) countdown->position = aim, countdown->left = 1 - shownFor / finger.patience;
        if (caption) speakBeside(*caption, aim);
    }

    // Puts the speaker's box into the half of the screen that the finger doesn't use.
    static void speakBeside(Node& speaker, Vec2 at) {
        constexpr double HALFWAY = 215, ABOVE = 312, BELOW = 104;
        speaker.child("box")->position.y = at.y < HALFWAY ? ABOVE : BELOW;
    }

    const GuideFinger finger;
    NodePtr caption, explanation;
    std::shared_ptr<Countdown> countdown;
};

// ---- The announcement of new features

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

void showNewFuncOpen(const std::vector<NewFunction>& entries, std::function<void()> onDone) {
    director().scene()->add(make<NewFunctionsView>(entries, std::move(onDone)), Z_GUIDE);
}
