#include "profile/cooldown_record.h"

#include "runtime/game_clock.h"

void CooldownRecord::registerKeys(Keys<CooldownRecord>& keys) {
    keys.registerKey("ID", &CooldownRecord::ID);
    keys.registerKey("OccurTime", &CooldownRecord::OccurTime);
    keys.registerKey("EndTime", &CooldownRecord::EndTime);
    keys.registerKey("Type", &CooldownRecord::Type);
    keys.registerKey("HistoryFlag", &CooldownRecord::HistoryFlag);
    keys.registerKeys("Flag%d", 1, 6, &CooldownRecord::Flag);
}

static int64_t endOf(CooldownType type, int64_t amount, int64_t start) {
    Calendar at = calendarOf(start);
    switch (type) {
        // Yearly and monthly events end on a day with the number 0, which means the last day of the month before.
        case COOLDOWN_YEAR:
            return timeOf({at.year + amount, 0, 0, 0});
        case COOLDOWN_MONTH:
            return timeOf({at.year, at.month + amount, 0, 0});
        case COOLDOWN_DAY:
            return timeOf({at.year, at.month, at.day + amount, 0});
        case COOLDOWN_HOUR:
            return timeOf({at.year, at.month, at.day, at.hour + amount});
        case COOLDOWN_SEC:
            return start + amount;
        case COOLDOWN_INFI:
            return -1;
    }
    return start;
}

CooldownRecord makeCooldown(int64_t id, CooldownType type, int64_t amount, int64_t occurTime, int64_t now) {
    CooldownRecord record;
    record.ID = id;
    record.OccurTime = occurTime ? occurTime : now;
    record.EndTime = endOf(type, amount, record.OccurTime);
    record.Type = type;
    record.HistoryFlag = occurTime ? 1 : 0;
    return record;
}

int64_t joinedId(int64_t base, int64_t suffix) {
    // Nothing that has a timed event of its own has such a long number, and the joined id would have too many digits.
    if (suffix >= 1'000'000'000'000) return 0;
    int64_t joined = base;
    for (int64_t rest = suffix; rest >= 10; rest /= 10) joined *= 10;
    return joined * 10 + suffix;
}
