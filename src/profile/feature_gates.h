// When features open. The client uses these functions for menus and red points, the server to refuse requests of closed
// features.
#pragma once

#include "profile/basic_record.h"
#include "quests/guide/guide_steps.h"

// True if the player has cleared a stage. `HistoryMaxMap` holds the next stage to clear, as 100000 + n.
inline bool hasCleared(const BasicRecord& player, int64_t stage) { return player.HistoryMaxMap > 100000 + stage; }
// The stages that open each feature when they are cleared.
constexpr int64_t ENSIGN_STAGE = 70, MINE_STAGE = 90, TOWER_STAGE = 300;
constexpr int64_t trialStage(int64_t family) { return family == 3 ? 200 : family == 2 ? 90 : 0; }

// True if a feature is open for the player. `guideAccepted` means that the player has accepted the current guide task.
inline bool CheckOpenCard(const BasicRecord& player) { return player.HistoryMaxMap >= 100005; }
inline bool checkOpenHangUp(const BasicRecord& player) { return player.RookieStep >= STEP_IDLE_OPEN; }
inline bool CheckOpenItem(const BasicRecord& player) { return hasCleared(player, 100); }
inline bool CheckOpenSocial(const BasicRecord& player) { return hasCleared(player, 100); }
constexpr int64_t OpenLv_LHQH = 1;  // the role level from which the dragon soul takes part in fights
inline bool CheckOpenEnsign(const BasicRecord& player) { return player.RookieStep > STEP_SOUL_LEVEL; }
inline bool CheckOpenJK(const BasicRecord& player) {
    return player.RookieStep >= STEP_MINE && hasCleared(player, MINE_STAGE);
}

inline bool CheckOpenSLT(const BasicRecord& player, bool guideAccepted) {
    return player.RookieStep > STEP_ARENA || (player.RookieStep == STEP_ARENA && guideAccepted);
}

// True if the arena is open. `hour` is the hour of the game clock. The arena is closed from 21:00 to 05:59, except for
// players whose guide task needs it. Several texts name these hours: `grep -rE '21(点|:00)' assets src README.md`.
inline bool arenaAdmits(const BasicRecord& player, int64_t hour) {
    return (hour >= 6 && hour <= 20) || player.RookieStep == STEP_ARENA;
}
inline bool CheckOpenJJC(const BasicRecord& player, bool guideAccepted, int hour) {
    return CheckOpenSLT(player, guideAccepted) && arenaAdmits(player, hour);
}

// True if a kind of trial is open. `family` is the kind's number, 1 to 3.
inline bool CheckOpenTrial(const BasicRecord& player, int64_t family) {
    return player.RookieStep >= STEP_TRIAL_DRAW && hasCleared(player, trialStage(family));
}

inline bool CheckOpenWorldBoss(const BasicRecord& player) { return hasCleared(player, TOWER_STAGE); }
inline bool CheckOpenTower(const BasicRecord& player, bool guideAccepted) {
    return hasCleared(player, TOWER_STAGE) &&
           (player.RookieStep > STEP_TOWER_ARMY || (player.RookieStep == STEP_TOWER_ARMY && guideAccepted));
}

// The role levels from which features of the town open, and the stages that the player must have passed.
constexpr int OpenLv_Social = 16, OpenLv_FUND = 20, OpenLv_DiscountShop = 9, OpenLv_Cost = 10, OpenLv_Welfare = 25,
              OpenLv_Soul = 45;
constexpr int OpenLv_Double = 1, OpenLv_FestShop = 1, OpenLv_SendWorldChat = 10;
constexpr int OpenMap_Task1 = 1024, OpenMap_Task2 = 1007, OpenMap_SuperActivity = 1009;
