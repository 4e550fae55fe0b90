// Synthesises the sounds of plucked strings, flutes, drums, wood, metal, wind and voices.
#pragma once

#include <string>
#include <vector>

constexpr int RATE = 32000;  // samples in a second of sound
using Samples = std::vector<float>;

// One tone of an instrument, or one stroke of a drum.
struct Tone {
    double hertz, end;  // the pitch at the beginning and at the end of the tone
    double seconds;     // how long the tone is held; it may ring on
    double slide = 0;   // seconds that the slide from `hertz` to `end` takes; 0 for the whole tone
    double force = 1;   // how hard the tone is played; a gentle tone is darker, and no quieter
};

// Plays a tone on an instrument: zheng pipa bass flute strings drum rim gong bell cymbal, and for effects noise tone
// wood man woman beast. Empty for an unknown instrument.
Samples play(const std::string& instrument, Tone tone);
