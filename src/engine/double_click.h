// Values that prevent a double click from paying diamonds twice (see `Tap` in director.cpp).
#pragma once

#include <cstdint>
#include <functional>

constexpr double DOUBLE_CLICK = .35;  // the longest time between the two taps, in seconds
// Returns the player's diamonds; the game sets this function.
inline std::function<int64_t()> dearPurse = [] { return 0; };
// The button that ignores taps for a moment, because the player's quick taps have spent diamonds or closed a list of
// rewards. It is shown in grey.
inline const void* pausedButton = nullptr;
