#include "quests/guide/guide_script.h"

#include "dialogs/offline_reward.h"
#include "engine/audio.h"

namespace guide {

// Runs a script and blocks touches during its pauses.
class Runner : public Node {
public:
    std::optional<Vec2> lastTap;

    // Runs the actions of a script in turn, but none while the player reads what an absence has brought. If an action
    // starts another guide step or leaves the screen, the rest is dropped.
    void play(Script beats, std::function<void()> goOn) {
        if (!onScreen()) return;
        if (offlineRewardIsOpen()) {
            after(0, [=, this] { play(beats, goOn); });
            return;
        }
        if (beats.empty()) return goOn();
        NodeGuard guard;
        const Beat first = std::move(beats.front());
        beats.erase(beats.begin());
        first(*this, [self = weak_from_this(), beats, goOn] {
            if (auto runner = self.lock()) static_cast<Runner&>(*runner).play(beats, goOn);
        });
    }

    void holdUntil(std::function<bool()> holds, std::function<void()> goOn) {
        if (holds()) return goOn();
        blockTouches();
        after(0, [this, holds, goOn] {
            touch = nullptr;
            holdUntil(holds, goOn);
        });
    }
};

namespace {

Ref<Runner> running;

// Finds the visible button whose tap calls `handler`. If there are several, the one that is drawn last counts, because
// it belongs to the uppermost window.
void findByHandler(const NodePtr& node, const std::string& handler, std::shared_ptr<Button>& found) {
    if (!node->visible) return;
    if (auto button = std::dynamic_pointer_cast<Button>(node); button && button->handler == handler) found = button;
    for (auto& child : node->children()) findByHandler(child, handler, found);
}

}  // namespace

void run(Script script) {
    stop();
    auto scene = guideScene();
    if (!scene) return;
    auto runner = scene->add(make<Runner>(), Z_GUIDE);
    runner->after(0, [runner = runner.get(), script] { runner->play(script, [runner] { runner->remove(); }); });
    running = runner;
}

void stop() {
    closeDialogLayer();
    closeFingerLayer();
    std::exchange(running, {})->remove();
}

bool isRunning() { return running->onScreen(); }

Beat act(std::function<void()> action) {
    return [action](Runner&, std::function<void()> goOn) {
        action();
        goOn();
    };
}

Beat say(int64_t step, int index) {
    return [=](Runner&, std::function<void()> goOn) { showDialogLayer({step, index}, goOn); };
}

Beat hold(double seconds) {
    return [seconds](Runner& runner, std::function<void()> goOn) {
        auto over = std::make_shared<bool>(false);
        runner.after(seconds, [over] { *over = true; });
        runner.holdUntil([over] { return *over; }, goOn);
    };
}

Beat holdUntil(std::function<bool()> holds) {
    return [holds](Runner& runner, std::function<void()> goOn) { runner.holdUntil(holds, goOn); };
}

Beat awaitSlot(Slot<>& slot) {
    return [&slot](Runner& runner, std::function<void()> goOn) {
        slot.fill(runner, [goOn]() mutable {
            if (auto once = std::exchange(goOn, nullptr)) once();
        });
    };
}

Beat allOf(Script beats) {
    return [beats](Runner& runner, std::function<void()> goOn) { runner.play(beats, goOn); };
}

Beat onlyIf(std::function<bool()> holds, Beat beat, Beat otherwise) {
    return [=](Runner& runner, std::function<void()> goOn) {
        if (const Beat& chosen = holds() ? beat : otherwise) chosen(runner, goOn);
        else goOn();
    };
}

// ---- The finger

Tap::Tap(std::function<std::shared_ptr<Button>()> anchor) { finger.target = std::move(anchor); }

Tap::Tap(std::function<std::optional<EquipmentAnchor>()> anchor) {
    finger.target = [anchor] { return anchor().value_or(EquipmentAnchor()).button; };
    action = [anchor] { anchor().value().tap(); };
}

Tap::Tap(const std::string& handler) {
    finger.target = [handler] {
        std::shared_ptr<Button> found;
        if (auto scene = guideScene()) findByHandler(scene, handler, found);
        return found;
    };
}

void Tap::operator()(Runner& runner, std::function<void()> goOn) const {
    GuideFinger shown = finger;
    shown.from = runner.lastTap;
    shown.onTap = [action = action, goOn](Button& button) {
        running->lastTap = button.boundsInScene().centre();
        if (action) playEffect("click"), action();
        else button.press();
        goOn();
    };
    showFingerLayer(std::move(shown));
}

}  // namespace guide
