// Whether a button is calling its handler right now. What a screen says before that is over comes from itself, without
// an answer of the server: nearly always why it can't be done.
#pragma once

inline bool isPressing = false;
