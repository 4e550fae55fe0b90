// Tests when timed events end.
#include "profile/cooldown_record.h"

#include <gtest/gtest.h>

#include "runtime/game_clock.h"

TEST(Cooldown, EndsByItsRule) {
    const int64_t evening = timeOf({2024, 5, 15, 23, 59, 59});
    const struct {
        CooldownType type;
        int64_t amount, end;
        // clang-format off
    } cases[] = {
        {COOLDOWN_YEAR, 1, timeOf({2024, 11, 30, 0})}, {COOLDOWN_MONTH, 1, timeOf({2024, 5, 31, 0})},
        {COOLDOWN_DAY, 1, evening + 1},                {COOLDOWN_HOUR, 2, timeOf({2024, 5, 16, 1})},
        {COOLDOWN_SEC, 90, evening + 90},              {COOLDOWN_INFI, 5, -1},
    };
    // clang-format on
    for (auto& [type, amount, end] : cases) {
        CooldownRecord record = makeCooldown(7, type, amount, 0, evening);
        EXPECT_EQ(record.EndTime, end) << type;
        EXPECT_FALSE(record.endedBefore(record.EndTime)) << type;
        EXPECT_EQ(record.endedBefore(evening + 1000 * ONE_DAY_SEC), type != COOLDOWN_INFI);
        EXPECT_EQ(record.HistoryFlag, 0);
    }
    EXPECT_EQ(makeCooldown(7, COOLDOWN_DAY, 1, evening, evening + 5).HistoryFlag, 1);
    EXPECT_EQ(joinedId(COOL_EVENT_ITEM_NUM_USE, 6660), 3036660);
}
