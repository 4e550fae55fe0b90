// What becomes of noted moments when the device's clock is set back: the past never lies in the future, and a running
// timer keeps the time that it had left.
#pragma once

#include "server/player.h"

// The game day turns only forwards, or a day back and forth would pay the daily rewards again. One that is further
// ahead than this was a wrong date.
constexpr int64_t MOST_DAYS_AHEAD = 2;

// The clock stood at `noted` when it was last read, and stands at the earlier `now`.
struct ClockSetBack {
    int64_t noted, now;

    void move(ServerPlayer& player) const;
    // In a stored table nothing has a type: a number between `now` and two months after `noted` counts as a moment,
    // unless its name is "seed". Lists are histories, and stay as they are.
    void move(Value& notes) const;
    // 0, -1 and all else up to `now` stay.
    int64_t moved(int64_t moment) const { return moment <= now ? moment : now + std::max<int64_t>(moment - noted, 0); }
};

// Brings what counts by game days back to today, from the wrong date that the player's day has.
void returnToToday(ServerPlayer& player);
