// The limits on the game's speed and memory, and what the benchmarks measure with. A value beyond its limit fails the
// whole run of ./bench.
#pragma once

#include <SDL.h>

#include <ctime>
#include <string>

#include "engine/painter.h"

constexpr double FRAME = 1. / 60;

// The processor time of this thread in seconds, which other programs on the machine don't lengthen.
inline double threadSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// Notes a measured value with its limit. Both are printed when all benchmarks have run.
void atMost(const std::string& what, double value, double limit, const std::string& unit = "");

// Waits until the frame has been drawn.
inline void waitForScreen() {
    uint32_t pixel;
    SDL_Rect corner{0, 0, 1, 1};
    SDL_RenderReadPixels(Screen::renderer(), &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
}
