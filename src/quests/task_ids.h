// Ids of tasks: daily tasks from 100000, achievement chains from 200000, guide tasks from 300000, welfare tasks from
// 301001.
#pragma once

constexpr int DailyChestTaskID = 100000, DailyChestTaskID1 = 100019, DailyChestTaskID2 = 100023;
constexpr int AchieveChestTaskID = 200000;

constexpr int TaskID(int n) { return 100000 + n; }           // the id of daily task n: 1 to 18, 20 to 22
constexpr int AchieveID(int n) { return 200001 + 100 * n; }  // the id of achievement chain n, 0 to 17
constexpr int GuideTaskID(int n) { return 300000 + n; }      // the id of the guide's task n, 0 to 15
constexpr int WelfareID(int n) { return 301000 + n; }        // the id of welfare task n, 1 to 12

constexpr std::array DAILY_CHESTS{DailyChestTaskID, DailyChestTaskID1, DailyChestTaskID2};
constexpr bool isDailyChest(int64_t id) { return std::ranges::find(DAILY_CHESTS, id) != DAILY_CHESTS.end(); }

enum TaskKind { TASK_DAILY = 1, TASK_ACHIEVEMENT, TASK_WELFARE_OR_GUIDE };
constexpr int64_t kindOfTask(int64_t id) { return id / 100000; }
