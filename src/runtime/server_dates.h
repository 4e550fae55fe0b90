// Reads dates in the server's settings: {"year", "month", "day", "hour", "min", "sec"} in UTC+8.
#pragma once

#include "host/value.h"
#include "runtime/game_clock.h"

// Returns the time of a date; nothing if the date isn't set. Without an hour it means noon.
inline std::optional<int64_t> timeOfDate(const Value& date) {
    if (!date.is_object()) return {};
    return timeOf({.year = integer(field(date, "year")),
                   .month = integer(field(date, "month")),
                   .day = integer(field(date, "day")),
                   .hour = integer(field(date, "hour"), 12),
                   .min = integer(field(date, "min")),
                   .sec = integer(field(date, "sec"))});
}
