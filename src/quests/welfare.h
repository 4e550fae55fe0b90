// The weekly welfare (福利): tasks that are open from Monday 05:00 to Wednesday 05:00.
#pragma once

#include "runtime/text.h"

// True if today is one of the given weekdays; 1 is Monday, 7 Sunday. A game day begins at 05:00.
bool GetTodayIsOpen(const std::vector<int>& weekdays);

bool GetGui71IsShow_Welfare();
// Returns the number of the current week, counted from the week of the time `from`, or else from the server's first
// week.
int64_t GetWelfareActivityCount(int64_t from = 0);
int64_t GetSelfWelfareCount();  // the number of the week since the player's first one; 0 if the player has none

struct WelfareTask {
    int64_t TaskID, per1, per2;       // the task's id, progress and goal
    std::vector<TextSegment> strTab;  // the goal as text, with its number highlighted
    bool isHaveGet;

    bool isFinished() const { return per2 <= per1; }
    bool isClaimable() const { return isFinished() && !isHaveGet; }
};
// Returns the welfare tasks: those that can be claimed first, claimed ones last. Empty on days without welfare.
std::vector<WelfareTask> getWelfareTable();
