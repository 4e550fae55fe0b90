// The seven-day sign-in of a new player.
#pragma once

enum SignState { SIGN_OPEN = 1, SIGN_TAKEN, SIGN_TODAY };  // not yet, taken, can be taken today

struct SevenSignInfo {
    std::array<SignState, 7> days;
    int taken = 0;
    bool shown = false;  // whether its entry still stands
};
SevenSignInfo GetSevenSignInfo();
