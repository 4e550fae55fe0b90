#include "host/clock.h"

#include <sys/timex.h>

#include <chrono>

Clock hostClock;

double Clock::device() const {
    if (fixed) return *fixed;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

double Clock::now() const { return isCorrected() ? device() + correction : device(); }

void Clock::set(double seconds) {
    fixed = seconds;
    wrongFrom = wrongTo = 0;
}

void Clock::advance(double seconds) { fixed = device() + seconds; }

void Clock::release() {
    fixed.reset();
    wrongFrom = wrongTo = 0;
}

// Returns true if the device gets its time from the network. Also compares the kernel's time, because a program can be
// started under a date of its own.
bool Clock::isSynchronized() const {
    timex kernel{};
    const int state = adjtimex(&kernel);
    return state >= 0 && state != TIME_ERROR && std::abs(double(kernel.time.tv_sec) - device()) < 60;
}

void Clock::correct(double present, double from, double to) {
    correction = present - device();
    wrongFrom = from;
    wrongTo = to;
}
