// Shows pictures one after the other, for soldiers and for effects that aren't figures.
#include "engine/effects.h"
#include "engine/fault.h"
#include "engine/pictures.h"

FrameAnimation::FrameAnimation(const std::string& prefix, bool loop) {
    if (!prefix.empty()) play(prefix, loop);
}

void FrameAnimation::play(const std::string& prefix, bool loop) {
    frames.clear();
    for (int n = 1; n <= MOST_FRAMES; ++n) {
        char number[16];
        std::snprintf(number, sizeof number, "%02d.png", n);
        // Skips missing pictures: their numbers may have gaps.
        if (pictureExists(prefix + number)) frames.push_back(prefix + number);
    }
    if (frames.empty()) {
        reportFault(prefix, "there are no such frames");
        frames.push_back(prefix);  // shows the stand-in for missing pictures
    }
    time = 0;
    loops = loop;
    show(frames[0]);
}

void FrameAnimation::tick(double seconds) {
    if (frames.empty()) return;
    double length = double(frames.size()) / framesPerSecond, before = time;
    time += seconds;
    if (loops) time = std::fmod(time, length);
    // An animation that doesn't repeat ends with its last picture.
    size_t now = std::min(size_t(time * framesPerSecond), frames.size() - 1);
    if (frames[now] != picture) show(frames[now]);
    if (!loops && before < length && time >= length && onEnd) onEnd();
}
