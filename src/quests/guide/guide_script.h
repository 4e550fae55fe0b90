// The building blocks of the guide's steps. A script is a list of beats, and each beat begins when the one before has
// ended.
#pragma once

#include "heroes/hero_layer.h"
#include "items/equipment/column_looks.h"
#include "quests/guide/guide_layers.h"
#include "runtime/slot.h"

namespace guide {

class Runner;
// One action of a script. It calls `goOn` when it has ended; if it never does, the script ends there.
using Beat = std::function<void(Runner& runner, std::function<void()> goOn)>;
using Script = std::vector<Beat>;

// Runs a script from the next frame of the main screen on, in place of the running one. The script ends when the player
// leaves that screen.
void run(Script script);
void stop();  // ends the script and removes its dialogue and finger
bool isRunning();

Beat act(std::function<void()> action);
Beat say(int64_t step, int index = 1);  // shows a line of dialogue until the player taps
// `hold` and `holdUntil` block all touches while they wait, so use them only for things that are sure to happen.
Beat hold(double seconds);
Beat holdUntil(std::function<bool()> holds);
Beat awaitSlot(Slot<>& slot);  // an action that waits until `slot` is called
Beat allOf(Script beats);
Beat onlyIf(std::function<bool()> holds, Beat beat, Beat otherwise = {});

// Shows the finger until the player taps the button that it points at. The button then does what it always does.
class Tap {
public:
    explicit Tap(std::function<std::shared_ptr<Button>()> anchor);
    // `anchor` returns a button on the equipment screen, and what a tap on the button does.
    explicit Tap(std::function<std::optional<EquipmentAnchor>()> anchor);
    explicit Tap(const std::string& handler);  // points at the visible button with that handler

    Tap& saying(int64_t step, int index = 1) { return finger.caption = {step, index}, *this; }
    // Sets the dialogue that is shown while the button is disabled.
    Tap& orElse(GuideLine line) { return finger.shut = line, *this; }
    Tap& instead(std::function<void()> other) { return action = std::move(other), *this; }
    Tap& optional() { return finger.swallow = false, *this; }  // the player may also touch things besides the button
    Tap& within(double seconds) { return finger.patience = seconds, *this; }

    void operator()(Runner& runner, std::function<void()> goOn) const;

private:
    GuideFinger finger;
    std::function<void()> action;
};

}  // namespace guide
