// Sounds made of nothing: plucked strings, flutes, drums, wood, metal, wind and voices.
#pragma once

#include <string>
#include <vector>

constexpr int RATE = 32000;  // samples a second
using Samples = std::vector<float>;

// One tone or stroke. The pitch slides from `hertz` to `end`; `seconds` is how long it is held, and it may ring on.
// Instruments: zheng pipa bass flute strings drum rim gong bell cymbal, and for effects noise tone wood man woman
// beast. Empty for an unknown one.
Samples play(const std::string& instrument, double hertz, double end, double seconds);
