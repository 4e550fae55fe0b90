// The weekly welfare: tasks that run from Monday 05:00 to Wednesday 05:00.
#pragma once

#include "runtime/text.h"

// Whether the game day is one of these weekdays, 1 Monday to 7 Sunday.
bool GetTodayIsOpen(const std::vector<int>& weekdays);

bool GetGui71IsShow_Welfare();
// The number of this week, counting that which holds `from` as 1; without it, the server's first.
int64_t GetWelfareActivityCount(int64_t from = 0);
int64_t GetSelfWelfareCount();  // from the player's own first one; 0 where he has none

struct WelfareTask {
    int64_t TaskID, per1, per2;       // progress and target
    std::vector<TextSegment> strTab;  // what it asks for, with the target set off
    bool isHaveGet;

    bool isFinished() const { return per2 <= per1; }
    bool isClaimable() const { return isFinished() && !isHaveGet; }
};
// Those that can be claimed first, claimed ones last; empty outside the welfare's days.
std::vector<WelfareTask> getWelfareTable();
