// Ids of the device's notifications. A new notification replaces a pending one with the same id.
#pragma once

constexpr int LOCAL_NOTIFY_STAMINA = 1, LOCAL_NOTIFY_3DAY_OFFLINE = 2;  // the notifications of the match-3 mode

constexpr int QV_NOTIFY_STAMINA_FULL = 1001;
// The notification that the day's nth meal, 1 to 3, can be claimed. A meal gives stamina.
constexpr int QV_NOTIFY_STAMINA_FREE(int n) { return 2000 + n; }
constexpr int QV_NOTIFT_PVP_REWARD = 3001;
constexpr int QV_NOTIFY_DUNGEON_UNLOCK(int n) { return 4000 + n; }  // dungeon n, 1 to 7, has opened
constexpr int QV_NOTIFY_DUNGEON_LV_UP(int n) { return 5000 + n; }   // the upgrade of dungeon n has ended
constexpr int QV_NOTIFY_DUNGEON_KILL_ALL_ENEMY = 6001;
