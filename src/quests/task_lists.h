// The task records as the screens list them.
//
// The server sends nothing at 05:00, so a record of an earlier game day is listed as one that has just begun. The
// records themselves stay as they came: the server tells only the keys that differ from what it sent last.
#pragma once

#include "quests/task_record.h"
#include "runtime/repository.h"

// ---- Daily tasks

struct DailyTask {
    int64_t TaskID, Have, Need;
    bool isCanGetReward() const { return Need <= Have; }
};

struct DailyChest {
    int64_t TaskID = 0, Need = 0;  // points
    bool taken = false, isCanGetReward = false;
};

struct DailyTasks {
    std::vector<DailyTask> tasks;  // those not yet claimed, finished ones first
    std::array<DailyChest, 3> chests;
    int64_t points = 0;  // of those that were claimed today

    bool anyReward() const;
};
DailyTasks getTaskTable();

// ---- Achievements

struct Achievement {
    int64_t TaskID = 0;          // the chain's first row
    int64_t per1 = 0, per2 = 0;  // what the player has reached, what the step asks for
    std::string strName, strContent;
    int64_t rewardTaskID = 0;       // the row whose icon and rewards the step shows
    int64_t rewardTaskIDCount = 0;  // repeats past the chain's last row

    bool isFinished() const { return per2 <= per1; }
    bool isShowPer() const { return per1 != -1 && per2 != -1; }
};

struct Achievements {
    std::vector<Achievement> chains;  // finished ones first
    Achievement chest;                // of the achievement points

    bool anyReward() const;
};
Achievements getAchieveTable();

// Whether a task, achievement or chest waits to be claimed.
inline bool GetTaskRedPoint() { return getTaskTable().anyReward() || getAchieveTable().anyReward(); }

// ---- The growth road

struct GuideTask {
    TaskRecord taskBase;
    Row<GuidetaskRow> taskData;
    bool isFinished, isGet, isLocked;
};
std::vector<GuideTask> getGuidetaskTable();
