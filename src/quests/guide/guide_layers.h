// How the guide speaks and points: a line of dialogue, a finger on a button, and the news of what has opened. They
// stand over the main screen's windows and below whatever the network says; the return key closes none of them.
#pragma once

#include "quests/guide/pointing_finger.h"

// The scene of the main screen, also while it waits behind the loading screen; none while another one runs.
NodePtr guideScene();

// ---- The dialogue

// Line `index`, from 1, of what `DialogInfo` has for a step.
struct GuideLine {
    int64_t step = 0;
    int index = 1;
};
// A tap anywhere closes it and calls `onDone`.
void showDialogLayer(GuideLine line, std::function<void()> onDone);
void closeDialogLayer();
bool guideSpeaks();  // such a line waits for its tap

// ---- The finger

struct GuideFinger {
    // The middle of a button in the scene, asked anew all the time.
    std::function<Vec2()> target;
    std::function<void(Button&)> onTap;  // in place of the button's own action
    bool swallow = true;                 // nothing but the button can be touched
    GuideLine caption;                   // is said meanwhile
    GuideLine shut;                      // is said while the button is there and can't be pressed
    double patience = 0;                 // after so many seconds it taps by itself; 0 never
    std::optional<Vec2> from;            // where it glides from
};
void showFingerLayer(GuideFinger finger);  // one at a time
void closeFingerLayer();

// ---- What has opened

struct NewFunction {
    std::string name, icon;
};
// Goes with a tap or after three seconds.
void showNewFuncOpen(const std::vector<NewFunction>& entries, std::function<void()> onDone);
