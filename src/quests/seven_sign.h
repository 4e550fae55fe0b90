// The seven-day sign-in of a new player.
#pragma once

// The states of a day's reward: not available yet, already claimed, can be claimed today.
enum SignState { SIGN_OPEN = 1, SIGN_TAKEN, SIGN_TODAY };

struct SevenSignInfo {
    std::array<SignState, 7> days;
    int taken = 0;
    bool shown = false;  // true while the button that opens this sign-in is shown
};
SevenSignInfo GetSevenSignInfo();
