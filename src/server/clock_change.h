// Handles devices with a wrong clock: which dates the server believes, and how stored moments move when the clock is
// set back. What is past must not lie in the future then, and running timers keep their remaining time.
#pragma once

#include "server/player.h"

struct WorldNotes;

constexpr int64_t FIRST_RIGHT_DATE = 1704067200;  // 2024-01-01; earlier dates are wrong, as the game didn't exist then

// How many days a player's game day may be ahead of the clock. It doesn't go back with the clock, or players could
// collect daily rewards again by changing the date. If it is further ahead than this, it came from a wrong date.
constexpr int64_t MOST_DAYS_AHEAD = 2;

// A change of the clock. It showed `noted` when it was last read, and now shows the earlier time `now`.
struct ClockSetBack {
    int64_t noted, now;

    void move(ServerPlayer& player) const;
    // Moves the times in stored notes. The notes' numbers have no type: each one between `now` and two months after
    // `noted` counts as a time, unless its name is "seed". Lists hold past events and don't change.
    void move(Value& notes) const;
    // Returns what a stored time becomes after the clock was set back. Numbers up to `now`, such as 0 and -1, don't
    // change.
    int64_t moved(int64_t moment) const { return moment <= now ? moment : now + std::max<int64_t>(moment - noted, 0); }
};

// Called when a world opens. A device with an empty battery starts in 1970, 2020 or 2030 until the network sets its
// clock, and a person may type a wrong year. The world's time then goes on from the last moment that the world has
// noted, so that nothing runs out meanwhile. A date is believed once the device has kept it for a day, unless it lies
// before this game.
void correctWrongDate(WorldNotes& world);

// Notes what a player loses by an absence of several days. `returnToToday` gives it back if the date was wrong.
void noteAbsence(ServerPlayer& player);
// Brings a player's game day back to today after a wrong date, with everything that counts by game days.
void returnToToday(ServerPlayer& player);
