// The seven-day sign-in of a new player.
#pragma once

// The day hasn't come, its reward was claimed, its reward can be claimed today.
enum SignState { SIGN_OPEN = 1, SIGN_TAKEN, SIGN_TODAY };

struct SevenSignInfo {
    std::array<SignState, 7> days;
    int taken = 0;
    bool shown = false;  // true while the button that opens this sign-in is shown
};
SevenSignInfo GetSevenSignInfo();
