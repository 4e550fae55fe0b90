// What the guide's steps are written in: a script is a list of beats, each of which begins when the one before has
// ended.
#pragma once

#include "heroes/hero_layer.h"
#include "items/equipment/column_looks.h"
#include "quests/guide/guide_layers.h"
#include "runtime/slot.h"

namespace guide {

class Runner;
// Calls `goOn` when it has ended. One that never does ends the script.
using Beat = std::function<void(Runner& runner, std::function<void()> goOn)>;
using Script = std::vector<Beat>;

// Begins with the main screen's next frame, in place of the script that runs, and ends with that screen at the latest.
void run(Script script);
void stop();  // and takes dialogue and finger away
bool isRunning();

Beat act(std::function<void()> action);
Beat say(int64_t step, int index = 1);  // until a tap
// Nothing can be touched during these two, so they are for what is sure to come.
Beat hold(double seconds);
Beat holdUntil(std::function<bool()> holds);
Beat awaitSlot(Slot<>& slot);  // until it is called
Beat allOf(Script beats);
Beat onlyIf(std::function<bool()> holds, Beat beat, Beat otherwise = {});

// The finger, until the player taps the button that a screen's anchor names; that button then does what it always does.
class Tap {
public:
    explicit Tap(std::function<Vec2()> anchor);
    explicit Tap(std::function<GuideAnchor()> anchor);
    explicit Tap(std::function<std::optional<EquipmentAnchor>()> anchor);  // does what the anchor says
    explicit Tap(const std::string& handler);                              // the visible button with that handler

    Tap& saying(int64_t step, int index = 1) { return finger.caption = {step, index}, *this; }
    // Is said while the button stands there and can't be pressed.
    Tap& orElse(GuideLine line) { return finger.shut = line, *this; }
    Tap& instead(std::function<void()> other) { return action = std::move(other), *this; }
    Tap& optional() { return finger.swallow = false, *this; }  // the player may touch other things
    Tap& within(double seconds) { return finger.patience = seconds, *this; }

    void operator()(Runner& runner, std::function<void()> goOn) const;

private:
    GuideFinger finger;
    std::function<void()> action;
};

}  // namespace guide
