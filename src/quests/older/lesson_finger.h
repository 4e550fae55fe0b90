// The finger of the older lessons. It finds its control by name, wherever that stands.
#pragma once

struct LessonControl {
    std::string within;  // the layout or member around it
    std::string button;  // its name or handler. Of several that can be tapped, the first from the top left is meant
    std::function<int64_t()> tag;          // none: any
    std::function<void()> bringIntoSight;  // turns the page, or scrolls to it
};

struct LessonFinger {
    LessonControl control;
    // Nothing else can be touched, and the return key does nothing. Otherwise any touch ends the finger, and goes on to
    // whatever it hits.
    bool shields = true;
    bool persists = false;  // also after a tap that the control hasn't accepted
    int needTouch = 1;      // accepted taps
    std::string hint;       // stands beside it
};

// One at a time, and no longer than its scene. `done` is called once it has had its taps and is gone.
void ShowFingerTips(const LessonFinger& finger, std::function<void()> done);
void CloseFingerLayer();  // without `done`
bool lessonPoints();      // also while the finger waits for its control
// Calls `then` as soon as `holds`, if the present finger is still there.
void watchUnderFinger(std::function<bool()> holds, std::function<void()> then);

bool isControlShown(const LessonControl& control);    // covered or not
bool isControlInSight(const LessonControl& control);  // nor scrolled out of its list
