// The weekly welfare: twelve tasks that count on Monday and Tuesday, and pay once a week.
#pragma once

#include "server/request.h"

enum WelfareDeed {  // what the welfare's tasks count, in the order of `Welfare_Activity_Data`
    WELFARE_LOGIN = 1,
    WELFARE_LEVEL,
    WELFARE_STAGES,
    WELFARE_ELITE_STAGES,
    WELFARE_ARENA,
    WELFARE_EXPEDITION,
    WELFARE_TOWER,
    WELFARE_TRIALS,
    WELFARE_DUNGEON_KILLS,
    WELFARE_DRAWS,
    WELFARE_SPENT,
    WELFARE_RECHARGED,
};
void countWelfare(ServerPlayer& player, WelfareDeed deed, int64_t amount = 1);
// Called after each successful operation. Adds what the player has done to the tasks of the weekly welfare.
void countWelfare(const Request& request);
