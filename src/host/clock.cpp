#include "host/clock.h"

#include <chrono>

Clock hostClock;

double Clock::now() const {
    if (fixed) return *fixed;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::set(double seconds) { fixed = seconds; }

void Clock::advance(double seconds) { fixed = now() + seconds; }

void Clock::release() { fixed.reset(); }
