// Sounds made of nothing: plucked strings, flutes, drums, wood, metal, wind and voices.
#pragma once

#include <string>
#include <vector>

constexpr int RATE = 32000;  // samples a second
using Samples = std::vector<float>;

// One tone or stroke.
struct Tone {
    double hertz, end;  // the pitch slides from one to the other
    double seconds;     // how long it is held; it may ring on
    double slide = 0;   // the seconds that the slide takes; 0 for all of them
    double force = 1;   // of finger, breath or stick: a gentle tone is darker, and no quieter
};

// Instruments: zheng pipa bass flute strings drum rim gong bell cymbal, and for effects noise tone wood man woman
// beast. Empty for an unknown one.
Samples play(const std::string& instrument, Tone tone);
