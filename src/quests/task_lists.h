// The task records in the form in which the screens list them.
//
// The server sends nothing at 05:00. A record of an earlier game day is therefore listed as if it had just begun. The
// records themselves aren't changed, because the server only sends the keys that differ from what it sent last.
#pragma once

#include "quests/task_record.h"
#include "runtime/repository.h"

// ---- Daily tasks

struct DailyTask {
    int64_t TaskID, Have, Need;
    bool isCanGetReward() const { return Need <= Have; }
};

struct DailyChest {
    int64_t TaskID = 0, Need = 0;  // points that the chest needs
    bool taken = false, isCanGetReward = false;
};

struct DailyTasks {
    std::vector<DailyTask> tasks;  // the tasks that aren't claimed yet, finished ones first
    std::array<DailyChest, 3> chests;
    int64_t points = 0;  // the points of the tasks that were claimed today

    bool anyReward() const;
};
DailyTasks getTaskTable();

// ---- Achievements

struct Achievement {
    int64_t TaskID = 0;          // id of the achievement chain
    int64_t per1 = 0, per2 = 0;  // the player's progress, and the step's goal
    std::string strName, strContent;
    int64_t rewardTaskID = 0;       // the row whose icon and rewards the step shows
    int64_t rewardTaskIDCount = 0;  // how often the chain's last row was repeated

    bool isFinished() const { return per2 <= per1; }
    bool isShowPer() const { return per1 != -1 && per2 != -1; }
};

struct Achievements {
    std::vector<Achievement> chains;  // the chains of achievements, finished ones first
    Achievement chest;                // the chest for achievement points

    bool anyReward() const;
};
Achievements getAchieveTable();

// True if a task, an achievement or a chest can be claimed.
inline bool GetTaskRedPoint() { return getTaskTable().anyReward() || getAchieveTable().anyReward(); }

// ---- The growth road

struct GuideTask {
    TaskRecord taskBase;
    Row<GuidetaskRow> taskData;
    bool isFinished, isGet, isLocked;
};
std::vector<GuideTask> getGuidetaskTable();
