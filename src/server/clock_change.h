// Devices whose clock is wrong, or was: which dates the server believes, and what becomes of noted moments when the
// clock is set back. The past never lies in the future then, and a running timer keeps the time that it had left.
#pragma once

#include "server/player.h"

struct WorldNotes;

constexpr int64_t FIRST_RIGHT_DATE = 1704067200;  // 2024-01-01: the game is younger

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

// Called when a world opens. A device with an empty battery starts in 1970, 2020 or 2030 until the network sets its
// clock, and a person may type a wrong year. The world's time then goes on from the last moment that the world has
// noted, so that nothing runs out meanwhile. A date is believed once the device has kept it for a day, unless it lies
// before this game.
void correctWrongDate(WorldNotes& world);

// Notes what a player loses by an absence of several days. `returnToToday` gives it back if the date was wrong.
void noteAbsence(ServerPlayer& player);
// Brings what counts by game days back to today, from the wrong date that the player's day has.
void returnToToday(ServerPlayer& player);
