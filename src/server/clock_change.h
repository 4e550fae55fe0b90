// Handles devices with a wrong date, for example after a battery ran empty or because somebody typed a wrong month. A
// date that can't be right is refused when the world opens. Every other date is believed, because the player may have
// been away for months. If it was wrong, the clock is set back later. Timers that were started under the wrong date
// then keep their remaining time, and older ones end when they should. Players get back what they had before the wrong
// date: it is noted whenever a new game day begins for them. They keep what they have got meanwhile.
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

// Refuses a date that can't be right, when a world opens: the world's time then goes on from the last moment that the
// world has noted. The date is believed once the device has kept it for a day, unless it lies before this game.
void correctWrongDate(WorldNotes& world);

// Notes what a player has before a new game day begins for them.
void noteAbsence(ServerPlayer& player);
// Gives a player back what they had before a wrong date. Their game day is then the one on which they were last here.
void returnToToday(ServerPlayer& player);
