// The finger of the town's lessons. It finds its control by name, wherever the control is.
#pragma once

struct LessonControl {
    std::string within;  // the layout or member that contains the control
    // Name or handler of the control. If several controls match, the first from the top left counts.
    std::string button;
    std::function<int64_t()> tag;          // tag of the control; empty if any tag will do
    std::function<void()> bringIntoSight;  // turns a page or scrolls a list so that the control can be seen
};

struct LessonFinger {
    LessonControl control;
    // If true, the player can only touch the control that the finger points at, and the return key does nothing. If
    // false, the player can also touch anything else, which removes the finger.
    bool shields = true;
    bool persists = false;  // keeps the finger after a tap that the control didn't accept
    int needTouch = 1;      // the number of accepted taps that end the finger
    std::string hint;       // text beside the finger
};

// Shows the finger. There is only one at a time, and it disappears with its scene. `done` is called once the finger has
// had its taps and is gone.
void ShowFingerTips(const LessonFinger& finger, std::function<void()> done);
void CloseFingerLayer();  // removes the finger without calling `done`
bool lessonPoints();      // true while there is a finger, even if it still waits for its control to appear
// Checks `holds` in each frame while the finger exists, and calls `then` when it returns true.
void watchUnderFinger(std::function<bool()> holds, std::function<void()> then);

bool isControlShown(const LessonControl& control);    // true if the control is shown, even if a window covers it
bool isControlInSight(const LessonControl& control);  // true if the player can see the control
