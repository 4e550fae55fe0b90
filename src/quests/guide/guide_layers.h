// The layers of the guide: a line of dialogue, a finger that points at a button, and the announcement of new features.
// They are drawn over the main screen's windows and below messages about the network. The return key closes none of
// them.
#pragma once

#include "quests/guide/pointing_finger.h"

// Returns the scene of the main screen, even while it is hidden behind the loading screen; null while another scene
// runs.
NodePtr guideScene();

// ---- The dialogue

// Names a line of dialogue: line `index`, counted from 1, of the texts that `DialogInfo` has for a step.
struct GuideLine {
    int64_t step = 0;
    int index = 1;
};
// Shows a line of dialogue. A tap anywhere closes it and calls `onDone`.
void showDialogLayer(GuideLine line, std::function<void()> onDone);
void closeDialogLayer();
bool guideSpeaks();  // true while a line of dialogue waits for a tap

// ---- The finger

struct GuideFinger {
    // Returns the button that the finger points at, or null. Called in every frame. The finger only appears while the
    // player can press this very button.
    std::function<std::shared_ptr<Button>()> target;
    std::function<void(Button&)> onTap;  // called instead of the button's own action
    bool swallow = true;                 // if true, only the button can be touched
    GuideLine caption;                   // dialogue shown with the finger
    GuideLine shut;                      // dialogue shown while the button is disabled
    double patience = 0;                 // seconds after which the finger taps by itself; 0 never
    std::optional<Vec2> from;            // where the finger's movement begins
};
void showFingerLayer(GuideFinger finger);  // only one finger is shown at a time
void closeFingerLayer();

// ---- The announcement of new features

struct NewFunction {
    std::string name, icon;
};
// Announces new features. The layer closes after a tap or after three seconds.
void showNewFuncOpen(const std::vector<NewFunction>& entries, std::function<void()> onDone);
